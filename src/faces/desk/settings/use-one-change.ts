import { useRef } from 'react';
import { keepChange } from '#services/keep-change.ts';

/** Keeps one change at a time; what is tapped meanwhile is dropped. */
export function useOneChange(): (change: () => Promise<unknown>) => void {
  const isUnderWay = useRef(false);
  return async (change) => {
    if (isUnderWay.current) return;
    isUnderWay.current = true;
    await keepChange(change());
    isUnderWay.current = false;
  };
}
