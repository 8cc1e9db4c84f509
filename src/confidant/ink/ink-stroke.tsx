import { type CSSProperties, useState } from 'react';
import { useServices } from '#services/use-services.ts';
import { useTabBarMetrics } from '#ui/layout/use-device-layout.tsx';
import { useReducedMotion } from '#ui/motion/reduced-motion.ts';
import styles from './ink-stroke.module.css';

interface InkStrokeProps {
  /** When its first round began: drawn anew in another place, it goes on where it was. */
  readonly sinceMs: number;
}

/** A short stroke of the brush that is drawn and dries, over and over, while one waits. */
export function InkStroke({ sinceMs }: InkStrokeProps) {
  const { clock } = useServices().platform;
  const [elapsed] = useState(() => clock.now() - sinceMs);
  return <Stroke look={styles.pulsing} elapsedMs={elapsed} />;
}

/** The last stroke, which fades over the answer as that comes. */
export const LastInkStroke = () =>
  useReducedMotion() ? null : <Stroke look={styles.last} elapsedMs={0} />;

function Stroke({ look, elapsedMs }: { readonly look?: string; readonly elapsedMs: number }) {
  const { scale, bodyLineHeight } = useTabBarMetrics();
  const isStill = useReducedMotion();
  const size = {
    '--elapsed': `${elapsedMs}ms`,
    inlineSize: 72 * Math.min(scale, 1.3),
    blockSize: 14.5 * scale * bodyLineHeight,
  } as CSSProperties;
  return (
    <span
      className={look}
      style={size}
      data-still={isStill || undefined}
      aria-hidden="true"
      data-testid="ask-ink-stroke"
    >
      <svg viewBox="0 0 72 2.4" aria-hidden="true">
        <path d="M1.2 0 71.2.4a.8.8 0 0 1 0 1.6L1.2 2.4a1.2 1.2 0 0 1 0-2.4Z" />
      </svg>
    </span>
  );
}
