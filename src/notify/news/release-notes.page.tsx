/*
 * Lists the releases that have highlights and shows what each brought. In a wide landscape view
 * the list stands beside the chosen release; otherwise a tap opens the release notes over the
 * list. Both layouts use the same filtered array, and a release is chosen by its place in it. The
 * page listens to the manifest, so releases that arrive later appear without opening it again.
 */
import { useState } from 'react';
import type { ReleaseHighlight, ReleaseNotice } from '#backend/manifest/release-feed.ts';
import { clamp } from '#base/numbers.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { useText } from '#l10n/use-text.tsx';
import { useServices } from '#services/use-services.ts';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import { SettingsNavRow, SettingsSection } from '#ui/controls/settings/settings-rows.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { AdaptiveSplit } from '#ui/layout/adaptive-split.tsx';
import { useIsWideLandscapeView } from '#ui/layout/use-device-layout.tsx';
import { useListenable } from '#ui/use-value.ts';
import styles from './news.module.css';
import { releaseDateText } from './news-texts.ts';
import { showReleaseNotes } from './whats-new.tsx';

/** What every version brought, the newest first. */
export default function ReleaseNotesPage() {
  const services = useServices();
  // Without touchpoints the manifest is undefined, and the page shows its title with no rows.
  const { manifest } = services.touchpoints ?? {};
  // On a new device it is still on its way.
  useListenable(manifest?.current);
  // Releases without highlights would open to an empty page, so they get no row.
  const notices = (manifest?.releaseNotices ?? []).filter(
    ({ highlights }) => highlights.length > 0,
  );
  const isWide = useIsWideLandscapeView();
  // Only the wide layout uses it. It lives in the page, so the choice outlasts a turn to the
  // narrow layout and back.
  const [choice, setChoice] = useState(0);
  // Comes after all the hooks, since their number must not change when the device is turned. With
  // shown left out, the rows get chevrons and none is selected.
  if (!isWide)
    return (
      <ReleaseList
        notices={notices}
        onOpen={(place) => void showReleaseNotes(services, notices[place]!)}
      />
    );
  // The list can change after a choice: with place 4 chosen and 3 notices left, place 2 is shown.
  // With none, the result is 0, notices[0] is undefined, and no detail is rendered.
  const shown = clamp(choice, 0, Math.max(0, notices.length - 1));
  return (
    <div className={styles.ground}>
      <AdaptiveSplit
        kind="list"
        first={<ReleaseList notices={notices} shown={shown} onOpen={setChoice} />}
        second={notices[shown] && <ReleaseDetail notice={notices[shown]} />}
      />
    </div>
  );
}

interface ReleaseListProps {
  readonly notices: readonly ReleaseNotice[];
  /** The place of the one that stands beside the list; none where they open over it. */
  readonly shown?: number;
  /**
   * The place counts within the notices given here, so the caller must look it up in that same
   * array.
   */
  readonly onOpen: (place: number) => void;
}

/**
 * The first row gets the badge for the latest release by its place alone, so the notices must come
 * newest first.
 */
function ReleaseList({ notices, shown, onOpen }: ReleaseListProps) {
  const text = useText();
  const type = useType();
  return (
    <SettingsPage title={text('releaseNotesTitle')} backLabel={text('settingsTitle')}>
      {notices.length > 0 && (
        <SettingsSection>
          {notices.map((notice, place) => (
            <SettingsNavRow
              key={notice.version}
              title={joinTexts(text, [notice.version, releaseDateText(text, notice)])}
              subtitle={joinTexts(
                text,
                notice.highlights.map(({ title }) => title.trim()),
              )}
              trailing={
                place === 0 && (
                  <span style={type.plain(12, { weight: 600 })}>{text('releaseLatestBadge')}</span>
                )
              }
              chevron={shown === undefined}
              selected={shown === place}
              testId={`release-row-${notice.version}`}
              onTap={() => onOpen(place)}
            />
          ))}
        </SettingsSection>
      )}
    </SettingsPage>
  );
}

function ReleaseDetail({ notice }: { readonly notice: ReleaseNotice }) {
  const text = useText();
  const { version, highlights } = notice;
  // Highlights are keyed by title, so titles within one release have to differ.
  return (
    <SettingsPage title={text('releaseNotesNewIn', { version })}>
      {highlights.map((highlight) => (
        <SettingsSection key={highlight.title}>
          <Message {...highlight} />
        </SettingsSection>
      ))}
    </SettingsPage>
  );
}

/**
 * The text is left out when it is empty. Title and text are each isolated, so their writing
 * direction doesn't disturb what surrounds them.
 */
function Message({ title, body }: ReleaseHighlight) {
  const type = useType();
  return (
    <div className={styles.ofRelease}>
      <h2 style={type.plain(18, { weight: 600, height: 1.4, em: 0.011 })}>
        <bdi>{title}</bdi>
      </h2>
      {body && (
        <p style={type.plain(14, { height: 1.7 })}>
          <bdi>{body}</bdi>
        </p>
      )}
    </div>
  );
}
