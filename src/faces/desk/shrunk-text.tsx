import { type ReactNode, useLayoutEffect, useRef } from 'react';
import { classNames } from '#ui/controls/class-names.ts';
import { ownLettersArrived } from '#ui/text/app-fonts.ts';
import styles from './shrunk-text.module.css';

interface ShrunkTextProps {
  readonly className?: string | undefined;
  /** For boxes that don't turn round with the page they are on. */
  readonly dir?: 'ltr' | 'rtl';
  readonly children: ReactNode;
}

/** Lines in the room that is left beside a dial: larger letters or longer words are scaled down to it. */
export function ShrunkText({ className, dir, children }: ShrunkTextProps) {
  const room = useRef<HTMLDivElement>(null);
  const lines = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const shrink = () => {
      const [outer, inner] = [room.current!, lines.current!];
      const share = Math.min(
        1,
        outer.clientWidth / inner.offsetWidth,
        outer.clientHeight / inner.offsetHeight,
      );
      inner.style.scale = `${share}`;
    };
    shrink();
    const observer = new ResizeObserver(shrink);
    observer.observe(room.current!);
    observer.observe(lines.current!);
    const stop = ownLettersArrived(lines.current!, shrink);
    return () => {
      observer.disconnect();
      stop();
    };
  }, []);
  return (
    <div ref={room} dir={dir} className={classNames(styles.room, className)}>
      <div ref={lines} className={styles.lines}>
        {children}
      </div>
    </div>
  );
}
