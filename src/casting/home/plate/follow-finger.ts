import { clamp } from '#base/numbers.ts';
import { type Point, velocityOf } from '#ui/gestures/track-drag.ts';
import { hubRadius, plateUnits } from '../../painters/plate-rings.ts';
import type { CastDialState } from './cast-dial-state.ts';
import { plateShare } from './home-dial-layout.ts';

/** A finger that has gone further than this turns the plate and holds nothing. */
const slipPixels = 10;
const stillPixels = 3;
/** So near to the middle a small move would be a wild turn. */
const deadRadius = 20;

interface Sample extends Point {
  readonly atMs: number;
}

/** The turn from one place to another around the middle, the shorter way. */
export function turnBetween(from: Point, to: Point): number {
  const radians = Math.atan2(to.y, to.x) - Math.atan2(from.y, from.x);
  return radians > Math.PI
    ? radians - 2 * Math.PI
    : radians < -Math.PI
      ? radians + 2 * Math.PI
      : radians;
}

/** How fast a finger that lets go here turns the plate, in radians a second. */
export function flingAngularVelocity(at: Point, velocity: Point): number {
  const square = at.x ** 2 + at.y ** 2;
  if (square < deadRadius ** 2) return 0;
  const speed = (at.x * velocity.y - at.y * velocity.x) / square;
  return Math.abs(speed) < 0.8 ? 0 : clamp(speed, -12, 12);
}

/**
 * Lets one finger turn, hold and fling the plate. Places are counted from the plate's middle, in
 * pixels of its resting size. The call that comes back lets go.
 */
export function followFinger(element: HTMLElement, dial: CastDialState): () => void {
  let pointerId: number | undefined;
  let down: Point = { x: 0, y: 0 };
  let last: Sample | undefined;
  let samples: Sample[] = [];
  let onHub = false;
  let slipped = false;
  let turnsAlone = false;

  const placeOf = ({ clientX, clientY, timeStamp }: PointerEvent): Sample => {
    const { left, top, width, height } = element.getBoundingClientRect();
    const scale = width / element.offsetWidth || 1;
    return {
      x: (clientX - left - width / 2) / scale,
      y: (clientY - top - height / 2) / scale,
      atMs: timeStamp,
    };
  };

  const start = (event: PointerEvent) => {
    if (pointerId !== undefined || event.button !== 0) return;
    pointerId = event.pointerId;
    element.setPointerCapture(pointerId);
    down = placeOf(event);
    last = undefined;
    samples = [];
    slipped = false;
    turnsAlone = false;
    const hub = ((element.offsetWidth / 2) * plateShare * hubRadius) / plateUnits;
    onHub = Math.hypot(down.x, down.y) <= hub;
    dial.pressDown({ atMs: event.timeStamp, onHub });
  };

  const move = (event: PointerEvent) => {
    if (event.pointerId !== pointerId) return;
    const at = placeOf(event);
    const away = Math.hypot(at.x - down.x, at.y - down.y);
    if (!slipped && away > slipPixels) {
      slipped = true;
      dial.slipAway();
    }
    const before = last;
    if (!before && away <= (onHub ? slipPixels : stillPixels)) return;
    last = at;
    samples = [...samples.slice(-20), at];
    if (!before) return;
    const radians = turnBetween(before, at);
    const seconds = (at.atMs - before.atMs) / 1000;
    const speed = seconds > 0.001 && seconds < 0.5 ? Math.abs(radians / seconds) : 0;
    dial.dragBy(radians, { speed, slipped });
  };

  const end = (event: PointerEvent) => {
    if (event.pointerId !== pointerId) return;
    pointerId = undefined;
    dial.letGo({ slipped });
    if (last) dial.fling(flingAngularVelocity(last, velocityOf(samples, event.timeStamp)));
  };

  const cancel = (event: PointerEvent) => {
    if (event.pointerId !== pointerId) return;
    pointerId = undefined;
    dial.cancelPress();
  };

  /** Two fingers that come down together may zoom; one that comes while the plate turns may not. */
  const keepFromZooming = (event: TouchEvent) => {
    turnsAlone ||= event.touches.length === 1;
    if (turnsAlone && event.cancelable) event.preventDefault();
  };

  const listeners = {
    pointerdown: start,
    pointermove: move,
    pointerup: end,
    pointercancel: cancel,
  } as const;
  for (const [type, listener] of Object.entries(listeners))
    element.addEventListener(type as keyof typeof listeners, listener);
  element.addEventListener('touchmove', keepFromZooming, { passive: false });
  return () => {
    for (const [type, listener] of Object.entries(listeners))
      element.removeEventListener(type as keyof typeof listeners, listener);
    element.removeEventListener('touchmove', keepFromZooming);
  };
}
