/*
 * Gathers what the letters depend on, builds notices and releases from the manifest, and hands
 * both to the inbox in one call, whose promise it returns.
 */
import { compareVersionTriples } from '#backend/manifest/version-triple.ts';
import type { Platform } from '#platform/platform.ts';
import type { InboxStore } from '#store/inbox/inbox-store.ts';
import { noticeLetters, releaseLetters } from '#store/inbox/manifest-letters.ts';
import type { Touchpoints } from './touchpoints.ts';

type News = Pick<Touchpoints, 'manifest' | 'seenVersions' | 'version'>;

/** Brings the letterbox to what the manifest says today, in the language that is read now. */
export function syncManifestInbox(
  inbox: InboxStore,
  { manifest, seenVersions, version }: News,
  { clock, zone }: Pick<Platform, 'clock' | 'zone'>,
): Promise<void> {
  // Without a target in the manifest, the running version stands in for it.
  const { targetVersion = version } = manifest.platformStatus.value;
  // The newest version never falls below the running one: on 2.3.0, a target of 2.4.0 gives 2.4.0,
  // but 2.2.0 gives 2.3.0.
  const reader = {
    nowMs: clock.now(),
    zone,
    languageTag: manifest.languageTag,
    newestVersion: compareVersionTriples(targetVersion, version) > 0 ? targetVersion : version,
    seenVersion: seenVersions.lastSeenVersion,
  };
  return inbox.syncFromManifest(
    noticeLetters(manifest.notices, reader),
    releaseLetters(manifest.releases, reader, inbox.messages.value),
  );
}
