/*
 * Turns pointer, click and wheel events on one element into a scale and an offset, and writes both
 * as its CSS transform. Pinches, drags, wheel turns and glides pass through #set, which holds the
 * bounds, while #zoomAround works out the offset that goes with a new scale. Nothing can be zoomed
 * around a point before attach has given an element. The two getters let a pager tell whether a
 * drag belongs to it or to the zoom.
 */
import { clamp } from '#base/numbers.ts';
import { AnimatedValue } from '#ui/motion/animated-value.ts';
import { easeOut } from '#ui/motion/curves.ts';
import { motionDuration } from '#ui/motion/reduced-motion.ts';

interface Look {
  readonly scale: number;
  /** How far the picture's middle is from that of its page. */
  readonly x: number;
  readonly y: number;
}

const whole: Look = { scale: 1, x: 0, y: 0 };
const largest = 5;
const doubleTapScale = 2.5;
const doubleTapMs = 300;
const doubleTapPixels = 30;

/** Two fingers or a double tap enlarge a picture; one finger moves it then. */
export class PhotoZoom {
  #element: HTMLElement | undefined;
  #look = whole;
  readonly #fingers = new Map<number, { x: number; y: number }>();
  readonly #motion = new AnimatedValue({ value: 1 });
  #lastTap = { atMs: 0, x: 0, y: 0 };

  /**
   * The margin over 1 keeps a scale that is barely above rest from counting as zoomed.
   */
  get isZoomed(): boolean {
    return this.#look.scale > 1.01;
  }

  get isPinching(): boolean {
    return this.#fingers.size > 1;
  }

  /**
   * The glide has to stop first, or its next step would write its own look over this one.
   */
  reset(): void {
    this.#motion.stop();
    this.#set(whole);
  }

  attach(element: HTMLElement): () => void {
    this.#element = element;
    this.reset();
    const events = new AbortController();
    const { signal } = events;
    element.addEventListener('pointerdown', this.#down, { signal });
    addEventListener('pointermove', this.#move, { signal });
    addEventListener('pointerup', this.#up, { signal });
    addEventListener('pointercancel', this.#up, { signal });
    element.addEventListener('click', this.#click, { signal });
    // It can't be passive, as #wheel calls preventDefault.
    element.addEventListener('wheel', this.#wheel, { signal, passive: false });
    return () => {
      events.abort();
      // A finger still down on this element must not go on to move the next one attached.
      this.#fingers.clear();
      element.style.transform = '';
    };
  }

  #set({ scale, x, y }: Look): void {
    const element = this.#element;
    const bounded = clamp(scale, 1, largest);
    // Half of what sticks out of the page, so no edge comes inside it. At scale 2.5 a width of 400
    // gives 1.5 * 400 / 2 = 300 pixels each way, and at scale 1 it gives 0, which puts the picture
    // back in the middle.
    const reach = (side: number) => ((bounded - 1) * side) / 2;
    const [farX, farY] = [reach(element?.clientWidth ?? 0), reach(element?.clientHeight ?? 0)];
    this.#look = { scale: bounded, x: clamp(x, -farX, farX), y: clamp(y, -farY, farY) };
    if (!element) return;
    const look = this.#look;
    element.style.transform = `translate(${look.x}px, ${look.y}px) scale(${look.scale})`;
  }

  /** Grows around a point of the window, which keeps its place. */
  #zoomAround(point: { x: number; y: number }, scale: number, from = this.#look): Look {
    // The parent is measured because the element's own box already has the transform in it.
    const box = this.#element!.parentElement!.getBoundingClientRect();
    const [px, py] = [point.x - box.left - box.width / 2, point.y - box.top - box.height / 2];
    // Growth uses the bounded scale, so a pinch beyond the largest doesn't shift the picture. From
    // rest to 2.5 around a point 100 pixels right of the middle, x becomes 100 - 100 * 2.5 = -150.
    const growth = clamp(scale, 1, largest) / from.scale;
    return {
      scale,
      x: px - (px - from.x) * growth,
      y: py - (py - from.y) * growth,
    };
  }

  readonly #down = (event: PointerEvent): void => {
    this.#motion.stop();
    this.#fingers.set(event.pointerId, { x: event.clientX, y: event.clientY });
  };

  readonly #move = (event: PointerEvent): void => {
    const before = this.#fingers.get(event.pointerId);
    // The window also reports pointers that never went down on the element, such as a hovering
    // mouse.
    if (!before) return;
    const now = { x: event.clientX, y: event.clientY };
    const other = [...this.#fingers].find(([id]) => id !== event.pointerId)?.[1];
    this.#fingers.set(event.pointerId, now);
    if (other) {
      const spread = (finger: typeof now) => Math.hypot(finger.x - other.x, finger.y - other.y);
      const middle = { x: (now.x + other.x) / 2, y: (now.y + other.y) / 2 };
      // At least 1 in the divisor, since both fingers may report the same spot.
      const scale = (this.#look.scale * spread(now)) / Math.max(1, spread(before));
      this.#set(this.#zoomAround(middle, scale));
    } else if (this.isZoomed) {
      const { scale, x, y } = this.#look;
      this.#set({ scale, x: x + now.x - before.x, y: y + now.y - before.y });
    }
  };

  readonly #up = (event: PointerEvent): void => {
    this.#fingers.delete(event.pointerId);
  };

  readonly #click = (event: MouseEvent): void => {
    const { clientX: x, clientY: y, timeStamp: atMs } = event;
    const last = this.#lastTap;
    this.#lastTap = { atMs, x, y };
    const isNear = Math.hypot(x - last.x, y - last.y) < doubleTapPixels;
    if (atMs - last.atMs > doubleTapMs || !isNear) return;
    // Forgets the pair, so a third quick tap starts a new one instead of zooming back.
    this.#lastTap = { atMs: 0, x, y };
    this.#glideTo(this.isZoomed ? whole : this.#zoomAround({ x, y }, doubleTapScale));
  };

  readonly #wheel = (event: WheelEvent): void => {
    event.preventDefault();
    // An exponent makes equal turns there and back cancel out, as long as no bound is met.
    const scale = this.#look.scale * Math.exp(-event.deltaY / 300);
    this.#set(this.#zoomAround({ x: event.clientX, y: event.clientY }, scale));
  };

  #glideTo(target: Look): void {
    // Kept aside, because each step replaces #look while the shares are counted from the start.
    const from = this.#look;
    const stop = this.#motion.listen(() => {
      const share = this.#motion.value;
      const between = (key: keyof Look) => from[key] + (target[key] - from[key]) * share;
      this.#set({ scale: between('scale'), x: between('x'), y: between('y') });
    });
    this.#motion.jumpTo(0);
    const durationMs = motionDuration(240);
    void this.#motion.animateTo(1, { durationMs, curve: easeOut }).then(stop);
  }
}
