/*
 * Tells whether the app and its complication are on the watch, when it was last updated, and which
 * complications there are to add. It starts with the status it is given and then follows the hook,
 * which asks again when the app is resumed. Once an answer comes back empty, the page closes its
 * own layer.
 */
import { useEffect } from 'react';
import { readingAt } from '#calendar/clock-reading.ts';
import { isSameDate } from '#calendar/gregorian.ts';
import { clockText, shortDay } from '#l10n/names/date-words.ts';
import type { FixedMessageKey } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import type { WatchLink, WatchStatus } from '#platform/watch.ts';
import { useServices } from '#services/use-services.ts';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import {
  SettingsNavRow,
  SettingsSection,
  StatusCheckRow,
} from '#ui/controls/settings/settings-rows.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { useWatchStatus } from './use-watch-status.ts';

/** What the app shows on the face of a watch. */
const complications: Readonly<Record<string, readonly [FixedMessageKey, FixedMessageKey]>> = {
  time: ['complicationTimeTitle', 'complicationTimeDescription'],
  sign: ['complicationSignTitle', 'complicationSignDescription'],
  actions: ['threeForToday', 'complicationActionsDescription'],
};

interface WatchCompanionPageProps {
  readonly link: WatchLink;
  /**
   * Shown at once; since it is given, the hook doesn't ask the watch on mounting.
   */
  readonly known: WatchStatus;
}

/** Whether the app is on the watch and what it shows there; closes when the watch is gone. */
export function WatchCompanionPage({ link, known }: WatchCompanionPageProps) {
  const { status } = useWatchStatus(link, known);
  const layer = useLayer();
  const text = useText();
  const type = useType();
  const updatedText = useUpdatedText();
  // Closing touches the layer and not just this page, so it waits for an effect instead of
  // happening during render.
  useEffect(() => {
    if (!status) layer?.close();
  }, [status, layer]);
  // Between the empty answer and the closing the page is still drawn once: the title stays,
  // without rows that would need a status. The hooks all stand above this return, since their
  // order must not change between renders.
  if (!status) return <SettingsPage title={text('appleWatchTitle')}>{null}</SettingsPage>;
  // The time of the update may be undefined even with the app installed; its row is then left out.
  const { isAppInstalled, isComplicationActive, updatedAtMs } = status;
  return (
    <SettingsPage title={text('appleWatchTitle')}>
      <SettingsSection>
        <StatusCheckRow
          done={isAppInstalled}
          title={text(isAppInstalled ? 'watchAppInstalled' : 'watchAppNotInstalled')}
          value={isAppInstalled ? undefined : text('watchInstallHint')}
          testId="watch-app-status"
        />
        <StatusCheckRow
          done={isComplicationActive}
          title={text(
            isComplicationActive ? 'watchComplicationOnFace' : 'watchComplicationNotAdded',
          )}
          testId="watch-complication-status"
        />
        {isAppInstalled && updatedAtMs !== undefined && (
          <SettingsNavRow
            title={text('watchUpdatedAt', { time: updatedText(updatedAtMs) })}
            titleStyle={{ ...type.plain(13), color: 'var(--tone-muted-text-color)' }}
            testId="watch-updated"
          />
        )}
      </SettingsSection>
      <SettingsSection
        header={text('watchComplicationsTitle')}
        footer={text('watchAddComplicationHint')}
      >
        {Object.entries(complications).map(([kind, [title, description]]) => (
          <SettingsNavRow
            key={kind}
            title={text(title)}
            titleStyle={type.plain(13)}
            value={text(description)}
            testId={`watch-complication-${kind}`}
          />
        ))}
      </SettingsSection>
    </SettingsPage>
  );
}

/** Today the time alone. */
function useUpdatedText(): (timeMs: number) => string {
  const { clock, zone } = useServices().platform;
  const text = useText();
  // Takes the zone's offset at the time in question, not the present one, so an update from before
  // a clock change still shows the time that clocks had then.
  const readingOf = (timeMs: number) => readingAt(timeMs, zone.offsetMinutesAt(timeMs));
  return (timeMs) => {
    const updated = readingOf(timeMs);
    const time = clockText(text, updated);
    // Calendar days are compared, not hours gone by: at 00:10 an update from 23:50 is twenty
    // minutes old, yet it is shown with its day.
    if (isSameDate(updated, readingOf(clock.now()))) return time;
    return `${shortDay(text, updated)} ${time}`;
  };
}
