import { useLayoutEffect, useRef } from 'react';
import { scrollerAround } from './scroller-around.ts';
import styles from './top-fade.module.css';

interface TopFadeProps {
  /** The page reaches up to the window's edge. */
  readonly underStatusBar?: boolean;
}

/** First in a box that scrolls: what has been scrolled up vanishes softly. */
export function TopFade({ underStatusBar = false }: TopFadeProps) {
  const ref = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const edge = ref.current!;
    const scroller = scrollerAround(edge);
    if (!scroller) return;
    const mark = () => edge.toggleAttribute('data-shown', scroller.scrollTop > 0);
    mark();
    scroller.addEventListener('scroll', mark, { passive: true });
    return () => scroller.removeEventListener('scroll', mark);
  }, []);
  return (
    <div ref={ref} className={styles.edge} data-under-status-bar={underStatusBar || undefined}>
      <div className={styles.fade} />
    </div>
  );
}
