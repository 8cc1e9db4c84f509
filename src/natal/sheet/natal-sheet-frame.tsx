/*
 * Moves a sheet in and out and lets a finger pull it down. One animated value, the share of its
 * own height by which the panel is away, is shared by the opening, the closing and the drag. A
 * listener turns that value into styles without rendering React again. The layer's phase starts
 * the motions, and their arrival is reported back to the layer.
 */
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { trackDrag } from '#ui/gestures/track-drag.ts';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { cubic, linear } from '#ui/motion/curves.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { useHeadingLabel } from '#ui/pages/heading-label.ts';
import type { FrameProps, Layer, LayerPhase } from '#ui/pages/layer-stack.ts';
import styles from './natal-sheet.module.css';

const sinkMs = 320;
const sinkCurve = cubic(0.3, 0, 0.8, 0.15);
const fadeMs = 150;
const farEnough = 80;
const fastEnough = 900;
/** Upwards it hardly gives way. */
const upwardShare = 0.2;

/** From 1, out of sight, to 0. */
class SheetRise {
  readonly away = new AnimatedValue({ value: 1, tolerance: { distance: 0.001, velocity: 0.01 } });
  readonly #layer: Layer;

  constructor(layer: Layer) {
    this.#layer = layer;
  }

  /**
   * Arrival at 1 tells the layer that the sheet is gone; a motion that did not arrive reports
   * nothing. In other phases the sheet rises if it is coming or not fully up, so a phase change at
   * rest starts no motion.
   */
  follow(phase: LayerPhase): void {
    const { away } = this;
    const still = prefersReducedMotion();
    if (phase === 'leaving') {
      const timing = still
        ? { durationMs: fadeMs, curve: linear }
        : { durationMs: sinkMs, curve: sinkCurve };
      void away.animateTo(1, timing).then((arrived) => arrived && this.#layer.gone());
    } else if (away.value !== 0 || phase === 'coming') this.rise();
  }

  /**
   * Used for the opening and also for a drag that was let go too early, so settle can be called
   * more than once for a layer.
   */
  rise(): void {
    const motion = prefersReducedMotion()
      ? this.away.animateTo(0, { durationMs: fadeMs, curve: linear })
      : this.away.springTo(0);
    void motion.then((arrived) => arrived && this.#layer.settle());
  }
}

/**
 * A sheet that a finger pulls down by its upper part. What lies below turns under the finger, and
 * is no handle.
 */
export function NatalSheetFrame({ layer, children }: FrameProps) {
  const [rise] = useState(() => new SheetRise(layer));
  const panel = useRef<HTMLDivElement>(null);
  const scrim = useRef<HTMLDivElement>(null);
  const titleId = useHeadingLabel(panel);
  const { phase } = layer;

  // A layout effect sets the styles before the browser first paints; otherwise the open panel
  // could flash up before its rise.
  useLayoutEffect(() => {
    const paint = () => {
      const { value } = rise.away;
      const still = prefersReducedMotion();
      // A pull upwards makes the value negative: at -0.05 this would be 1.05, so it is held within
      // 0 and 1.
      const shown = Math.min(1, Math.max(0, 1 - value));
      scrim.current!.style.opacity = `${shown}`;
      panel.current!.style.opacity = still ? `${shown}` : '';
      panel.current!.style.translate = still ? '' : `0 ${100 * value}%`;
    };
    paint();
    return rise.away.listen(paint);
  }, [rise]);

  useEffect(() => rise.follow(phase), [rise, phase]);

  useEffect(() => {
    const element = panel.current!;
    return trackDrag(element, {
      // The phase is read from the layer at the time of the touch, so a sheet that is already
      // leaving can't be caught again.
      accept: ({ x, y }, { target }) =>
        Math.abs(y) > Math.abs(x) &&
        target.closest('[data-sheet-handle]') !== null &&
        layer.phase !== 'leaving',
      onMove({ y }) {
        // On a panel 500 pixels high, 50 pixels down give 0.1, while 50 up count as 10 and give
        // -0.02.
        const way = y > 0 ? y : upwardShare * y;
        rise.away.jumpTo(way / element.offsetHeight);
      },
      onEnd({ velocity, dragged }) {
        if (!dragged || layer.phase === 'leaving') return;
        // Either distance or speed is enough: a pull of 75 pixels springs back, unless the finger
        // was faster than the limit when it let go.
        const isSentAway =
          rise.away.value * element.offsetHeight > farEnough || velocity.y > fastEnough;
        if (isSentAway) layer.dismiss();
        else rise.rise();
      },
    });
  }, [rise, layer]);

  return (
    <div className={styles.frame}>
      {/* biome-ignore lint/a11y: a keyboard has Escape, and a screen reader has Cancel */}
      <div
        ref={scrim}
        className={styles.scrim}
        data-testid="natal-sheet-scrim"
        onClick={() => layer.dismiss()}
      />
      <div
        ref={panel}
        className={styles.panel}
        role="dialog"
        aria-modal="true"
        aria-labelledby={titleId}
        tabIndex={-1}
        data-testid="natal-sheet"
      >
        {children}
      </div>
    </div>
  );
}
