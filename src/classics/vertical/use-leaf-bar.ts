import { type RefObject, useCallback, useEffect, useRef, useState } from 'react';

const restMs = 3000;
/** Who goes through the bar by keys, or has something of it open, still needs it. */
const uses = ':focus-visible, [aria-expanded="true"]';

interface LeafBar {
  readonly isShown: boolean;
  readonly hide: () => void;
}

/** The bar over the leaves goes by itself after a while; a tap beside the text brings it back. */
export function useLeafBar(
  bar: RefObject<HTMLElement | null>,
  leaves: RefObject<HTMLElement | null>,
): LeafBar {
  const [isShown, setShown] = useState(true);
  const latest = useRef(isShown);
  latest.current = isShown;
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const hide = useCallback(() => {
    clearTimeout(timer.current);
    if (bar.current?.querySelector(uses)) timer.current = setTimeout(hide, restMs);
    else setShown(false);
  }, [bar]);

  useEffect(() => {
    const ends = new AbortController();
    const { signal } = ends;
    const show = () => {
      clearTimeout(timer.current);
      timer.current = setTimeout(hide, restMs);
      setShown(true);
    };
    const toggle = ({ target }: MouseEvent) => {
      if ((target as Element).closest('button')) return;
      if (latest.current) hide();
      else show();
    };
    show();
    bar.current!.addEventListener('focusin', show, { signal });
    bar.current!.addEventListener('pointerdown', show, { signal });
    leaves.current!.addEventListener('click', toggle, { signal });
    return () => {
      clearTimeout(timer.current);
      ends.abort();
    };
  }, [bar, leaves, hide]);
  return { isShown, hide };
}
