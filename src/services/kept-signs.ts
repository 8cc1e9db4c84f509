import { useEffect, useState } from 'react';
import { untilDone } from '#platform/in-slices.ts';
import { inSpareTime } from '#platform/spare-time.ts';
import type { AppServices } from './services.ts';
import { useServices } from './use-services.ts';

type SignServices = Pick<AppServices, 'readings' | 'settings'>;

/** Computes every kept sign in spare time, and calls once they are there. */
export const afterKeptSigns = ({ readings, settings }: SignServices, call?: () => void) =>
  inSpareTime((hasTime) => {
    const isDone = readings.repository.computeAhead(settings.scope, hasTime);
    if (isDone) call?.();
    return isDone;
  });

/** The same for somebody who waits for them. */
export const keptSignsComputed = ({ readings, settings }: SignServices): Promise<void> =>
  untilDone((hasTime) => readings.repository.computeAhead(settings.scope, hasTime));

/** Enough to see that nothing is left to do. */
const lookMs = 2;

function areKeptSignsComputed({ readings, settings }: SignServices): boolean {
  const endMs = performance.now() + lookMs;
  return readings.repository.computeAhead(settings.scope, () => performance.now() < endMs);
}

/**
 * Whether all kept signs can be had at once. Soon after a start somebody with thousands would wait
 * for them, so what is only told beside other things comes when they are there.
 */
export function useKeptSignsComputed(): boolean {
  const services = useServices();
  const [areComputed, setComputed] = useState(() => areKeptSignsComputed(services));
  useEffect(() => {
    if (!areComputed) return afterKeptSigns(services, () => setComputed(true));
  }, [services, areComputed]);
  return areComputed;
}
