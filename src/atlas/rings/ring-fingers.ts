import { turnsRing } from '#ui/gestures/drag-recognizers.ts';
import { type Point, trackDrag } from '#ui/gestures/track-drag.ts';
import type { RingChoice } from './ring-choice.ts';
import type { RingController, RingMotionPhase } from './ring-controller.ts';
import type { RingPlaces } from './ring-places.ts';

/** A finger turns the ring only when it has gone further: until then it may be tapping. */
const tapPixels = 10;
/** Who holds a ring up for longer means it. */
const tapMs = 300;
/** The second of two quick taps is meant for what the first one has found. */
const sameSpotPixels = 24;

interface RingUnderFingers {
  readonly ring: RingController;
  readonly choice: RingChoice;
  readonly places: RingPlaces;
  /** Turns with a drag in any direction. */
  readonly isFree: () => boolean;
  readonly onTurn: () => void;
  /** Points are counted from the centre, in ring units. */
  readonly onTap: (place: Point) => void;
  /** A click without a finger: by a screen reader. */
  readonly onClick: () => void;
}

/** The circle that the ring can be touched on, in the window. */
function circleOf(element: HTMLElement, { reach }: RingPlaces) {
  const { left, top, width, height } = element.getBoundingClientRect();
  const centre = { x: left + width / 2, y: top + height / 2 };
  return { centre, unit: width / 2 / reach };
}

/** Lets one finger turn, fling, stop and tap a ring. The call that comes back lets go. */
export function followFinger(element: HTMLElement, under: RingUnderFingers): () => void {
  const { ring, choice, places } = under;
  let circle = circleOf(element, places);
  let last: Point = circle.centre;
  let down = { place: last, atMs: 0 };
  let phaseBefore: RingMotionPhase = 'idle';
  let state: 'away' | 'down' | 'turning' | 'refused' | 'lifted' = 'away';
  let lastTap: Point | undefined;

  const fromCentre = ({ x, y }: Point): Point => ({
    x: x - circle.centre.x,
    y: y - circle.centre.y,
  });

  /** A ring that was held up on its way goes on, unless the finger has stayed. */
  function letGo(isBrief: boolean): void {
    ring.release();
    if (isBrief) choice.resume();
    else choice.giveUp();
  }

  function tap(): void {
    const isSameSpot =
      lastTap && Math.hypot(last.x - lastTap.x, last.y - lastTap.y) < sameSpotPixels;
    lastTap = last;
    // Who touches a ring in full swing only wants to stop it.
    if (phaseBefore === 'settling' || (phaseBefore === 'animating' && isSameSpot)) return;
    const { x, y } = fromCentre(last);
    under.onTap({ x: x / circle.unit, y: y / circle.unit });
  }

  const stopDrag = trackDrag(element, {
    onDown(start, atMs) {
      state = 'down';
      circle = circleOf(element, places);
      last = start;
      phaseBefore = ring.phase;
      const place = fromCentre(start);
      down = { place, atMs };
      ring.press(place, { onBand: Math.hypot(place.x, place.y) >= places.hub * circle.unit });
    },
    accept: (offset, start) =>
      turnsRing(
        { centre: circle.centre, hubRadius: places.hub * circle.unit, free: under.isFree() },
        start,
        offset,
      ),
    onRefused() {
      state = 'refused';
      letGo(true);
    },
    onMove(offset, place, atMs) {
      last = place;
      const at = fromCentre(place);
      ring.movePress(at);
      if (state === 'turning') {
        ring.dragTo(at, atMs);
      } else if (Math.hypot(offset.x, offset.y) >= tapPixels) {
        state = 'turning';
        under.onTurn();
        choice.takeOver();
        ring.beginDrag(at, atMs, down);
      }
    },
    onEnd({ dragged, atMs }) {
      if (state === 'turning') {
        ring.endDrag(atMs);
        ring.release();
      } else if (state === 'down') {
        letGo(atMs - down.atMs < tapMs);
        // After a drag, however short, the browser leaves out the click.
        if (dragged) tap();
      }
      state = 'lifted';
    },
  });

  const click = (event: MouseEvent) => {
    if (event.detail === 0 || state === 'away') under.onClick();
    else tap();
    state = 'away';
  };
  element.addEventListener('click', click);
  return () => {
    stopDrag();
    element.removeEventListener('click', click);
  };
}
