/*
 * Reads and changes the settings of the countdowns, which live in the preferences as switches,
 * choices and points in time in milliseconds. A change that touches several keys goes through
 * `storeAll` as one list, so that a switch never disagrees with its times. The target time is
 * worked out when the countdown is switched on or another branch chosen, and is not renewed by
 * reading.
 */
import { type ClockReading, readingOn } from '#calendar/clock-reading.ts';
import { addDays } from '#calendar/gregorian.ts';
import { type DeviceZone, ZoneClock } from '#calendar/zone-clock.ts';
import { flagIn, numberIn, type PreferencesStore } from '#platform/preferences.ts';
import { type PreferenceChange, storeAll } from './store-all.ts';

// Three countdowns for the lock screens of phones that have room for them there.

const keys = {
  termHandover: 'liveActivity.termHandover.enabled',
  targetHour: 'liveActivity.targetChen.enabled',
  targetBranch: 'liveActivity.targetChen.zhiIndex',
  targetStartedAt: 'liveActivity.targetChen.startedAt',
  targetAt: 'liveActivity.targetChen.targetAt',
  reading: 'liveActivity.readingTimer.enabled',
  readingMinutes: 'liveActivity.readingTimer.durationMinutes',
  readingStartedAt: 'liveActivity.readingTimer.startedAt',
} as const;

export interface LiveActivities {
  readonly termHandover: boolean;
  readonly targetHour: boolean;
  /** 0 is 子. */
  readonly targetBranch: number;
  readonly reading: boolean;
  readonly readingMinutes: number;
}

/**
 * Defaults stand in for what is not stored: all countdowns off, branch 10, which begins at 19:00,
 * and 25 minutes.
 */
export const readLiveActivities = (preferences: PreferencesStore): LiveActivities => ({
  termHandover: flagIn(preferences, keys.termHandover) ?? false,
  targetHour: flagIn(preferences, keys.targetHour) ?? false,
  targetBranch: numberIn(preferences, keys.targetBranch) ?? 10,
  reading: flagIn(preferences, keys.reading) ?? false,
  readingMinutes: numberIn(preferences, keys.readingMinutes) ?? 25,
});

/** The hour of the clock at which a double-hour begins. */
function doubleHourStartHour(branch: number): number {
  // Without this check the remainder below would hide a bad branch: 12 would give 23, the same
  // hour as 0.
  if (!(Number.isInteger(branch) && branch >= 0 && branch < 12))
    throw new RangeError(`zhiIndex: ${branch}`);
  // Branch 0 begins at 23, branch 1 at 25 % 24 = 1, branch 11 at 45 % 24 = 21.
  return (2 * branch + 23) % 24;
}

/** The next time a double-hour begins on the device's clock; one that begins now has begun. */
export function nextDoubleHourStart(nowMs: number, branch: number, device: DeviceZone): number {
  const clock = new ZoneClock('', device);
  const today = clock.toLocal(nowMs);
  const on = (date: Pick<ClockReading, 'year' | 'month' | 'day'>) =>
    clock.fromLocal(readingOn(date, doubleHourStartHour(branch), 0));
  // Branch 0 begins at 23:00 of the same date, not of the day before, so at 00:30 its next start
  // is still today's.
  const startMs = on(today);
  // Tomorrow is reached by the calendar date and not by adding 24 hours, so the hour stays right
  // when the zone changes its offset in between.
  return nowMs < startMs ? startMs : on(addDays(today, 1));
}

interface Now {
  readonly nowMs: number;
  readonly device: DeviceZone;
}

/** Changes the countdowns; each change is false when it could not be stored, and all is as it was. */
export class LiveActivitySettings {
  readonly #preferences: PreferencesStore;

  constructor(preferences: PreferencesStore) {
    this.#preferences = preferences;
  }

  turnTermHandover(isOn: boolean): Promise<boolean> {
    return storeAll(this.#preferences, [[keys.termHandover, isOn]]);
  }

  turnTargetHour(isOn: boolean, now: Now): Promise<boolean> {
    const { targetBranch } = readLiveActivities(this.#preferences);
    // The branch is kept when the countdown is switched off, while `undefined` removes both times.
    return storeAll(this.#preferences, [
      [keys.targetHour, isOn],
      ...(isOn
        ? this.#countdownTo(targetBranch, now)
        : ([
            [keys.targetAt, undefined],
            [keys.targetStartedAt, undefined],
          ] as const)),
    ]);
  }

  chooseTargetHour(branch: number, now: Now): Promise<boolean> {
    // Worked out before anything is stored: a branch outside 0 to 11 throws here at once, not
    // through the promise, and leaves the preferences untouched.
    const countdown = this.#countdownTo(branch, now);
    return storeAll(this.#preferences, [[keys.targetBranch, branch], ...countdown]);
  }

  turnReading(isOn: boolean, { nowMs }: Pick<Now, 'nowMs'>): Promise<boolean> {
    // Just the start is kept, not the end; switching on again starts anew from `nowMs`.
    return storeAll(this.#preferences, [
      [keys.reading, isOn],
      [keys.readingStartedAt, isOn ? Math.floor(nowMs) : undefined],
    ]);
  }

  chooseReadingMinutes(minutes: number): Promise<boolean> {
    // Leaves the start time alone, also while the countdown is on.
    return storeAll(this.#preferences, [[keys.readingMinutes, minutes]]);
  }

  #countdownTo(branch: number, { nowMs, device }: Now): readonly PreferenceChange[] {
    return [
      [keys.targetAt, nextDoubleHourStart(nowMs, branch, device)],
      [keys.targetStartedAt, Math.floor(nowMs)],
    ];
  }
}
