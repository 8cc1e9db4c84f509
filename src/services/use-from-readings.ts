import { type DependencyList, useMemo } from 'react';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import { readingsFingerprint } from './readings-fingerprint.ts';
import { useReadings } from './use-readings.ts';
import { useServices } from './use-services.ts';

/**
 * Works something out of the user's readings, and anew when anything about them has changed. The
 * linter sees to it that `needs` names all else that it is made from.
 */
export function useFromReadings<Value>(
  compute: (readings: ScopeReadings) => Value,
  needs: DependencyList,
): Value {
  const { readings } = useServices();
  const current = useReadings();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the caller names what it needs
  return useMemo(() => compute(current), [current, readingsFingerprint(readings), ...needs]);
}
