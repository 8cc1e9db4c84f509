/*
 * Times the making of one year after another, from 1901 to 2099 and round again, without the
 * cache.
 */
import type { Benchmark } from '../../../tools/run/bench-types.ts';
import { makeYearCalendar } from './year-calendar.ts';

let year = 1901;

export default [
  {
    name: 'Days of a new year on the birth dial',
    aim: '0.5 ms',
    run() {
      makeYearCalendar(year);
      year = year < 2099 ? year + 1 : 1901;
    },
  },
] satisfies Benchmark[];
