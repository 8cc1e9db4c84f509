import { useEffect, useState } from 'react';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import { appLayers } from '#ui/pages/layer-stack.ts';
import { useListenable } from '#ui/use-value.ts';
import { useServices } from './use-services.ts';

/**
 * The readings in which everything is kept that is done with an open sign. They stay what they were,
 * whoever signs in or out, but for a guest's: with them it goes on in the account, once that has it.
 * Where it went to another account before, all pages close.
 */
export function useCardReadings(signId: string, opened: ScopeReadings): ScopeReadings {
  const { readings } = useServices();
  useListenable(readings.changes);
  const [known] = useState(() => new Map<string, ScopeReadings>());
  const own = readings.goingOn(signId, known.get(signId) ?? opened);
  known.set(signId, own);
  const isOfOthers = readings.isOfOthers(signId, own);
  useEffect(() => {
    if (isOfOthers) appLayers.closeAll();
  }, [isOfOthers]);
  return own;
}
