import { type ClockReading, readingAt } from './clock-reading.ts';
import { type DoubleHourPhase, doubleHourPhase } from './double-hours.ts';
import { dayNumberOf, isSameDate } from './gregorian.ts';
import { dateTimeFromJulianDayToMinute, julianDayOf } from './julian-day.ts';
import { type LunarDate, lunarDateIfKnown } from './lunar-date.ts';
import { type MoonPhase, moonPhaseAt, moonPhaseName } from './moon.ts';
import { computePillars, type FourPillars, type PillarDayPolicy } from './pillars.ts';
import { solarTermAt } from './solar-terms.ts';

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
}

export function momentSnapshotAt(
  instantMs: number,
  offsetMinutes: number,
  { dayPolicy = 'civil_00', solarDeltaSeconds }: MomentOptions = {},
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
    termStatus: solarTermStatus(instantMs, offsetMinutes),
    moonPhase,
    moonPhaseName: moonPhaseName(moonPhase.elongation),
  };
}

export function solarTermStatus(instantMs: number, offsetMinutes: number): SolarTermStatus {
  const julianDay = julianDayOf(instantMs);
  const term = solarTermAt(julianDay);
  const before = solarTermAt(term.startJd - 0.5);
  const after = solarTermAt(term.endJd + 0.5);
  const localStart = (startJd: number) =>
    readingAt(dateTimeFromJulianDayToMinute(startJd), offsetMinutes);
  const today = readingAt(instantMs, offsetMinutes);
  const currentStart = localStart(term.startJd);
  const nextStart = localStart(term.endJd);
  return {
    current: term.current,
    next: term.next,
    previous: before.current,
    afterNext: after.next,
    currentStart,
    nextStart,
    previousStart: localStart(before.startJd),
    afterNextStart: localStart(after.endJd),
    daysSince: Math.max(0, dayNumberOf(today) - dayNumberOf(currentStart)),
    daysToNext: Math.max(0, Math.floor(term.endJd - julianDay)),
    nextTermToday: isSameDate(nextStart, today),
  };
}
