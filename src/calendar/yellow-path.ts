import { spiritOf } from './day-officers.ts';
import { dayNumberOf, monthLength } from './gregorian.ts';
import { hasLunarDate } from './lunar-date.ts';
import { dayPairIndex } from './sexagenary.ts';
import { solarTermOccurrence } from './solar-terms.ts';
import type { ZoneClock } from './zone-clock.ts';

/**
 * The days of a Gregorian month that walk the yellow path, as the whole almanac of each would say.
 * The branch of the solar month decides; a day on which one begins has the new one.
 */
export function yellowPathDays(clock: ZoneClock, year: number, month: number): ReadonlySet<number> {
  // Each Gregorian month has one sectional term, 立春 in February.
  const { startMs } = solarTermOccurrence(year, 2 * (month - 2), 0);
  const firstOfSolarMonth = clock.localDate(startMs).day;
  const days = Array.from({ length: monthLength(year, month) }, (_, index) => index + 1);
  return new Set(
    days.filter((day) => {
      const date = { year, month, day };
      const monthBranch = (month - (day < firstOfSolarMonth ? 1 : 0)) % 12;
      const dayBranch = dayPairIndex(dayNumberOf(date)) % 12;
      return hasLunarDate(date) && spiritOf(dayBranch, monthBranch).isHuangdao;
    }),
  );
}
