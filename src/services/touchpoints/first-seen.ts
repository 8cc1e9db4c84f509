import { dateAt, type ReportClock } from '#backend/telemetry/local-day.ts';
import { dayNumberOf } from '#calendar/gregorian.ts';
import { numberIn, type PreferencesStore } from '#platform/preferences.ts';

const sequenceKey = 'tessavel_review_session_seq';
const firstSeenKey = 'tessavel_review_first_seen_at';

/** Below it a stored time is one in seconds, as earlier versions kept it. */
const leastMs = 100_000_000_000;

/** When the app was first opened on this device. */
export function firstSeenMs(preferences: PreferencesStore): number | undefined {
  const stored = numberIn(preferences, firstSeenKey);
  return stored !== undefined && stored < leastMs ? stored * 1000 : stored;
}

export const isReturningUser = (preferences: PreferencesStore): boolean =>
  firstSeenMs(preferences) !== undefined;

/** How often the app was started. */
export const sessionCount = (preferences: PreferencesStore): number =>
  numberIn(preferences, sequenceKey) ?? 0;

/** Counts the starts, and notes the time of the first one, for when to interrupt people. */
export async function countSession(preferences: PreferencesStore, nowMs: number): Promise<void> {
  const writes = [preferences.set(sequenceKey, sessionCount(preferences) + 1)];
  if (!isReturningUser(preferences)) writes.push(preferences.set(firstSeenKey, Math.floor(nowMs)));
  await Promise.all(writes);
}

/** In days of the device's calendar. */
export function daysSinceFirstSeen(preferences: PreferencesStore, device: ReportClock): number {
  const firstMs = firstSeenMs(preferences);
  if (firstMs === undefined) return 0;
  const dayAt = (instantMs: number) => dayNumberOf(dateAt(device, instantMs));
  return Math.max(0, dayAt(device.clock.now()) - dayAt(firstMs));
}
