import { useEffect, useReducer, useRef } from 'react';
import { onReturn } from '#platform/on-return.ts';

/** As long as something is missing, it is asked for once more whenever a network or people are back. */
export function useRetry(isMissing: boolean, retry: () => void): void {
  const latest = useRef(retry);
  latest.current = retry;
  useEffect(() => (isMissing ? onReturn(() => latest.current()) : undefined), [isMissing]);
}

/** Counts them, for an effect that asks anew with each. */
export function useTries(isMissing: boolean): number {
  const [tries, tryAgain] = useReducer((count: number) => count + 1, 1);
  useRetry(isMissing, tryAgain);
  return tries;
}
