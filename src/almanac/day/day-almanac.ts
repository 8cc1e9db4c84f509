/*
 * Joins a zone's clock, the timeline settings and a cache of timelines into one object that
 * answers for days and moments. The sky gets its scales through skyDays, which calls back into
 * #scaleOf, and that scale in turn asks instantAt for the instant of a minute. A date that the
 * zone skipped gives no timeline, but still an even scale, so the sky can pass over it.
 */
import { ArgumentError } from '#base/argument-error.ts';
import { msPerMinute, readingOfWallMs, readingOn, wallMsOf } from '#calendar/clock-reading.ts';
import { dayDivision, type TimelineSettings } from '#calendar/day-division.ts';
import {
  createDayTimelineCache,
  type DayTimeline,
  type DayTimelineCache,
  dayTimelineFor,
} from '#calendar/day-timeline.ts';
import { dayNumberOf, type GregorianDate, isSameDate } from '#calendar/gregorian.ts';
import { ZoneClock } from '#calendar/zone-clock.ts';
import type { Platform } from '#platform/platform.ts';
import { type DayScale, dayScale, evenScale } from '../day-sky/day-scale.ts';
import { ScrubDays } from '../day-sky/scrub-day.ts';
import { positionOf } from '../day-sky/scrub-range.ts';

interface AlmanacOptions {
  readonly platform: Pick<Platform, 'clock' | 'zone'>;
  readonly zoneId: string;
  readonly settings: TimelineSettings;
}

/** Nothing for a date that a zone has skipped. */
function unlessSkipped<Result>(compute: () => Result): Result | undefined {
  try {
    return compute();
  } catch (error) {
    // Only an ArgumentError is read as a skipped date. Other errors go on to the caller, so that
    // they don't pass for a missing day.
    if (error instanceof ArgumentError) return undefined;
    throw error;
  }
}

/** All days as the user reckons them: by which clock, and by whose Sun. */
export class DayAlmanac {
  readonly clock: ZoneClock;
  readonly settings: TimelineSettings;
  readonly skyDays: ScrubDays;
  readonly #platform: AlmanacOptions['platform'];
  readonly #timelines: DayTimelineCache;

  constructor({ platform, zoneId, settings }: AlmanacOptions) {
    this.clock = new ZoneClock(zoneId, platform.zone);
    this.settings = settings;
    // The scale must be asked for only after construction: #scaleOf leads to instantAt, which
    // reads #platform, and that is assigned on the next line.
    this.skyDays = new ScrubDays({ clock: this.clock, scaleOf: (date) => this.#scaleOf(date) });
    this.#platform = platform;
    this.#timelines = createDayTimelineCache(this.clock, settings);
  }

  get nowMs(): number {
    return this.#platform.clock.now();
  }

  /** The present moment on the sky's own scale. */
  get nowPosition(): number {
    const reading = this.clock.toLocal(this.nowMs);
    // The difference from the start of the same date is the time of day on the wall: at 06:30 it
    // is 23,400,000 ms, which makes minute 390.
    const ofDay = wallMsOf(reading) - wallMsOf(readingOn(reading));
    return positionOf(dayNumberOf(reading), ofDay / msPerMinute);
  }

  /** When the clock on the wall shows the minute; a repeated hour of today is the one that it is. */
  instantAt(date: GregorianDate, minute: number): number {
    const { nowMs } = this;
    const isToday = isSameDate(date, this.clock.localDate(nowMs));
    // The minute is added to the wall time and not to an instant, so that minute 600 stays 10:00
    // even on a day when the clocks change.
    const wallMs = wallMsOf(readingOn(date)) + Math.round(minute * msPerMinute);
    return this.clock.fromLocal(readingOfWallMs(wallMs), isToday ? { hintMs: nowMs } : {});
  }

  timelineOn(date: GregorianDate): DayTimeline | undefined {
    return unlessSkipped(() => dayTimelineFor(this.#timelines, date));
  }

  #scaleOf(date: GregorianDate): DayScale {
    const division = unlessSkipped(() => dayDivision(this.clock, date, this.settings));
    return division ? dayScale(division, (minute) => this.instantAt(date, minute)) : evenScale;
  }
}
