import { groupSignsByDay, type SignDayIndex } from '#days/day-index.ts';
import { useFromReadings } from '#services/use-from-readings.ts';
import { useServices } from '#services/use-services.ts';
import type { DayAlmanac } from './day-almanac.ts';

/** Whose days begin at midnight by the clock of the page. */
export function useSignDays(almanac: DayAlmanac): SignDayIndex['signsByDay'] {
  const services = useServices();
  return useFromReadings(
    () => groupSignsByDay(services, almanac.nowMs, { civilMidnight: true }).signsByDay,
    [services, almanac],
  );
}
