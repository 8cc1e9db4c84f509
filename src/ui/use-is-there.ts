import { type RefObject, useEffect, useRef } from 'react';

/** For work that comes to its end when the view may have gone. */
export function useIsThere(): RefObject<boolean> {
  const isThere = useRef(true);
  useEffect(() => {
    isThere.current = true;
    return () => {
      isThere.current = false;
    };
  }, []);
  return isThere;
}
