/*
 * Leads a new seal from its sheet to the avatar's place. While edit waits for the sheet and the
 * seal flies, the former avatar is held and then fades out beneath it; land lets go of it, so that
 * the new one appears with a sound and a small pop.
 */
import { type ReactNode, type RefObject, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import { arrive, cubic } from '#ui/motion/curves.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { playSealPress } from '#ui/sound/play-cues.ts';
import { sharedSound } from '#ui/sound/sound-service.ts';
import { openSealNameSheet } from '../seal/name-seal-sheet.tsx';
import type { MeAvatarInfo } from './avatar-info.ts';
import { FlyingSeal, type SealFlight, sealFlightMs } from './flying-seal.tsx';

interface NameSeal {
  /** Until a new seal arrives, the former one. */
  readonly avatar: MeAvatarInfo;
  readonly avatarRef: RefObject<HTMLButtonElement | null>;
  readonly edit: () => Promise<void>;
  /** To be shown with the page. */
  readonly flight: ReactNode;
}

/**
 * The 1.25 carries the pop slightly past full size before it settles.
 */
const pressed = cubic(0.3, 1.25, 0.55, 1);

/** Lets people carve their seal, which then flies from its sheet to its place. */
export function useNameSeal(current: MeAvatarInfo): NameSeal {
  const avatarRef = useRef<HTMLButtonElement>(null);
  const fading = useRef<Animation>(undefined);
  const [held, setHeld] = useState<MeAvatarInfo>();
  const [flight, setFlight] = useState<SealFlight>();

  // Also run before each edit, to end a flight still under way. The cancelling matters: the fade
  // fills forwards and would otherwise leave the avatar invisible.
  const arriveAtOnce = () => {
    fading.current?.cancel();
    setFlight(undefined);
    setHeld(undefined);
  };
  const edit = async () => {
    arriveAtOnce();
    // Held before the sheet opens, so that a seal saved there doesn't show ahead of its landing.
    setHeld(current);
    const carved = await openSealNameSheet();
    const place = avatarRef.current;
    // Nothing flies without a carved seal, a place to land or leave to move, but a carved seal is
    // still heard.
    if (!carved || !place || prefersReducedMotion()) {
      arriveAtOnce();
      if (carved) playSealPress(sharedSound);
      return;
    }
    const { seal, previewRect } = carved;
    setFlight({ seal, from: previewRect, to: place.getBoundingClientRect() });
    fading.current = place.animate([{ opacity: 1 }, { opacity: 0 }], {
      duration: sealFlightMs,
      easing: arrive.css,
      fill: 'forwards',
    });
  };
  const land = () => {
    arriveAtOnce();
    playSealPress(sharedSound);
    const pop = [{ scale: 0.94 }, { scale: 1 }];
    avatarRef.current?.animate(pop, { duration: 160, easing: pressed.css });
  };
  return {
    avatar: held ?? current,
    avatarRef,
    edit,
    flight: flight && createPortal(<FlyingSeal {...flight} onLanded={land} />, document.body),
  };
}
