import { clamp } from '#base/numbers.ts';
import { AnimatedValue } from '../motion/animated-value.ts';
import { prefersReducedMotion } from '../motion/reduced-motion.ts';
import type { Simulation } from '../motion/spring.ts';
import { type DragStart, trackDrag } from './track-drag.ts';

/** Something that a finger moves up and down as a whole. */
export interface Pulled {
  /** Whether it is pulled by what scrolls on it, which has come to its top. */
  begin(byScroller: boolean): void;
  dragBy(dy: number): void;
  /** The finger's speed in pixels per second, downward if positive. */
  end(velocity: number): void;
}

interface HandScrollParts {
  /** Whether a drag may begin at all. */
  readonly mayDrag: (start: DragStart) => boolean;
  /** What scrolls under the finger at the moment; without it the finger moves the panel. */
  readonly scroller: (start: DragStart) => HTMLElement | undefined;
  readonly pulled: Pulled;
}

const slowdownSeconds = 0.4;
const restingSpeed = 12;
const undecidedPixels = 12;

/** Runs on with the finger's speed and slows down, never past an end. */
function glide(from: number, speed: number, end: number): Simulation {
  const at = (seconds: number) => {
    const decay = Math.exp(-seconds / slowdownSeconds);
    const value = clamp(from + speed * slowdownSeconds * (1 - decay), 0, end);
    return { value, velocity: speed * decay };
  };
  const isDone = (seconds: number) => {
    const { value, velocity } = at(seconds);
    return Math.abs(velocity) < restingSpeed || value <= 0 || value >= end;
  };
  return { at, isDone };
}

/**
 * Scrolls an element by hand, and takes the panel along: a browser that scrolls by itself would not
 * let go of the finger any more. What pulls the content past its top pulls the panel down, and on
 * the way back the panel comes first. The call that comes back ends it.
 */
export function followHand(element: HTMLElement, parts: HandScrollParts): () => void {
  const { mayDrag, pulled } = parts;
  const position = new AnimatedValue();
  let scroller: HTMLElement | undefined;
  let lastY: number | undefined;
  /** How far the panel was pulled down in this drag; once it has begun without a scroller, all. */
  let taken = 0;
  let isPulling = false;
  let wasGliding = false;

  const scrollTo = (top: number) => {
    position.jumpTo(top);
  };
  position.listen(() => {
    if (scroller) scroller.scrollTop = position.value;
  });

  const pull = (dy: number) => {
    if (dy === 0) return;
    if (!isPulling) pulled.begin(scroller !== undefined);
    isPulling = true;
    taken += dy;
    pulled.dragBy(dy);
  };

  const letPanelGo = (velocity: number) => {
    if (isPulling) pulled.end(velocity);
    isPulling = false;
  };

  const move = (dy: number) => {
    if (!scroller) return pull(dy);
    const back = dy < 0 ? Math.max(dy, -taken) : 0;
    pull(back);
    const end = scroller.scrollHeight - scroller.clientHeight;
    const wanted = position.value - (dy - back);
    const top = clamp(wanted, 0, end);
    if (top !== position.value) scrollTo(top);
    if (wanted < 0) pull(-wanted);
  };

  const stop = trackDrag(element, {
    onDown() {
      wasGliding = position.isAnimating;
      position.stop();
    },
    accept: ({ x, y }, start) => Math.abs(y) > Math.abs(x) && mayDrag(start),
    onStart(start) {
      scroller = parts.scroller(start);
      if (scroller) scrollTo(scroller.scrollTop);
      lastY = undefined;
      taken = 0;
      isPulling = false;
    },
    onMove({ y }) {
      // The first pixels only told what the finger is about.
      lastY ??= clamp(y, -undecidedPixels, undecidedPixels);
      move(y - lastY);
      lastY = y;
    },
    onEnd({ velocity, dragged }) {
      if (!dragged) return;
      const hasPulled = isPulling && (!scroller || taken !== 0);
      letPanelGo(hasPulled ? velocity.y : 0);
      if (!scroller || hasPulled || prefersReducedMotion()) return;
      const end = scroller.scrollHeight - scroller.clientHeight;
      void position.follow(glide(position.value, -velocity.y, end));
    },
  });

  // The touch that stops a gliding page is meant for nothing on it.
  const swallow = (event: Event) => {
    if (!wasGliding) return;
    wasGliding = false;
    event.stopPropagation();
    event.preventDefault();
  };
  // Wheel and keys scroll the page from where they find it.
  const letGo = () => position.stop();
  element.addEventListener('click', swallow, true);
  element.addEventListener('wheel', letGo, { passive: true });
  return () => {
    stop();
    // A phone may be turned while the finger is still down.
    letPanelGo(0);
    element.removeEventListener('click', swallow, true);
    element.removeEventListener('wheel', letGo);
    position.dispose();
  };
}
