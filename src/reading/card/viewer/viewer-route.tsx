import { createContext, useContext, useEffect, useMemo, useState } from 'react';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { linear } from '#ui/motion/curves.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import type { FrameProps, Layer, LayerPhase } from '#ui/pages/layer-stack.ts';
import styles from './full-sign-view.module.css';

interface ViewerRoute {
  readonly layer: Layer;
  readonly phase: LayerPhase;
  /** From 0, nothing of the viewer is there, to 1. */
  readonly opening: AnimatedValue;
}

const RouteContext = createContext<ViewerRoute | undefined>(undefined);

/** How the viewer comes and goes; none where it is part of another page. */
export const useViewerRoute = (): ViewerRoute | undefined => useContext(RouteContext);

const openMs = 400;
const closeMs = 320;
const stillMs = 150;

/** Only times the way: the viewer moves by itself, over the page that it came from. */
export function SignViewerFrame({ layer, children }: FrameProps) {
  const [opening] = useState(() => new AnimatedValue());
  const { phase } = layer;
  useEffect(() => {
    const still = prefersReducedMotion();
    const run = (target: 0 | 1, durationMs: number) =>
      opening.animateTo(target, {
        durationMs: (still ? stillMs : durationMs) * Math.abs(target - opening.value),
        curve: linear,
      });
    if (phase === 'leaving') void run(0, closeMs).then((arrived) => arrived && layer.gone());
    else if (opening.value < 1) void run(1, openMs).then((arrived) => arrived && layer.settle());
  }, [layer, phase, opening]);
  const route = useMemo(() => ({ layer, phase, opening }), [layer, phase, opening]);
  return (
    <RouteContext value={route}>
      <main className={styles.frame}>{children}</main>
    </RouteContext>
  );
}
