import { ArgumentError } from '#base/argument-error.ts';
import { floorMod } from '#base/numbers.ts';
import { type ClockReading, msPerMinute, readingAt, readingOfWallMs } from './clock-reading.ts';
import { type DoubleHourEntry, doubleHours, hourBranchOf } from './double-hours.ts';
import { dayNumberOf, type GregorianDate, gregorianFromDayNumber } from './gregorian.ts';
import { julianDayOf } from './julian-day.ts';
import {
  dayPairIndex,
  type SexagenaryPair,
  sexagenaryIndexOf,
  sexagenaryPairOf,
} from './sexagenary.ts';
import { currentSolarRule, type SolarRule, solarLongitudeDeg } from './solar-longitude.ts';
import { solarTermCrossingJd } from './solar-terms.ts';

/** Where a day begins, as the user sets it: at midnight or with the 子 hour at 23:00. */
export type DayPolicy = 'civil_00' | 'zi_23';

/** The legacy policy begins the day at 23:00 and moves the lunar date with it. */
export type PillarDayPolicy = DayPolicy | 'legacy_zi_coupled';

function checkPillarDayPolicy(policy: string): asserts policy is PillarDayPolicy {
  if (policy !== 'civil_00' && policy !== 'zi_23' && policy !== 'legacy_zi_coupled') {
    throw new ArgumentError('未知日界政策', { name: 'pillarDayPolicy', value: policy });
  }
}

export interface FourPillars {
  /** What the clock shows. */
  readonly civil: ClockReading;
  /** What a sundial would show; the same as civil where apparent solar time isn't asked for. */
  readonly apparent: ClockReading;
  /** The day that the day pillar names. */
  readonly pillarDate: GregorianDate;
  /** The day whose lunar date goes with these pillars. */
  readonly lunarBasisDate: GregorianDate;
  readonly signBasisDate: GregorianDate;
  readonly dayNumber: number;
  readonly solarLongitude: number;
  readonly yearPair: SexagenaryPair;
  readonly monthPair: SexagenaryPair;
  readonly dayPair: SexagenaryPair;
  readonly hourPair: SexagenaryPair;
  readonly hourBranch: number;
  readonly doubleHour: DoubleHourEntry;
}

export interface PillarOptions {
  readonly solarRule?: SolarRule;
  readonly pillarDayPolicy?: PillarDayPolicy;
  /** Apparent solar time minus clock time; it moves the clock of the day and hour pillars. */
  readonly solarDeltaSeconds?: number | undefined;
}

/**
 * The four pillars of an instant. Without options the old rules hold, as stored signs need them:
 * name the policy everywhere else.
 */
export function computePillars(
  instantMs: number,
  offsetMinutes: number,
  {
    solarRule = currentSolarRule,
    pillarDayPolicy = 'legacy_zi_coupled',
    solarDeltaSeconds,
  }: PillarOptions = {},
): FourPillars {
  const coupled = pillarDayPolicy === 'legacy_zi_coupled';
  if (coupled && solarDeltaSeconds !== undefined) {
    throw new ArgumentError('legacy_zi_coupled 与 solarDeltaSeconds 不能同时使用');
  }
  checkPillarDayPolicy(pillarDayPolicy);

  const civil = readingAt(instantMs, offsetMinutes);
  const apparent = solarDeltaSeconds
    ? readingOfWallMs(instantMs + offsetMinutes * msPerMinute + solarDeltaSeconds * 1000)
    : civil;
  const julianDay = julianDayOf(instantMs);
  const solarLongitude = solarLongitudeDeg(julianDay, { solarRule });

  const beforeLichun = julianDay < lichunJulianDay(civil.year, solarRule);
  const yearIndex = floorMod(civil.year - (beforeLichun ? 1 : 0) - 1984, 60);
  const solarMonth = Math.floor(floorMod(solarLongitude - 315, 360) / 30);
  const monthIndex = sexagenaryIndexOf(
    (2 * (yearIndex % 10) + solarMonth + 2) % 10,
    (solarMonth + 2) % 12,
  );

  const startsAtZi = pillarDayPolicy !== 'civil_00' && apparent.hour > 22;
  const dayNumber = dayNumberOf(apparent) + (startsAtZi ? 1 : 0);
  const dayIndex = dayPairIndex(dayNumber);
  const hourBranch = hourBranchOf(apparent.hour);
  const hourIndex = sexagenaryIndexOf((hourBranch + 2 * (dayIndex % 10)) % 10, hourBranch);

  const pillarDate = gregorianFromDayNumber(dayNumber);
  const basisDate = coupled ? pillarDate : gregorianFromDayNumber(dayNumberOf(civil));
  return {
    civil,
    apparent,
    pillarDate,
    lunarBasisDate: basisDate,
    signBasisDate: basisDate,
    dayNumber,
    solarLongitude,
    yearPair: sexagenaryPairOf(yearIndex),
    monthPair: sexagenaryPairOf(monthIndex),
    dayPair: sexagenaryPairOf(dayIndex),
    hourPair: sexagenaryPairOf(hourIndex),
    hourBranch,
    doubleHour: doubleHours[hourBranch]!,
  };
}

const lichunDays = new Map<string, number>();

/** The Julian day at which the Sun begins the year. */
export function lichunJulianDay(year: number, solarRule: SolarRule): number {
  const key = `${solarRule}/${year}`;
  let lichun = lichunDays.get(key);
  if (lichun === undefined) {
    const tenthOfJanuary = dayNumberOf({ year, month: 1, day: 10 }) - 0.5;
    lichun = solarTermCrossingJd(315, tenthOfJanuary, { solarRule });
    lichunDays.set(key, lichun);
  }
  return lichun;
}
