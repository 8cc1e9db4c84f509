/*
 * Builds the settings row that shows how the sync stands and starts a pass on tap. A tap shows the
 * syncing text, waits for the pass and the shortest display time, then returns to the standing
 * text. The outcome is also handed out as said, apart from the row.
 */
import { useState } from 'react';
import { pause } from '#base/pause.ts';
import { useText } from '#l10n/use-text.tsx';
import { useByClock } from '#services/use-by-clock.ts';
import { useServices } from '#services/use-services.ts';
import type { SettingsNavRowProps } from '#ui/controls/settings/settings-rows.tsx';
import styles from './sync-row.module.css';
import { accountSyncStatusText } from './sync-status-text.ts';
import { useSyncStatus } from './use-sync-status.ts';

/** Long enough to be read. */
const shortestAnswerMs = 700;

interface SyncRow {
  readonly row: SettingsNavRowProps;
  /** What a tap was answered with; the passes that begin by themselves say nothing. */
  readonly said: string | undefined;
}

/** How the readings on this device and those of the account stand; a tap brings them together. */
export function useSyncRow(): SyncRow {
  const { accountScope, platform } = useServices();
  const text = useText();
  const status = useSyncStatus();
  const [isAsked, setAsked] = useState(false);
  const [said, setSaid] = useState<string>();
  // Takes the status as an argument because the answer to a tap needs a newer one than this render
  // holds.
  const textAt = (nowMs: number, shown: typeof status) =>
    accountSyncStatusText(text, shown, { nowMs, zone: platform.zone });
  const stands = useByClock((nowMs) => textAt(nowMs, status));
  const shown = isAsked ? text('syncingStatus') : stands;

  const sync = async () => {
    if (isAsked) return;
    setAsked(true);
    setSaid(text('syncingStatus'));
    const { members } = accountScope.current.value;
    // The pause runs beside the sync, not after it: a pass of 200 ms is shown for 700, one of 2
    // seconds gets no extra wait.
    const rest = pause(shortestAnswerMs);
    await Promise.all([members.sync.syncNow(), rest]);
    setAsked(false);
    // Read from the same members that were synced, since status in this closure dates from the
    // render that was tapped.
    setSaid(textAt(platform.clock.now(), members.sync.status.value));
  };
  const value = (
    <span className={styles.steady}>
      <span>{shown}</span>
      {isAsked && <span aria-hidden>{stands}</span>}
    </span>
  );
  return {
    row: {
      title: text('accountRecords'),
      value,
      'aria-busy': isAsked,
      testId: 'account-sync-row',
      onTap: () => void sync(),
    },
    said,
  };
}
