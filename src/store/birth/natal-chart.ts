/*
 * Computes the chart of a birth as far as the birth is known. A year or month alone gives only
 * what follows from the year. From the day on, the local reading becomes an instant through
 * birthClock, and that instant decides the year and the pillars; with an hour come the hour pillar
 * and the hexagram, and with a birthplace too the pillars follow the Sun. rememberedChart wraps
 * this for callers that want undefined instead of an error.
 */
import { floorMod } from '#base/numbers.ts';
import { type ClockReading, readingOn } from '#calendar/clock-reading.ts';
import type { GregorianDate } from '#calendar/gregorian.ts';
import { lunarDateFromGregorian } from '#calendar/lunar-date.ts';
import { nineStarName, nineStarOfYear } from '#calendar/nine-stars.ts';
import { computePillars, type DayPolicy } from '#calendar/pillars.ts';
import { type SexagenaryPair, yearPairOf, type ZodiacAnimal } from '#calendar/sexagenary.ts';
import { solarTimeOffsetSeconds } from '#calendar/solar-time.ts';
import { buildSignReading, castByTime } from '#signs/engine/casting-methods.ts';
import { SignEngineError } from '#signs/engine/sign-engine-error.ts';
import { hexagramChangeTitle } from '#signs/tables/cast-title.ts';
import type { HexagramEntry } from '#signs/tables/hexagrams.ts';
import { birthClock } from './birth-clock.ts';
import type { NatalEntry } from './natal-entry.ts';
import { natalPrecision } from './natal-key.ts';
import { decideYearByDay, decideYearByMonth, type NatalYearDecision } from './year-decision.ts';

export interface NatalHexagram {
  readonly primary: HexagramEntry;
  readonly changed: HexagramEntry;
  readonly movingLines: readonly number[];
  /** 乾 之 姤 */
  readonly label: string;
}

/** What the calendar makes of a birth, as far as the birth is known. */
export interface NatalChart {
  readonly yearPillar: SexagenaryPair;
  readonly zodiac: ZodiacAnimal;
  /** 1 to 9. */
  readonly nineStar: number;
  /** 三碧木星 */
  readonly nineStarName: string;
  readonly nayin: string;
  readonly solarTermYear: number;
  readonly yearDecision: NatalYearDecision;
  /** Whether the pillars follow the Sun at the birthplace. */
  readonly clock: 'civil' | 'apparent_solar';

  /** From the day on. */
  readonly monthPillar?: SexagenaryPair;
  readonly dayPillar?: SexagenaryPair;

  /** From the hour on. */
  readonly hourPillar?: SexagenaryPair;
  /** 子时 */
  readonly doubleHourName?: string;
  readonly hexagram?: NatalHexagram;

  /** Where the pillars follow the Sun: its time, and what the clock would have given. */
  readonly apparentWallTime?: ClockReading;
  /**
   * What the clock gives is kept only where hour and birthplace are both known; elsewhere the main
   * pillars are already those of the clock.
   */
  readonly civilHourPillar?: SexagenaryPair;
  readonly civilDayPillar?: SexagenaryPair;
}

/** Throws for a birth that can't have been. The time zones must have been loaded. */
export function computeNatalChart(
  entry: NatalEntry,
  { pillarDayPolicy = 'civil_00' }: { readonly pillarDayPolicy?: DayPolicy } = {},
): NatalChart {
  // Called for its errors alone. The code below relies on it: a day comes with a month and a known
  // zone, and an hour with a day.
  natalPrecision(entry);
  const { year, month, day, hour, minute, timezone = '', birthplace } = entry;
  if (month === undefined || day === undefined) {
    return { ...yearPart(decideYearByMonth(year, month)), clock: 'civil' };
  }

  const date = { year, month, day };
  const clock = birthClock(timezone, year);
  const hasHour = hour !== undefined;
  // Without an hour, noon stands in to give an instant inside the day. The hour pillar that comes
  // of it is left out below, and hasHour tells the year decision that the time isn't real.
  const instantMs = clock.fromLocal(readingOn(date, hour ?? 12, minute));
  const decision = decideYearByDay(date, instantMs, clock, { hasHour });

  const offsetMinutes = clock.offsetMinutesAt(instantMs);
  const pillarsBy = (solarDeltaSeconds?: number) =>
    computePillars(instantMs, offsetMinutes, { pillarDayPolicy, solarDeltaSeconds });
  const byClock = pillarsBy();
  if (!hasHour) {
    const { monthPair, dayPair } = byClock;
    return { ...yearPart(decision), clock: 'civil', monthPillar: monthPair, dayPillar: dayPair };
  }

  // The shift is added to the clock's time and can change the day: 01:20 on 1 June 1995 at 87.60°
  // east becomes 23:12 on 31 May, so 癸亥 turns into 壬戌.
  const pillars = birthplace
    ? pillarsBy(solarTimeOffsetSeconds(instantMs, birthplace.lonE2, offsetMinutes))
    : byClock;
  return {
    ...yearPart(decision),
    clock: birthplace ? 'apparent_solar' : 'civil',
    monthPillar: pillars.monthPair,
    dayPillar: pillars.dayPair,
    hourPillar: pillars.hourPair,
    doubleHourName: pillars.doubleHour.name,
    hexagram: natalHexagram(date, pillars.hourBranch),
    ...(birthplace && {
      apparentWallTime: pillars.apparent,
      civilHourPillar: byClock.hourPair,
      civilDayPillar: byClock.dayPair,
    }),
  };
}

/**
 * Everything here follows the decided year, not the one entered: a birth at 23:00 on 4 February
 * 1984 counts for 1983.
 */
function yearPart(yearDecision: NatalYearDecision) {
  const { year } = yearDecision;
  const yearPillar = yearPairOf(year);
  const nineStar = nineStarOfYear(year);
  return {
    yearPillar,
    zodiac: yearPillar.animal,
    nineStar,
    nineStarName: nineStarName(nineStar),
    nayin: yearPillar.nayin,
    solarTermYear: year,
    yearDecision,
  };
}

/**
 * The lunar date comes from the date as entered, while the hour branch is that of the Sun where
 * the birthplace is known.
 */
function natalHexagram({ year, month, day }: GregorianDate, hourBranch: number): NatalHexagram {
  const lunar = lunarDateForCast(year, month, day);
  // Numbers the years of the twelve-year cycle from 1, with 1984 as a first year: 1995 gives 12.
  // floorMod keeps earlier years in range: 1983 is -1, so 11, so 12.
  const yearNumber = floorMod(lunar.year - 1984, 12) + 1;
  const outcome = castByTime(hourBranch + 1, lunar.day, lunar.month, yearNumber);
  // A cast that changes nothing has no second hexagram, so the first stands for both.
  const { primary, changed = primary, movingLines } = buildSignReading(outcome);
  return { primary, changed, movingLines, label: hexagramChangeTitle('zh', { primary, changed }) };
}

function lunarDateForCast(year: number, month: number, day: number) {
  try {
    return lunarDateFromGregorian(year, month, day);
  } catch (error) {
    throw new SignEngineError(40005, `农历换算失败: ${error}`);
  }
}

/** Remembers the last chart: it is asked for again and again while its birth stays the same. */
export function rememberedChart() {
  let last: { entry: NatalEntry; dayPolicy: DayPolicy; chart: NatalChart } | undefined;
  return (entry: NatalEntry, pillarDayPolicy: DayPolicy): NatalChart | undefined => {
    // The entry is compared by identity, so an equal copy is computed anew, and one changed in
    // place would get the old chart.
    if (last?.entry === entry && last.dayPolicy === pillarDayPolicy) return last.chart;
    try {
      const chart = computeNatalChart(entry, { pillarDayPolicy });
      last = { entry, dayPolicy: pillarDayPolicy, chart };
      return chart;
    } catch {
      // A failure isn't remembered: the same entry is tried again at the next call, and the last
      // good chart stays.
      return undefined;
    }
  };
}
