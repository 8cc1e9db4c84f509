import { useRef } from 'react';

/** Does one piece of work at a time; what is asked for meanwhile is dropped. */
export function useOneAtATime(): (work: () => Promise<unknown>) => Promise<void> {
  const isUnderWay = useRef(false);
  return async (work) => {
    if (isUnderWay.current) return;
    isUnderWay.current = true;
    try {
      await work();
    } finally {
      isUnderWay.current = false;
    }
  };
}
