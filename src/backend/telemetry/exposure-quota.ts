/*
 * Decides whether a screen or feature event may be told, by one count a day for both kinds and by
 * when the same exposure was last let through. The state is read once at the start and then lives
 * in memory; each admission changes it at once and leaves the writing to a debounced task. Events
 * of other names pass without being counted.
 */
import { integerOf, objectIn, objectInText, textOf } from '#base/json.ts';
import { clamp } from '#base/numbers.ts';
import type { PreferencesStore } from '#platform/preferences.ts';
import type { CheckedFields } from './checked-fields.ts';
import { DebouncedTask } from './debounced-task.ts';
import { counterDay, type ReportClock } from './local-day.ts';

const key = 'tessavel.telemetry.exposure.quota.v1';
const mostADay = 300;
const repeatMs = 10_000;

/**
 * Names the field that says what was shown or used; an event without an entry here isn't limited.
 */
const subjects: Readonly<Record<string, string>> = {
  screen_open: 'screen',
  feature_use: 'feature',
};

/** Lets screens and features be told a few hundred times a day, and none twice within moments. */
export class ExposureQuota {
  readonly #device: ReportClock;
  readonly #writer: DebouncedTask;
  #day: string | undefined;
  #count = 0;
  #lastMs = new Map<string, number>();

  constructor(preferences: PreferencesStore, device: ReportClock) {
    this.#device = device;
    const stored = objectInText(preferences.get(key));
    this.#day = textOf(stored?.day);
    this.#count = clamp(integerOf(stored?.count) ?? 0, 0, mostADay);
    for (const [name, atMs] of Object.entries(objectIn(stored?.last) ?? {}))
      if (Number.isInteger(atMs)) this.#lastMs.set(name, atMs as number);
    this.#writer = new DebouncedTask(async () => {
      const last = Object.fromEntries(this.#lastMs);
      const text = JSON.stringify({ day: this.#day ?? null, count: this.#count, last });
      if (!(await preferences.set(key, text))) throw new Error('The quota was not stored');
    });
  }

  admit(event: string, fields: CheckedFields): boolean {
    const subject = subjects[event];
    if (subject === undefined) return true;
    const name = fields[subject];
    // Without its subject an exposure can't be told from others, so it is refused.
    if (!name) return false;
    const day = counterDay(this.#device);
    // The times go along with the count, which keeps the map to at most 300 entries. A repeat just
    // after midnight is therefore let through.
    if (day !== this.#day) {
      this.#day = day;
      this.#count = 0;
      this.#lastMs = new Map();
    }
    const exposure = `${event}:${name}:${fields.action ?? ''}`;
    const nowMs = Math.floor(this.#device.clock.now());
    const lastMs = this.#lastMs.get(exposure);
    // Let through at 0 s, the same exposure is refused at 9.9 s and passes at 10 s. A refusal
    // doesn't move the stored time, so steady repeats still pass now and then.
    const isRepeated = lastMs !== undefined && nowMs - lastMs < repeatMs;
    if (this.#count >= mostADay || isRepeated) return false;
    this.#count += 1;
    this.#lastMs.set(exposure, nowMs);
    void this.#writer.schedule();
    return true;
  }

  flush(): Promise<void> {
    return this.#writer.flushNow().catch(() => {});
  }
}
