import { type ClockReading, readingAt } from './clock-reading.ts';
import { type DoubleHourPhase, doubleHourPhase } from './double-hours.ts';
import { dayNumberOf, isSameDate } from './gregorian.ts';
import { julianDayOf } from './julian-day.ts';
import { type LunarDate, lunarDateIfKnown } from './lunar-date.ts';
import { type MoonPhase, moonPhaseAt, moonPhaseName } from './moon.ts';
import { pentadOfDay, splitTermIntoPentads } from './pentads.ts';
import { computePillars, type FourPillars, type PillarDayPolicy } from './pillars.ts';
import {
  type OffsetAt,
  type SolarTermTime,
  shiftedTerm,
  solarTermOccurrenceAt,
} from './solar-terms.ts';

/** The term that an instant lies in, and its neighbours, as local clocks have them. */
export interface SolarTermStatus {
  readonly current: string;
  readonly next: string;
  readonly previous: string;
  readonly afterNext: string;
  readonly currentStart: ClockReading;
  readonly nextStart: ClockReading;
  readonly previousStart: ClockReading;
  readonly afterNextStart: ClockReading;
  /** Calendar days since the one on which the current term began. */
  readonly daysSince: number;
  /** Whole days of 24 hours until the next term. */
  readonly daysToNext: number;
  readonly nextTermToday: boolean;
  /** The third of the current term to which the day belongs, from 0. */
  readonly pentad: number;
}

/** What the calendar says of one instant. */
export interface MomentSnapshot {
  readonly instantMs: number;
  readonly offsetMinutes: number;
  readonly solarDeltaSeconds: number | undefined;
  readonly pillars: FourPillars;
  /** None outside of the years that its table covers. */
  readonly lunarDate: LunarDate | undefined;
  readonly doubleHour: DoubleHourPhase;
  readonly termStatus: SolarTermStatus;
  readonly moonPhase: MoonPhase;
  readonly moonPhaseName: string;
}

export interface MomentOptions {
  readonly dayPolicy?: PillarDayPolicy;
  /** Apparent solar time minus clock time, for a user who lives by the Sun. */
  readonly solarDeltaSeconds?: number | undefined;
  /** Of the same clock at other times of the year. */
  readonly offsetAt?: OffsetAt | undefined;
}

export function momentSnapshotAt(
  instantMs: number,
  offsetMinutes: number,
  { dayPolicy = 'civil_00', solarDeltaSeconds, offsetAt }: MomentOptions = {},
): MomentSnapshot {
  const pillars = computePillars(instantMs, offsetMinutes, {
    pillarDayPolicy: dayPolicy,
    solarDeltaSeconds,
  });
  const moonPhase = moonPhaseAt(julianDayOf(instantMs));
  const { hour, minute } = pillars.apparent;
  return {
    instantMs,
    offsetMinutes,
    solarDeltaSeconds,
    pillars,
    lunarDate: lunarDateIfKnown(pillars.lunarBasisDate),
    doubleHour: doubleHourPhase(pillars.hourBranch, hour, minute),
    termStatus: solarTermStatus(instantMs, offsetMinutes, offsetAt),
    moonPhase,
    moonPhaseName: moonPhaseName(moonPhase.elongation),
  };
}

/** Terms begin by the clocks of their own day, which summer may have changed since. */
export function solarTermStatus(
  instantMs: number,
  offsetMinutes: number,
  offsetAt: OffsetAt = () => offsetMinutes,
): SolarTermStatus {
  const term = solarTermOccurrenceAt(instantMs, offsetMinutes, offsetAt);
  const [previous, next, afterNext] = [-1, 1, 2].map((count) =>
    shiftedTerm(term, count, offsetMinutes, offsetAt),
  ) as [SolarTermTime, SolarTermTime, SolarTermTime];
  const today = readingAt(instantMs, offsetMinutes);
  const dayNumber = dayNumberOf(today);
  return {
    current: term.name,
    next: next.name,
    previous: previous.name,
    afterNext: afterNext.name,
    currentStart: term.localStart,
    nextStart: next.localStart,
    previousStart: previous.localStart,
    afterNextStart: afterNext.localStart,
    daysSince: Math.max(0, dayNumber - dayNumberOf(term.localStart)),
    daysToNext: Math.max(0, Math.floor(next.julianDay - julianDayOf(instantMs))),
    nextTermToday: isSameDate(next.localStart, today),
    pentad: pentadOfDay(dayNumber, splitTermIntoPentads(term, next, offsetAt)),
  };
}
