import { useState } from 'react';
import { challengeSchedule } from '#backend/manifest/challenge-schedule.ts';
import { type ShelfSnapshot, ShelfSnapshotCache, snapshotMoment } from '#days/shelf-snapshot.ts';
import { useIsTabChosen } from '#services/tab-page.tsx';
import { useByClock } from '#services/use-by-clock.ts';
import { useServices } from '#services/use-services.ts';
import { useListenable } from '#ui/use-value.ts';

/** All that the user kept, as it is when the page is built; then followed while people look at it. */
export function useShelfSnapshot(): ShelfSnapshot {
  const services = useServices();
  useListenable(services.readings.changes);
  useListenable(challengeSchedule);
  useByClock((nowMs) => snapshotMoment(services, nowMs));
  const isChosen = useIsTabChosen();
  const [cache] = useState(() => new ShelfSnapshotCache());
  const readNow = () => cache.snapshotFor(services, services.platform.clock.now());
  const [seen, setSeen] = useState(readNow);
  if (!isChosen) return seen;
  const current = readNow();
  if (current !== seen) setSeen(current);
  return current;
}
