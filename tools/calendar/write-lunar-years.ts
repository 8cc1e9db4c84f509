/**
 * Writes the table of the lunar years 1900 to 2100: every month begins on the day of a new moon in
 * China, and the first month without a principal solar term, in a year of thirteen, is the leap
 * month. The moments come from the npm package astronomia.
 */
import { writeFileSync } from 'node:fs';
import { base, moonphase } from 'astronomia';
import { floorMod } from '../../src/base/numbers.ts';
import { decimalYearOf, deltaTSeconds } from '../../src/calendar/delta-t.ts';
import { dayNumberOf } from '../../src/calendar/gregorian.ts';
import { julianDayOf } from '../../src/calendar/julian-day.ts';
import { solarTermCrossingJd } from '../../src/calendar/solar-terms.ts';

/**
 * Published otherwise: until 1928 China kept the local time of Beijing, and the new moon of
 * September 2057 comes seconds from midnight.
 */
const published: Record<number, number> = {
  1914: 0x1d255,
  1915: 0x0b540,
  1916: 0x0d6a0,
  1920: 0x04970,
  2057: 0x06aa0,
};

function chinaDayNumber(julianDay: number): number {
  return Math.floor(julianDay + 0.5 + 8 / 24);
}

const synodicMonth = 29.530588853;

/** The new moon that begins the month holding the given day. */
function monthStart(dayNumber: number): number {
  for (let guess = dayNumber + 20; ; guess -= synodicMonth / 2) {
    const year = 2000 + (guess - base.J2000) / 365.25;
    const newMoon = moonphase.newMoon(year);
    const start = chinaDayNumber(newMoon - deltaTSeconds(decimalYearOf(newMoon)) / 86400);
    if (start <= dayNumber) return start;
  }
}

function solsticeDay(year: number): number {
  const december = julianDayOf(Date.UTC(year, 11, 20));
  return chinaDayNumber(solarTermCrossingJd(270, december));
}

interface Month {
  readonly start: number;
  readonly number: number;
  readonly isLeap: boolean;
}

/** The months from the one with the winter solstice before the year up to the next such month. */
function monthsOfSolarYear(year: number): Month[] {
  const first = monthStart(solsticeDay(year - 1));
  const last = monthStart(solsticeDay(year));
  const starts = [first];
  while (starts.at(-1)! < last) starts.push(monthStart(starts.at(-1)! + 32));
  const hasLeapMonth = starts.length === 14;
  const principalDays = Array.from({ length: 13 }, (_, i) =>
    chinaDayNumber(solarTermCrossingJd((270 + 30 * i) % 360, solsticeDay(year - 1) + i * 30.44)),
  );
  const isEmpty = (i: number) =>
    !principalDays.some((day) => day >= starts[i]! && day < starts[i + 1]!);
  const leap = hasLeapMonth ? starts.findIndex((_, i) => i > 0 && isEmpty(i)) : -1;
  return starts.slice(0, -1).map((start, i) => ({
    start,
    number: floorMod(10 + i - (leap >= 0 && i >= leap ? 1 : 0), 12) + 1,
    isLeap: i === leap,
  }));
}

function entryOf(year: number, months: readonly Month[]): number {
  const first = months.findLastIndex(
    ({ start, number, isLeap }) =>
      number === 1 && !isLeap && start < dayNumberOf({ year, month: 3, day: 1 }),
  );
  const next = months.findIndex(({ number, isLeap }, i) => i > first && number === 1 && !isLeap);
  let entry = 0;
  for (let i = first; i < next; i++) {
    const { number, isLeap, start } = months[i]!;
    const isLong = months[i + 1]!.start - start === 30;
    if (isLeap) entry |= number | (isLong ? 0x10000 : 0);
    else if (isLong) entry |= 1 << (16 - number);
  }
  return entry;
}

const entries = Array.from({ length: 201 }, (_, i) => {
  const year = 1900 + i;
  const months = [...monthsOfSolarYear(year), ...monthsOfSolarYear(year + 1)];
  const computed = entryOf(year, months);
  const entry = published[year] ?? computed;
  if (entry !== computed) console.log(year, hex(computed), 'published as', hex(entry));
  return entry;
});

function hex(entry: number): string {
  return `0x${entry.toString(16).padStart(5, '0')}`;
}

const rows = Array.from({ length: Math.ceil(entries.length / 10) }, (_, decade) =>
  entries
    .slice(decade * 10, decade * 10 + 10)
    .map(hex)
    .join(', '),
);
writeFileSync(
  new URL('../../src/calendar/lunar-years.data.ts', import.meta.url),
  `// Written by tools/calendar/write-lunar-years.ts

/** The months of each lunar year from 1900 on, ten years a line; lunar-date.ts reads the bits. */
export const lunarYears: readonly number[] = [
${rows.map((row) => `  ${row},\n`).join('')}];
`,
);
console.log(
  'sum',
  entries.reduce((sum, entry) => sum + entry, 0),
);
