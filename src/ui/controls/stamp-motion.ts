import { clamp, lerp } from '#base/numbers.ts';
import { pressDown, soak } from '../motion/curves.ts';

export interface StampLook {
  readonly ink: number;
  readonly scale: number;
}

/** When a stamp that comes down touches the paper, as a share of its time. */
export const tileTouch = 0.4;

/** A tile's stamp: down on the paper, then a slight squash while it is pressed. */
export function tileStampAt(value: number, presses: boolean): StampLook {
  if (!presses) return { ink: soak(value), scale: 1 };
  const ink = pressDown(Math.min(value / tileTouch, 1));
  if (value < tileTouch) return { ink, scale: 1.15 - 0.15 * ink };
  const fromMiddle = Math.abs((value - tileTouch) / (1 - tileTouch) - 0.5);
  return { ink, scale: 1 - 0.04 * clamp(1 - 2 * fromMiddle, 0, 1) };
}

export const ringTouch = 3 / 7;

/** A round seal: down from half again its size, a little too deep, and back. */
export function ringStampAt(value: number): StampLook {
  const sixth = 2 / 7;
  const ink = lerp(0.35, 1, Math.min(value / ringTouch, 1));
  if (value < ringTouch) return { ink, scale: lerp(1.5, 1, pressDown(value / ringTouch)) };
  if (value < ringTouch + sixth)
    return { ink, scale: lerp(1, 0.92, soak((value - ringTouch) / sixth)) };
  return { ink, scale: lerp(0.92, 1, soak((value - ringTouch - sixth) / sixth)) };
}

/** The same moment in time, when nothing may grow. */
export const ringFadeAt = (value: number): StampLook => ({
  ink: Math.min(value / ringTouch, 1),
  scale: 1,
});
