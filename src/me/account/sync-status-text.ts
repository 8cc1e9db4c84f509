/*
 * Turns the state of the sync into short localized text: a full line, which has an answer for
 * every status, and a caption, which may be undefined. Both take their wording for waiting changes
 * from pendingText. Only the full line needs the clock and the zone, because it alone tells when
 * the last sync was.
 */
import { msPerDay, msPerMinute, readingAt } from '#calendar/clock-reading.ts';
import type { DeviceZone } from '#calendar/zone-clock.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { shortDay } from '#l10n/names/date-words.ts';
import type { Text } from '#l10n/text.ts';
import type { SyncStatus } from '#store/sync/sync-states.ts';

interface Now {
  readonly nowMs: number;
  readonly zone: Pick<DeviceZone, 'offsetMinutesAt'>;
}

const msPerHour = 60 * msPerMinute;

/**
 * Ages are rounded down: 90 seconds read as 1 minute, 119 minutes as 1 hour. A time later than
 * nowMs has a negative age and so reads as just now.
 */
function relativeSyncTime(text: Text, thenMs: number, { nowMs, zone }: Now): string {
  const ageMs = nowMs - thenMs;
  if (ageMs < msPerMinute) return text('syncJustNow');
  if (ageMs < msPerHour)
    return text('syncMinutesAgo', { minutes: Math.floor(ageMs / msPerMinute) });
  if (ageMs < msPerDay) return text('syncHoursAgo', { hours: Math.floor(ageMs / msPerHour) });
  // The offset is that of thenMs, not of now, so a clock change in between cannot move the date.
  return shortDay(text, readingAt(thenMs, zone.offsetMinutesAt(thenMs)));
}

const pendingText = (text: Text, { queued }: SyncStatus): string | undefined =>
  queued > 0 ? text('syncPendingCount', { pendingCount: queued }) : undefined;

/** How the account and this device stand to each other, in one line. */
export function accountSyncStatusText(text: Text, status: SyncStatus, now: Now): string {
  const { phase, conflicts, lastSyncedAt } = status;
  const pending = pendingText(text, status);
  // The first match wins, so the order is the ranking: 2 conflicts and 5 queued changes tell of
  // the conflicts, but offline only the 5 are added.
  if (phase === 'syncing') return text('syncingStatus');
  if (phase === 'offline') return joinTexts(text, [text('syncOffline'), pending]);
  if (conflicts > 0) return text('syncConflictsToResolve', { count: conflicts });
  if (pending) return pending;
  if (phase === 'error') return text('syncIncomplete');
  if (lastSyncedAt === undefined) return text('syncingStatus');
  return text('syncSyncedAt', { time: relativeSyncTime(text, lastSyncedAt, now) });
}

/** What the Me tab says of it: nothing while all is well. */
export function syncCaptionFor(text: Text, status: SyncStatus): string | undefined {
  if (status.phase === 'disabled') return undefined;
  if (status.phase === 'syncing') return text('syncingStatus');
  return status.phase === 'offline' ? text('syncOffline') : pendingText(text, status);
}
