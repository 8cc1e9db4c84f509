import { keepChange } from '#services/keep-change.ts';
import { useOneAtATime } from '#ui/use-one-at-a-time.ts';

/** Keeps one change at a time; what is tapped meanwhile is dropped. */
export function useOneChange(): (change: () => Promise<unknown>) => void {
  const doOne = useOneAtATime();
  return (change) => void doOne(() => keepChange(change()));
}
