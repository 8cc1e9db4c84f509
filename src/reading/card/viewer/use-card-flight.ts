/*
 * Joins the layer's phases to the StageMotion and to a CardFlight that carries a picture of the
 * card. Coming and leaving each begin a new flight and then start the motion; when opening reaches
 * 1, the flight ends and the card itself shows again. The flight is kept on the motion, which
 * draws it.
 */
import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react';
import { useServices } from '#services/use-services.ts';
import type { LayerPhase } from '#ui/pages/layer-stack.ts';
import { isLightSkin } from '#ui/skin/skin-tones.ts';
import { useSkin } from '#ui/skin/use-skin.ts';
import { playSinkCue } from '#ui/sound/play-cues.ts';
import { pictureOfCard } from '../sign-card/card-picture.ts';
import { canvasDensity } from '../sign-card/face-canvas.tsx';
import type { SignCardHandle } from '../sign-card/sign-page-card.tsx';
import { CardFlight } from './card-flight.ts';
import type { StageMotion } from './stage-motion.ts';

interface CardFlightParts {
  readonly motion: StageMotion;
  readonly phase: LayerPhase;
  readonly viewer: RefObject<HTMLElement | null>;
  readonly signId: string;
  /** Otherwise the card fades in and out. */
  readonly flies: boolean;
  readonly scale: number;
  readonly handleOf: (signId: string) => SignCardHandle | undefined;
  /** A finger has stopped the card on its way out. */
  readonly onCaught: () => void;
}

/** The card rises from its slip, and goes back to wherever that is by then. */
export function useCardFlight(parts: CardFlightParts): void {
  const { motion, phase } = parts;
  const { sound } = useServices();
  const dark = !isLightSkin(useSkin());
  const latest = useRef({ ...parts, dark });
  // Renewed in each render, so the effect below reads the present sign and scale without running
  // again when they change.
  latest.current = { ...parts, dark };

  const lastPhase = useRef<LayerPhase>(undefined);
  useLayoutEffect(() => {
    const before = lastPhase.current;
    // The effect also runs when motion or sound changes, which must not begin a second flight.
    if (phase === before) return;
    lastPhase.current = phase;
    if (phase === 'coming') {
      beginFlight(latest.current);
      motion.enter();
    } else if (phase === 'leaving') {
      playSinkCue(sound);
      beginFlight(latest.current);
      motion.leave();
    } else if (before === 'leaving') {
      motion.enter();
    } else if (before === undefined) {
      // Mounted without a coming phase, so everything stands at its end at once.
      motion.entrance.jumpTo(1);
      motion.settle.jumpTo(1);
    }
  }, [phase, motion, sound]);

  useEffect(() => {
    if (phase === 'leaving') return;
    const land = () => {
      // At the start of leaving, opening may still be 1; isClosing keeps that from counting as a
      // landing.
      if (motion.opening.value < 1 || motion.isClosing) return;
      endFlight(motion);
      if (motion.land()) sound.lightHaptic();
      // Clearing the flight moves no value, so a drawing is asked for to make the card visible.
      motion.moved();
    };
    // opening may have arrived before the listener is added.
    land();
    return motion.opening.listen(land);
  }, [phase, motion, sound]);
}

function endFlight(motion: StageMotion): void {
  motion.flight?.end();
  motion.flight = undefined;
}

function beginFlight(parts: CardFlightParts & { readonly dark: boolean }): void {
  const { motion, viewer, signId, flies, scale, handleOf, onCaught, dark } = parts;
  endFlight(motion);
  const handle = handleOf(signId);
  // Without a flight, the motion fades the card instead.
  if (!flies || motion.isWashed || !viewer.current || !handle) return;
  const face = pictureOfCard(handle, canvasDensity(scale));
  motion.flight = CardFlight.begin({ viewer: viewer.current, signId, face, dark });
  motion.flight?.element.addEventListener('pointerdown', onCaught);
  motion.moved();
}
