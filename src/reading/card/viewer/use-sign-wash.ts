/*
 * Washes a sign off the shelf from its open card, either through a hold that drives a wash
 * controller or at once through washNow. Both ways end in one removal, which marks the sign busy,
 * dismisses the view and shows a toast once store and layer have both answered. The ref tells
 * handlers at once whether a controller is alive, while the state copy renders it.
 */
import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { useServices } from '#services/use-services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import { prefersReducedMotion } from '#ui/motion/reduced-motion.ts';
import { showToast } from '#ui/sheets/toast.ts';
import { HookedCardController } from '../../wash/hooked-card-controller.ts';
import { showSignRemovedToast } from '../../wash/sign-removed-toast.ts';
import { cardSize } from './full-sign-layout.ts';
import type { StageMotion } from './stage-motion.ts';
import { useViewerRoute } from './viewer-route.tsx';

export interface SignWash {
  readonly controller: HookedCardController | undefined;
  readonly isActive: () => boolean;
  readonly begin: (at: { readonly x: number; readonly y: number }) => void;
  readonly cancel: () => void;
  /** Without holding the card: for who can't. */
  readonly washNow: () => void;
}

interface WashInput {
  readonly sign: SignResult;
  readonly readings: ScopeReadings;
  readonly motion: StageMotion;
  readonly onChanged: (() => void) | undefined;
}

/** Holding the card washes it away: the view closes, and the sign leaves the shelf. */
export function useSignWash({ sign, readings, motion, onChanged }: WashInput): SignWash {
  const { sound, readings: all } = useServices();
  const layer = useViewerRoute()?.layer;
  const [controller, setController] = useState<HookedCardController>();
  const active = useRef<HookedCardController>(undefined);

  const washAway = useCallback(
    ({ takesFocus = false } = {}) => {
      // The flag is set before anything asynchronous starts, so a second call cannot remove the
      // sign twice.
      if (motion.isWashed || motion.isClosing) return;
      motion.isWashed = true;
      all.markSignBusy(sign.id);
      // A failed removal becomes false, so the busy mark is still cleared and the reader hears
      // that the card stayed.
      const isHidden = all.washSignFromShelf(sign, readings).catch((error) => {
        console.warn(`A sign could not be washed off the shelf: ${error}`);
        return false;
      });
      layer?.dismiss();
      // The toast waits for the view to close; without a layer only the store is awaited.
      void Promise.all([isHidden, layer?.result]).then(([hidden]) => {
        all.clearSignBusy(sign.id);
        if (hidden) {
          onChanged?.();
          showSignRemovedToast(all, { takesFocus });
        } else {
          showToast((text) => text('cardStayed'));
        }
      });
    },
    [motion, all, sign, readings, layer, onChanged],
  );
  const washNow = useCallback(() => washAway({ takesFocus: true }), [washAway]);

  const begin = useCallback(
    (at: { readonly x: number; readonly y: number }) => {
      if (active.current || motion.isWashed || motion.isClosing) return;
      const reducedMotion = prefersReducedMotion();
      const wash = new HookedCardController({ sound, reducedMotion, falls: false });
      wash.onGone = () => washAway();
      wash.onIdle = () => {
        active.current = undefined;
        setController(undefined);
        // Disposal waits for a microtask, so the controller's own onIdle call returns first.
        queueMicrotask(() => wash.dispose());
      };
      active.current = wash;
      setController(wash);
      // The soak starts last, when the callbacks and the ref are already in place.
      wash.beginSoak(cardSize, at);
    },
    [motion, sound, washAway],
  );

  useEffect(() => () => active.current?.dispose(), []);

  return useMemo(
    () => ({
      controller,
      // Stays true after the controller has gone if the sign was washed.
      isActive: () => active.current !== undefined || motion.isWashed,
      begin,
      cancel: () => void active.current?.cancelSoak(),
      washNow,
    }),
    [controller, motion, begin, washNow],
  );
}
