import type { Clock } from '#platform/clock.ts';
import { numberIn, type PreferencesStore } from '#platform/preferences.ts';

const sequenceKey = 'tessavel_review_session_seq';
const firstSeenKey = 'tessavel_review_first_seen_at';

/** Whether the app has been opened on this device before. */
export const isReturningUser = (preferences: PreferencesStore): boolean =>
  preferences.get(firstSeenKey) !== undefined;

/** Counts the starts, and notes the second of the first one, for when to ask for a review. */
export async function countReviewSession(
  preferences: PreferencesStore,
  clock: Clock,
): Promise<void> {
  const count = numberIn(preferences, sequenceKey) ?? 0;
  const writes = [preferences.set(sequenceKey, count + 1)];
  if (!isReturningUser(preferences))
    writes.push(preferences.set(firstSeenKey, Math.floor(clock.now() / 1000)));
  await Promise.all(writes);
}
