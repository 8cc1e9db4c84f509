import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import { useListenable } from '#ui/use-value.ts';
import { useServices } from './use-services.ts';

/**
 * The readings of whoever uses the app now; the view is drawn again when anything about them
 * changes. Work that waits goes on with the readings that it began with.
 */
export function useReadings(): ScopeReadings {
  const { readings } = useServices();
  useListenable(readings.changes);
  return readings.current;
}
