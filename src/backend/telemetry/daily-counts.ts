/*
 * Keeps a day and its counts as one JSON record in the preferences and reads it anew on each call,
 * so the object itself holds no counts. A record of another day is taken as empty, which is how
 * counting starts over.
 */
import { integerOf, objectIn, objectInText } from '#base/json.ts';
import type { PreferencesStore } from '#platform/preferences.ts';
import { counterDay, type ReportClock } from './local-day.ts';

/** Counts things by name, anew each day, and refuses them beyond a limit. */
export class DailyCounts {
  readonly #preferences: PreferencesStore;
  readonly #device: ReportClock;
  readonly #key: string;
  readonly #limit: number;

  constructor(
    preferences: PreferencesStore,
    device: ReportClock,
    { key, limit }: { readonly key: string; readonly limit: number },
  ) {
    this.#preferences = preferences;
    this.#device = device;
    this.#key = key;
    this.#limit = limit;
  }

  admit(name: string): boolean {
    const day = counterDay(this.#device);
    const stored = objectInText(this.#preferences.get(this.#key));
    const counts = (stored?.day === day && objectIn(stored.counts)) || {};
    const count = integerOf(counts[name]) ?? 0;
    // With a limit of 2, a name passes twice a day and the third call gets false. A refusal writes
    // nothing, so the count stays at the limit.
    if (count >= this.#limit) return false;
    const next = { day, counts: { ...counts, [name]: count + 1 } };
    void this.#preferences.set(this.#key, JSON.stringify(next));
    return true;
  }
}
