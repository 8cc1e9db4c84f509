import { useEffect } from 'react';
import { useServices } from '#services/use-services.ts';
import { useMotionSettings } from '#ui/motion/activity.tsx';
import { dismissToast, showToast, toasts } from '#ui/sheets/toast.ts';
import type { KeptSigns } from './use-kept-signs.ts';

const seenKind = 'local.seen';
const washHintSeen = 'tessavel_sign_wash_hint_seen';
const hintDelayMs = 400;

/** What a look at the shelf leaves behind: its signs count as seen, and people know how to wash. */
export function useShelfVisit({ readings: { scope }, signs }: KeptSigns): void {
  const { readings, settings } = useServices();
  const { active } = useMotionSettings();
  const hasSigns = signs.length > 0;

  useEffect(() => {
    if (!active) return;
    const { items } = readings;
    const unseen = signs.filter(({ id }) => !items.findLive(scope, seenKind, id));
    if (unseen.length === 0) return;
    items
      .setItemValues(
        scope,
        unseen.map(({ id }) => ({ kind: seenKind, id, payload: {} })),
      )
      .catch((error) => console.warn(`The signs could not be marked as seen: ${error}`));
  }, [active, signs, scope, readings]);

  useEffect(() => {
    const { preferences } = settings;
    if (!active || !hasSigns || preferences.get(washHintSeen) === true) return;
    let leave = () => {};
    const timer = setTimeout(() => {
      // Whoever was just signed out has to read that; the hint comes with the next look.
      if (toasts.value.length > 0) return;
      void preferences.set(washHintSeen, true);
      const hint = showToast((text) => text('cardHoldToWashHint'));
      leave = () => dismissToast(hint);
    }, hintDelayMs);
    return () => {
      clearTimeout(timer);
      leave();
    };
  }, [active, hasSigns, settings]);
}
