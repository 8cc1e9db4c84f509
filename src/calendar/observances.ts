/*
 * Finds the Chinese and Japanese festivals and seasonal days that fall on a Gregorian date. What
 * depends on the Sun's longitude is worked out for a whole year at once and kept in a table by day
 * number, which later calls for that year reuse. Lunar festivals, fixed Japanese dates and days
 * chosen by their place in the cycle of sixty are matched anew in each call. Both kinds end up in
 * one sorted, frozen list.
 */
import { floorMod } from '#base/numbers.ts';
import { instantOfReading, readingAt, readingOn } from './clock-reading.ts';
import { dayNumberOf } from './gregorian.ts';
import { dateTimeFromJulianDay } from './julian-day.ts';
import { lunarDateFromGregorian, lunarMonthDays } from './lunar-date.ts';
import { computePillars } from './pillars.ts';
import { dayPairIndex } from './sexagenary.ts';
import { solarTermCrossingJd } from './solar-terms.ts';

/** A festival or a seasonal day, or one day of several. */
export interface Observance {
  readonly id: string;
  readonly region: Region;
  /** From 1 on. */
  readonly dayIndex: number;
  /**
   * How many days the whole observance has; 1 for a single day, and dayIndex never exceeds it.
   */
  readonly length: number;
}

type Region = 'CN' | 'JP';
type YearTable = ReadonlyMap<number, readonly Observance[]>;

/**
 * Months and days of the lunar calendar. New year's eve isn't here, because the last day of month
 * 12 differs from year to year.
 */
const lunarFestivals = [
  { month: 1, day: 1, id: 'spring-festival' },
  { month: 1, day: 15, id: 'lantern' },
  { month: 5, day: 5, id: 'dragon-boat' },
  { month: 7, day: 7, id: 'qixi' },
  { month: 7, day: 15, id: 'zhongyuan' },
  { month: 8, day: 15, id: 'mid-autumn' },
  { month: 9, day: 9, id: 'double-ninth' },
  { month: 12, day: 8, id: 'laba' },
  { month: 12, day: 23, id: 'little-new-year-north' },
  { month: 12, day: 24, id: 'little-new-year-south' },
];

/**
 * Months and days of the Gregorian calendar, unlike the table above.
 */
const japaneseDates = [
  { month: 1, day: 7, id: 'jinjitsu' },
  { month: 3, day: 3, id: 'joshi' },
  { month: 5, day: 5, id: 'tango' },
  { month: 7, day: 7, id: 'tanabata' },
  { month: 9, day: 9, id: 'choyo' },
  { month: 8, day: 15, id: 'obon' },
];

/**
 * The order counts: observancesOn picks from it by number, with spring at 0.
 */
const seasons = ['spring', 'summer', 'autumn', 'winter'] as const;

/** 天赦: one day pair in each season. */
const tenshaDays = { spring: 14, summer: 30, autumn: 44, winter: 0 };

/** 一粒万倍: two day branches for each month branch, 子 first. */
const ichiryuManbaiBranches = [
  [0, 11],
  [0, 3],
  [2, 6],
  [3, 9],
  [0, 3],
  [3, 4],
  [5, 6],
  [6, 9],
  [0, 7],
  [3, 8],
  [6, 9],
  [9, 10],
];

export function observancesOn(year: number, month: number, day: number): readonly Observance[] {
  const lunar = lunarDateFromGregorian(year, month, day);
  const dayNumber = dayNumberOf({ year, month, day });
  // Copied, because the festivals added below must not get into the cached table of the year.
  const found = [...(seasonalObservancesOfYear(year).get(dayNumber) ?? [])];
  const add = (id: string, region: Region) => found.push({ id, region, dayIndex: 1, length: 1 });

  // A leap month bears the number of the month before it, so its days would match the same
  // festivals a second time.
  if (!lunar.isLeapMonth) {
    for (const festival of lunarFestivals) {
      if (festival.month === lunar.month && festival.day === lunar.day) add(festival.id, 'CN');
    }
    if (lunar.month === 12 && lunar.day === lunarMonthDays(lunar.year, 12)) {
      add('new-years-eve', 'CN');
    }
  }
  for (const date of japaneseDates) {
    if (date.month === month && date.day === day) add(date.id, 'JP');
  }

  const pairIndex = dayPairIndex(dayNumber);
  const monthBranch = solarMonthInJapan(year, month, day);
  // Spring is branches 2 to 4. Branch 0 gives floorMod(-2, 12) = 10, and a third of that, rounded
  // down, is 3: winter.
  const season = seasons[Math.floor(floorMod(monthBranch - 2, 12) / 3)]!;
  // 1 January 2024 has pair 0 in month branch 0, so it is winter's day here and is also in the
  // list [0, 11] below.
  if (pairIndex === tenshaDays[season]) add('tensha', 'JP');
  if (ichiryuManbaiBranches[monthBranch]!.includes(pairIndex % 12)) add('ichiryu-manbai', 'JP');

  return Object.freeze(found.sort((a, b) => (sortKeyOf(a) < sortKeyOf(b) ? -1 : 1)));
}

function sortKeyOf({ region, id }: Observance): string {
  return `${region}:${id}`;
}

/** The branch of the solar month at the end of the day in Japan. */
function solarMonthInJapan(year: number, month: number, day: number): number {
  const endOfDay = readingOn({ year, month, day }, 23, 59, 59);
  const { monthPair } = computePillars(instantOfReading(endOfDay, japanOffset), japanOffset, {
    pillarDayPolicy: 'civil_00',
  });
  // Branches repeat every twelve pairs, so the remainder is the branch itself, 0 for 子.
  return monthPair.index % 12;
}

/**
 * Minutes ahead of UTC. One instant can fall on different dates in the two countries, so each
 * observance is dated by its own country's clock.
 */
const chinaOffset = 8 * 60;
const japanOffset = 9 * 60;
const yearTables = new Map<number, YearTable>();

/** The days of a Gregorian year that the Sun decides, by day number. */
function seasonalObservancesOfYear(year: number): YearTable {
  let table = yearTables.get(year);
  if (!table) {
    table = buildYearTable(year);
    yearTables.set(year, table);
  }
  return table;
}

/** From the day on, the first one with that stem (of ten) or branch (of twelve). */
function onOrAfter(dayNumber: number, wanted: number, cycle: 10 | 12): number {
  // Both cycles divide sixty, so the difference of pair indices also counts the days to a stem or
  // branch. From pair 59 to stem 6 it is floorMod(-53, 10) = 7 days; a day that already fits gives
  // 0.
  return dayNumber + floorMod(wanted - dayPairIndex(dayNumber), cycle);
}

/**
 * Places of 丙, 戊, 庚 and 癸 among the ten stems; the next constant is the place of 未 among the
 * twelve branches.
 */
const [bing, wu, geng, gui] = [2, 4, 6, 9] as const;
const wei = 7;

function buildYearTable(year: number): YearTable {
  const table = new Map<number, Observance[]>();
  // Enters each day of a longer observance separately, with its place in it. Days past the end of
  // the year get in too, but observancesOn reads only the table of the date's own year.
  const add = (start: number, id: string, region: Region, length = 1) => {
    for (let i = 0; i < length; i++) {
      const day = table.get(start + i) ?? [];
      day.push({ id, region, dayIndex: i + 1, length });
      table.set(start + i, day);
    }
  };
  // A Julian day begins at noon, so half a day less is midnight UTC.
  const newYear = dayNumberOf({ year, month: 1, day: 1 }) - 0.5;
  const crossing = (longitude: number) => {
    // A first guess for the search, from the Sun standing near 280° at new year. Longitude 0 gives
    // 80/360 of a year, about 81 days on; 270 gives about 355 days, so it means the solstice at
    // the end of this year.
    const expected = newYear + (floorMod(longitude - 280, 360) / 360) * 365.2422;
    return dateTimeFromJulianDay(solarTermCrossingJd(longitude, expected));
  };
  const chinaDay = (longitude: number) => dayNumberOf(readingAt(crossing(longitude), chinaOffset));
  const japanDay = (longitude: number) => dayNumberOf(readingAt(crossing(longitude), japanOffset));

  // Each of these four lies 18° before the opening of the next season: 297 before 315, 27 before
  // 45, and so on.
  add(japanDay(297), 'doyo-enter-winter', 'JP');
  add(japanDay(27), 'doyo-enter-spring', 'JP');
  add(japanDay(117), 'doyo-enter-summer', 'JP');
  add(japanDay(207), 'doyo-enter-autumn', 'JP');

  const risshun = japanDay(315);
  add(risshun - 1, 'setsubun', 'JP');
  // The names count risshun itself as day 1, so the 88th day is 87 days later: 4 February 2024
  // leads to 1 May.
  add(risshun + 87, 'hachijuhachiya', 'JP');
  add(risshun + 209, 'nihyakutoka', 'JP');
  add(risshun + 219, 'nihyakuhatsuka', 'JP');
  add(japanDay(80), 'nyubai', 'JP');
  add(japanDay(100), 'hangesho', 'JP');

  for (const { season, equinox, opening } of [
    { season: 'spring', equinox: 0, opening: 315 },
    { season: 'autumn', equinox: 180, opening: 135 },
  ]) {
    const equinoxDay = japanDay(equinox);
    // Seven days with the equinox in the middle, as the fourth.
    add(equinoxDay - 3, `higan-${season}`, 'JP', 7);
    // The 戊 day nearest to the equinox. Halfway between two of them, the hour decides.
    const untilGui = floorMod(gui - dayPairIndex(equinoxDay), 10);
    const isMorning = readingAt(crossing(equinox), japanOffset).hour < 12;
    // 癸 comes five days after one 戊 and five before the next, so untilGui - 5 leads to the nearer
    // 戊, from -4 to 4 days away. At 0 both are five days off: a morning equinox takes the earlier
    // one, a later one the next. In 2024 it came on a 癸 day after noon, 20 March, hence 25 March.
    const toNearest = untilGui > 0 || isMorning ? untilGui - 5 : 5;
    add(equinoxDay + toNearest, `shanichi-${season}`, 'JP');
    // The fifth 戊 day after the season's opening.
    add(onOrAfter(chinaDay(opening) + 1, wu, 10) + 40, `she-${season}`, 'CN');
  }

  const firstGengOfSummer = onOrAfter(chinaDay(90), geng, 10);
  const firstGengOfAutumn = onOrAfter(chinaDay(135), geng, 10);
  const middleStart = firstGengOfSummer + 30;
  add(firstGengOfSummer + 20, 'sanfu-first', 'CN', 10);
  // Both ends are 庚 days, so the length is a multiple of ten: 20 in 2024, from 25 July to 13
  // August.
  add(middleStart, 'sanfu-middle', 'CN', firstGengOfAutumn - middleStart);
  add(firstGengOfAutumn, 'sanfu-last', 'CN', 10);

  // The 81 days after a December solstice reach into March, so a year needs the solstice before it
  // as well as its own. 10 February 2024 is 50 days after 22 December, which makes it day 6 of the
  // sixth nine.
  const lastDecember = dayNumberOf({ year: year - 1, month: 12, day: 21 }) - 0.5;
  const lastSolstice = dateTimeFromJulianDay(solarTermCrossingJd(270, lastDecember));
  for (const solstice of [dayNumberOf(readingAt(lastSolstice, chinaOffset)), chinaDay(270)]) {
    for (let nine = 1; nine <= 9; nine++) {
      add(solstice + 9 * (nine - 1), `shujiu-${nine}`, 'CN', 9);
    }
  }

  // A term day that itself has the wanted stem or branch counts here, whereas the search for the
  // she days starts a day after the term.
  add(onOrAfter(chinaDay(75), bing, 10), 'ru-mei', 'CN');
  add(onOrAfter(chinaDay(105), wei, 12), 'chu-mei', 'CN');
  add(chinaDay(15), 'qingming', 'CN');
  return table;
}
