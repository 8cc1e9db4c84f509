/*
 * Wraps a line in a box with a band of light that is invisible to screen readers. The band
 * subscribes to a shared notifier and plays one fade through the Web Animations API when the
 * notified value is its own line, so a pulse renders nothing anew.
 */
import { type ReactNode, useEffect, useRef } from 'react';
import type { ValueNotifier } from '#base/notifier.ts';
import { easeOut, leave } from '#ui/motion/curves.ts';
import styles from './line-pulse-highlight.module.css';

const [inMs, stayMs, outMs] = [240, 1200, 400];
/**
 * 240 + 1200 + 400 = 1840 ms. The keyframes need fractions of this: full light from 240/1840,
 * about 0.13, to 1440/1840, about 0.78.
 */
const pulseMs = inMs + stayMs + outMs;

interface LinePulseHighlightProps {
  readonly line: number;
  readonly pulse: ValueNotifier<number | undefined>;
  /** How far the light reaches beyond the line at its sides. */
  readonly bleed: number;
  readonly children: ReactNode;
}

/** Lights a line up for a moment, each time that the pulse names it. */
export function LinePulseHighlight({ line, pulse, bleed, children }: LinePulseHighlightProps) {
  const band = useRef<HTMLDivElement>(null);
  useEffect(
    () =>
      pulse.listen(() => {
        if (pulse.value !== line) return;
        // A second pulse during the first starts over from dark instead of running on top of it.
        for (const running of band.current!.getAnimations()) running.cancel();
        band.current!.animate(
          [
            { opacity: 0, easing: easeOut.css },
            { opacity: 1, offset: inMs / pulseMs },
            { opacity: 1, offset: (inMs + stayMs) / pulseMs, easing: leave.css },
            { opacity: 0 },
          ],
          { duration: pulseMs },
        );
      }),
    [line, pulse],
  );
  return (
    <div className={styles.line}>
      <div ref={band} className={styles.band} style={{ insetInline: -bleed }} aria-hidden="true" />
      {children}
    </div>
  );
}
