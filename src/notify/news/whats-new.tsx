import {
  localizedReleaseMessages,
  type ReleaseEntry,
  type ReleaseHighlight,
} from '#backend/manifest/release-feed.ts';
import { compareVersionTriples } from '#backend/manifest/version-triple.ts';
import type { DeepLink } from '#services/deep-link.ts';
import type { AppServices } from '#services/services.ts';
import type { Touchpoints } from '#services/touchpoints/touchpoints.ts';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { showPanelSheet } from '#ui/sheets/sheet-surface.tsx';
import type { News } from './news-texts.ts';
import { WhatsNewSheet } from './whats-new-sheet.tsx';

type NewsServices = Pick<AppServices, 'shell' | 'touchpoints' | 'touchpointStats'>;

/** How the sheet was closed; nothing when it was waved away. */
type Answer = 'gotIt' | DeepLink;

const mostHighlights = 3;

interface Versions {
  readonly seen: string;
  readonly running: string;
}

const isBetween = (version: string, { seen, running }: Versions): boolean =>
  compareVersionTriples(version, seen) > 0 && compareVersionTriples(version, running) <= 0;

/** The most worth telling of all releases since the last one that the user knows. */
export function whatsNewHighlights(
  releases: readonly ReleaseEntry[],
  versions: Versions,
  languageTag: string,
): readonly ReleaseHighlight[] {
  const told = releases.filter(
    ({ version, emphasis }) => emphasis !== 'none' && isBetween(version, versions),
  );
  const featured = told.filter(({ emphasis }) => emphasis === 'featured');
  const others = told.filter(({ emphasis }) => emphasis !== 'featured');
  const highlights = new Map<string, ReleaseHighlight>();
  for (const release of [...featured, ...others])
    for (const highlight of localizedReleaseMessages(release, languageTag)) {
      const words = `${highlight.title}\n${highlight.body}`;
      if (!highlights.has(words)) highlights.set(words, highlight);
    }
  return [...highlights.values()].slice(0, mostHighlights);
}

function Sheet(props: News) {
  const layer = useLayer();
  const close = (answer: Answer) => layer?.close(answer);
  return <WhatsNewSheet {...props} onAcknowledge={() => close('gotIt')} onOpenLink={close} />;
}

/** Opens the sheet, and leads to where a highlight in it leads. */
async function openSheet({ shell }: NewsServices, props: News) {
  const answer = await showPanelSheet<Answer>(<Sheet {...props} />, { screen: 'whatsNew' });
  return {
    answer,
    follow() {
      if (answer && answer !== 'gotIt') shell.requestShellNavigation(answer);
    },
  };
}

/** For people who look up what a release brought: that changes nothing of what they have seen. */
export async function showReleaseNotes(
  services: NewsServices,
  { version, highlights }: Pick<News, 'version' | 'highlights'>,
): Promise<void> {
  if (highlights.length === 0) return;
  (await openSheet(services, { version, highlights, several: false })).follow();
}

/** Tells what is new, unasked. However the sheet is closed, the version then counts as seen. */
async function showWhatsNew(
  services: NewsServices,
  { service, seenVersions, manifest }: Touchpoints,
  highlights: readonly ReleaseHighlight[],
  versions: Versions,
): Promise<void> {
  const { seen, running } = versions;
  const releases = manifest.releaseNotices.filter(({ version }) => isBetween(version, versions));
  service.recordOutcome('whatsNew', 'shown');
  const { answer, follow } = await service.withHold('whats_new', () =>
    openSheet(services, {
      highlights,
      version: running,
      previousVersion: seen,
      several: releases.length > 1,
    }),
  );
  if (answer && answer !== 'gotIt') services.touchpointStats.countOutcome('whatsNew', 'tapped');
  else service.recordOutcome('whatsNew', answer ? 'tapped' : 'dismissed');
  void seenVersions.markVersionSeen(running);
  follow();
}

/**
 * Once after an update, over a home screen at rest. False when there is nothing to tell yet: news
 * that the app doesn't know of may still come with the manifest.
 */
export function maybeShowWhatsNewAtHome(services: NewsServices): boolean {
  const { touchpoints } = services;
  const seen = touchpoints?.seenVersions.lastSeenVersion;
  if (!touchpoints || seen === undefined) return true;
  const { manifest, version: running, service, seenVersions } = touchpoints;
  if (compareVersionTriples(seen, running) >= 0) return true;
  const versions = { seen, running };
  const highlights = whatsNewHighlights(manifest.releases, versions, manifest.languageTag);
  if (highlights.length > 0) {
    if (service.tryClaimSlot('whatsNew', 'homeSettled'))
      void showWhatsNew(services, touchpoints, highlights, versions);
    return true;
  }
  if (manifest.fetched.value) void seenVersions.markVersionSeen(running);
  return manifest.fetched.value;
}
