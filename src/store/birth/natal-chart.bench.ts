import { lichunJulianDay } from '#calendar/pillars.ts';
import { currentSolarRule } from '#calendar/solar-longitude.ts';
import { ensureTimeZoneDatabase } from '#calendar/time-zones.ts';
import type { Benchmark } from '../../../tools/run/bench-types.ts';
import { computeNatalChart } from './natal-chart.ts';
import { natalEntry } from './natal-entry.ts';

await ensureTimeZoneDatabase();

const birth = natalEntry({
  year: 1990,
  month: 5,
  day: 12,
  hour: 7,
  timezone: 'Asia/Shanghai',
  birthplace: { cityId: 1, lonE2: 11640 },
});

/** The beginnings of years are kept once found, and births have too few years to measure with. */
let coldYear = 1901;

export default [
  {
    name: 'Birth chart of a new year',
    aim: '0.5 ms',
    run() {
      lichunJulianDay(coldYear++, currentSolarRule);
      computeNatalChart(birth);
    },
  },
] satisfies Benchmark[];
