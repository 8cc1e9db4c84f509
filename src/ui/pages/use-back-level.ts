import { useEffect, useRef } from 'react';
import { appBackLevels } from './layer-stack.ts';

/** While something on a page is open, Back and Escape close it before they leave the page. */
export function useBackLevel(isOpen: boolean, close: () => void): void {
  const latest = useRef(close);
  latest.current = close;
  useEffect(() => {
    if (!isOpen) return;
    const levels = appBackLevels();
    const level = {
      leave() {
        latest.current();
        return true;
      },
    };
    levels.open(level);
    return () => levels.remove(level);
  }, [isOpen]);
}
