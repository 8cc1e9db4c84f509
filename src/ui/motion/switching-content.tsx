import { type CSSProperties, type ReactNode, useLayoutEffect, useRef } from 'react';
import { classNames } from '../controls/class-names.ts';
import { easeOut, leave } from './curves.ts';
import { prefersReducedMotion } from './reduced-motion.ts';
import styles from './switching.module.css';
import { useSwitched } from './use-switched.ts';

/** Where the old content lies over the new one: two values of CSS's `place-items`. */
export type SwitchAlignment = `${'start' | 'center' | 'end'} ${'start' | 'center' | 'end'}`;

export interface SwitchLook {
  readonly alignment?: SwitchAlignment;
  /** How far below its place the new content begins. */
  readonly slide?: number;
  /** How far below its place the old content ends. */
  readonly sink?: number;
  readonly startScale?: number;
  readonly inMs?: number;
  readonly outMs?: number;
  /** The new content comes once the old one has gone: no letters lie on others. */
  readonly inTurn?: boolean;
}

interface SwitchingContentProps extends SwitchLook {
  /** A change of it swaps the content; otherwise the content only changes in place. */
  readonly identity: unknown;
  readonly className?: string;
  readonly style?: CSSProperties;
  readonly children: ReactNode;
}

/** Swaps its content with a short fade, rise and growth. */
export function SwitchingContent({
  identity,
  alignment = 'start start',
  slide = 6,
  sink = 0,
  startScale = 1,
  inMs = 200,
  outMs = 120,
  inTurn = false,
  className,
  style,
  children,
}: SwitchingContentProps) {
  const { generation, leaving, drop } = useSwitched(identity, children);
  const look = { slide, sink, startScale, inMs, outMs, inTurn };
  return (
    <div className={classNames(styles.box, className)} style={{ placeItems: alignment, ...style }}>
      {[...leaving, { generation, content: children }].map((shown) => {
        const isOld = shown.generation !== generation;
        return (
          <Item
            key={shown.generation}
            look={look}
            isFirst={shown.generation === 0}
            alignment={isOld ? alignment : undefined}
            onGone={isOld ? () => drop(shown.generation) : undefined}
          >
            {shown.content}
          </Item>
        );
      })}
    </div>
  );
}

interface ItemProps {
  readonly look: Required<Omit<SwitchLook, 'alignment'>>;
  readonly isFirst?: boolean;
  /** Only old content has an alignment of its own, and only it goes. */
  readonly alignment?: SwitchAlignment;
  readonly onGone?: () => void;
  readonly children: ReactNode;
}

function Item({ look, isFirst, alignment, onGone, children }: ItemProps) {
  const ref = useRef<HTMLDivElement>(null);
  const isLeaving = onGone !== undefined;
  const width = useRef<number>(undefined);
  // The last moment at which it still stands as it was: its lines must not break anew.
  if (isLeaving) width.current ??= (ref.current?.offsetWidth ?? 0) + 1;
  const latest = useRef({ look, isFirst, onGone });
  latest.current = { look, isFirst, onGone };

  useLayoutEffect(() => {
    const element = ref.current!;
    const { look, isFirst, onGone } = latest.current;
    const still = prefersReducedMotion();
    const duration = (wanted: number) => (still ? 150 : wanted);
    if (!isLeaving) {
      if (isFirst) return;
      const from = still
        ? { opacity: 0 }
        : { opacity: 0, translate: `0 ${look.slide}px`, scale: `${look.startScale}` };
      const to = still ? { opacity: 1 } : { opacity: 1, translate: '0 0', scale: '1' };
      const easing = still ? 'linear' : easeOut.css;
      const delay = look.inTurn ? duration(look.outMs) : 0;
      element.animate([from, to], {
        delay,
        duration: duration(look.inMs),
        easing,
        fill: 'backwards',
      });
      return;
    }
    // Caught half way in, it leaves from where it is.
    const opacity = Number(getComputedStyle(element).opacity);
    for (const animation of element.getAnimations()) animation.cancel();
    const translate = `0 ${still ? 0 : look.sink}px`;
    const exit = element.animate([{ opacity }, { opacity: 0, translate }], {
      duration: duration(look.outMs),
      easing: still ? 'linear' : leave.css,
      fill: 'forwards',
    });
    exit.onfinish = () => onGone?.();
    return () => exit.cancel();
  }, [isLeaving]);

  return (
    <div
      ref={ref}
      className={isLeaving ? styles.leaving : styles.current}
      style={
        alignment && {
          placeItems: alignment,
          placeContent: alignment,
          gridTemplateColumns: `${width.current}px`,
        }
      }
      aria-hidden={isLeaving || undefined}
    >
      {children}
    </div>
  );
}
