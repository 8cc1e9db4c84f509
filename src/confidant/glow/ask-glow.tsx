/*
 * Ties the glow to React: one AskGlowModel holds the mood and its motion, and a GlowShow gets it
 * along with the two canvases. Changes of state go into the model, while size, palette and dock go
 * to the show. The model's steps run only while the surroundings are active and motion is wanted;
 * with reduced motion it notifies on each change of mood instead.
 */
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { ValueNotifier } from '#base/notifier.ts';
import { useServices } from '#services/use-services.ts';
import { useSize } from '#ui/layout/use-size.ts';
import { useMotionSettings } from '#ui/motion/activity.tsx';
import { useReducedMotion } from '#ui/motion/reduced-motion.ts';
import { useSkin } from '#ui/skin/use-skin.ts';
import styles from './ask-glow.module.css';
import { AskGlowModel, type AskGlowState } from './ask-glow-model.ts';
import { glowPaletteFor } from './glow-palette.ts';
import { type GlowDock, GlowShow, runGlow } from './glow-show.ts';

interface AskGlowProps {
  readonly state: ValueNotifier<AskGlowState>;
  /** Without one the light lies where it usually stands. */
  readonly dock?: GlowDock | undefined;
}

/** The light at the foot of the paper, behind writing and dock. It shows how the conversation stands. */
export function AskGlow({ state, dock }: AskGlowProps) {
  const { clock } = useServices().platform;
  const palette = glowPaletteFor(useSkin());
  const isReduced = useReducedMotion();
  const { active } = useMotionSettings();
  const [ground, size] = useSize<HTMLDivElement>();
  const light = useRef<HTMLCanvasElement>(null);
  const dial = useRef<HTMLCanvasElement>(null);
  // Made once and kept, so a new palette or size doesn't set the light back to its start.
  const [model] = useState(() => new AskGlowModel());
  // Kept as state because the canvases exist only after the first render; setting it lets the
  // effect that shows the picture run again.
  const [show, setShow] = useState<GlowShow>();

  useLayoutEffect(() => {
    const made = new GlowShow({ light: light.current!, dial: dial.current! }, model);
    setShow(made);
    return () => made.close();
  }, [model]);
  useLayoutEffect(() => {
    const follow = () => model.setState(state.value, clock.now());
    // Takes over the mood that already holds, as the listener is there for later changes.
    follow();
    return state.listen(follow);
  }, [model, state, clock]);
  useLayoutEffect(() => {
    model.isReduced = isReduced;
  }, [model, isReduced]);
  useLayoutEffect(
    () => (size && show ? show.show({ ...size, palette, dock }) : undefined),
    [show, size, palette, dock],
  );
  useEffect(() => {
    // The expansion is read through a function, so an opening dock needs no new run. Without a
    // dock it counts as closed.
    if (active && !isReduced) return runGlow(model, clock, () => dock?.expansion.value ?? 0);
  }, [active, isReduced, model, clock, dock]);

  return (
    <div ref={ground} className={styles.ground} aria-hidden="true" data-testid="ask-glow">
      <canvas ref={light} className={styles.light} />
      <canvas ref={dial} className={styles.dial} />
    </div>
  );
}
