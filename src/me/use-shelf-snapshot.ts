import { useState } from 'react';
import {
  type ShelfSnapshot,
  ShelfSnapshotCache,
  snapshotMoment,
} from '#reading/model/shelf-snapshot.ts';
import { useIsTabChosen } from '#services/tab-page.tsx';
import { useByClock } from '#services/use-by-clock.ts';
import { useServices } from '#services/use-services.ts';
import { useListenable } from '#ui/use-value.ts';

/** All that the user kept, followed while people look at it; nothing before they first do. */
export function useShelfSnapshot(): ShelfSnapshot | undefined {
  const services = useServices();
  useListenable(services.readings.changes);
  useByClock((nowMs) => snapshotMoment(services, nowMs));
  const isChosen = useIsTabChosen();
  const [cache] = useState(() => new ShelfSnapshotCache());
  const [seen, setSeen] = useState<ShelfSnapshot>();
  if (!isChosen) return seen;
  const current = cache.snapshotFor(services, services.platform.clock.now());
  if (current !== seen) setSeen(current);
  return current;
}
