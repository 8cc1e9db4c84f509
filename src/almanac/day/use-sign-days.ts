import { useMemo } from 'react';
import { groupSignsByDay, type SignDayIndex } from '#days/day-index.ts';
import { useReadings } from '#services/use-readings.ts';
import { useServices } from '#services/use-services.ts';
import type { DayAlmanac } from './day-almanac.ts';

/** Whose days begin at midnight by the clock of the page. */
export function useSignDays(almanac: DayAlmanac): SignDayIndex['signsByDay'] {
  const services = useServices();
  const readings = useReadings();
  const revision = services.readings.repository.store.revision.value;
  // biome-ignore lint/correctness/useExhaustiveDependencies: the revision tells of other records
  return useMemo(
    () => groupSignsByDay(services, almanac.nowMs, { civilMidnight: true }).signsByDay,
    [services, readings, revision, almanac],
  );
}
