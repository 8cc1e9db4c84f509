import { useEffect, useState } from 'react';
import { untilDone } from '#platform/in-slices.ts';
import { type HasTime, inSpareTime } from '#platform/spare-time.ts';
import { readAhead } from '#store/readings/read-ahead.ts';
import type { AppServices } from './services.ts';
import { useServices } from './use-services.ts';

type SignServices = Pick<AppServices, 'readings' | 'settings'>;

/** The signs first, then what was put to them. */
const goOn = ({ readings: { repository }, settings: { scope } }: SignServices, hasTime: HasTime) =>
  repository.computeAhead(scope, hasTime) && readAhead(repository, scope, hasTime);

/** Computes every kept sign in spare time, with its notes, photos and actions, and calls then. */
export const afterKeptSigns = (services: SignServices, call?: () => void) =>
  inSpareTime((hasTime) => {
    const isDone = goOn(services, hasTime);
    if (isDone) call?.();
    return isDone;
  });

/** The same for somebody who waits for them. */
export const keptSignsComputed = (services: SignServices): Promise<void> =>
  untilDone((hasTime) => goOn(services, hasTime));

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
