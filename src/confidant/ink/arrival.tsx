import { type CSSProperties, createContext, type ReactNode, useState } from 'react';
import { useServices } from '#services/use-services.ts';
import { staggerDelay } from '#ui/motion/fade-slide-in.tsx';
import { useReducedMotion } from '#ui/motion/reduced-motion.ts';
import styles from './arrival.module.css';

/** By then the last piece has come, however many there are. */
const longestMs = 3000;

/** Whether the things inside write themselves in. */
export const IsWritten = createContext(false);

interface ArrivalProps {
  /** When it came before the reader's eyes; left out for what was there already. */
  readonly atMs: number | undefined;
  /** Comes in at once instead of being written. */
  readonly isPlain?: boolean;
  readonly children: ReactNode;
}

/**
 * Something that arrives piece by piece. The time of its coming decides how far it is, so that it goes
 * on where it was when it is drawn anew in another place.
 */
export function Arrival({ atMs, isPlain, children }: ArrivalProps) {
  const { clock } = useServices().platform;
  const isStill = useReducedMotion();
  const [late] = useState(() => (atMs === undefined ? 0 : Math.max(0, clock.now() - atMs)));
  const isComing = atMs !== undefined && late < longestMs;
  const kind = isPlain || isStill ? 'plain' : 'written';
  return (
    <IsWritten value={isComing && kind === 'written'}>
      <div
        className={styles.arrival}
        data-arrival={isComing ? kind : undefined}
        style={{ '--late': `${late}ms` } as CSSProperties}
      >
        {children}
      </div>
    </IsWritten>
  );
}

interface RiseRevealProps {
  /** Its place among what arrives together. */
  readonly index: number;
  readonly children: ReactNode;
}

/** Fades in and rises into its place when its turn has come. */
export const RiseReveal = ({ index, children }: RiseRevealProps) => (
  <div className={styles.rise} style={{ '--turn': `${staggerDelay(index)}ms` } as CSSProperties}>
    {children}
  </div>
);
