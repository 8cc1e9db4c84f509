import { useState } from 'react';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import { useListenable } from '#ui/use-value.ts';
import { useServices } from './use-services.ts';

/**
 * The readings in which everything is kept that is done with an open sign. They stay what they were,
 * whoever signs in or out, but for a guest's: with them it goes on in the account, once that has it.
 */
export function useCardReadings(signId: string, opened: ScopeReadings): ScopeReadings {
  const { readings } = useServices();
  useListenable(readings.changes);
  const [known] = useState(() => new Map<string, ScopeReadings>());
  const own = readings.goingOn(signId, known.get(signId) ?? opened);
  known.set(signId, own);
  return own;
}
