/*
 * Animates a suggestion's text from its row to the question it becomes, while the stage grows or
 * shrinks from the height of one to the other. Two copies of the text lie over each other, one set
 * like the source and one like the target, and fade into each other on the way. Flight measures
 * and draws, clockOf supplies the time, and the frame loop calls show() until launchMs is reached.
 */
import { useLayoutEffect, useRef } from 'react';
import { lerp, shareBetween } from '#base/numbers.ts';
import { arrive } from '#ui/motion/curves.ts';
import { everyFrame } from '#ui/motion/frame-loop.ts';
import { type LaunchParts, launchMs } from '../turn/suggestion-launch.ts';
import styles from './launch-fly-in.module.css';

/** Lifts the text of a suggestion out of its row and lets it land as the question it becomes. */
export function LaunchFlyIn({ source, target }: LaunchParts) {
  const stage = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const flight = new Flight(stage.current!);
    // Drawn before the browser paints, so the stage starts at the height of the source.
    flight.show(0);
    const clock = clockOf(stage.current!);
    return everyFrame((nowMs) => {
      const ms = clock(nowMs);
      flight.show(ms);
      return ms < launchMs;
    });
  }, []);
  return (
    <div ref={stage} className={styles.stage} data-launch>
      <div className={styles.source} inert>
        {source}
      </div>
      <div className={styles.target}>{target}</div>
      <div className={styles.flying} aria-hidden="true" data-testid="ask-launch-fly">
        <span />
        <span />
      </div>
    </div>
  );
}

/** The time of the parts that fade by themselves, which may begin a few frames later. */
function clockOf(stage: HTMLElement): (nowMs: number) => number {
  // The first animation found below the stage sets the time for the whole flight.
  const [fading] = stage.getAnimations({ subtree: true });
  let startMs: number | undefined;
  return (nowMs) => {
    // An animation that is still pending has null as its startTime; the time then stays 0 and is
    // asked for again on the next frame. Without an animation the first frame counts as the start.
    startMs ??= fading ? ((fading.startTime as number | null) ?? undefined) : nowMs;
    return startMs === undefined ? 0 : Math.max(0, nowMs - startMs);
  };
}

/** How a text is set, in shares of its size. */
function setLike(copy: HTMLElement, original: HTMLElement): number {
  // Line height and letter spacing become shares of the font size, so they grow along when show()
  // changes it: 24px at a size of 16px becomes 1.5. A letter spacing of 'normal' is no number and
  // counts as 0.
  const { fontSize, fontFamily, fontWeight, lineHeight, letterSpacing, color } =
    getComputedStyle(original);
  const size = Number.parseFloat(fontSize);
  copy.textContent = original.textContent;
  Object.assign(copy.style, {
    fontFamily,
    fontWeight,
    color,
    lineHeight: `${Number.parseFloat(lineHeight) / size}`,
    letterSpacing: `${(Number.parseFloat(letterSpacing) || 0) / size}em`,
  });
  return size;
}

/** One flight over its stage; where it began stays as it was, where it ends may still move. */
class Flight {
  readonly #stage: HTMLElement;
  readonly #target: HTMLElement;
  readonly #flying: HTMLElement;
  readonly #sourceHeight: number;
  /**
   * Stays undefined if either end of the flight is missing; then only the height of the stage
   * moves.
   */
  readonly #from: DOMRect | undefined;
  readonly #to: HTMLElement | null;
  readonly #sizes: readonly [number, number] = [0, 0];

  constructor(stage: HTMLElement) {
    // Relies on the order of the children in LaunchFlyIn: source, target, flying.
    const [source, target, flying] = stage.children as unknown as HTMLElement[];
    this.#stage = stage;
    this.#target = target!;
    this.#flying = flying!;
    this.#sourceHeight = source!.offsetHeight;
    const from = source!.querySelector<HTMLElement>('[data-launched] [data-launch-from]');
    this.#to = target!.querySelector<HTMLElement>('[data-launch-to]');
    if (!from || !this.#to) return;
    this.#from = this.#placeOf(from);
    const [first, second] = flying!.children as unknown as HTMLElement[];
    this.#sizes = [setLike(first!, from), setLike(second!, this.#to)];
  }

  /**
   * Measured from the stage's corner, so scrolling the page during the flight does not shift the
   * result.
   */
  #placeOf(element: HTMLElement): DOMRect {
    const { left, top, width, height } = element.getBoundingClientRect();
    const stage = this.#stage.getBoundingClientRect();
    return new DOMRect(left - stage.left, top - stage.top, width, height);
  }

  show(ms: number): void {
    const { style } = this.#stage;
    // The height changes between 250 and 550 ms, so it is still settling after the text has landed
    // at 450.
    const grown = arrive(shareBetween(250, 550, ms));
    style.blockSize = `${lerp(this.#sourceHeight, this.#target.offsetHeight, grown)}px`;
    const isFlying = this.#from !== undefined && ms >= 90 && ms < 450;
    this.#flying.hidden = !isFlying;
    if (!isFlying) return;
    const way = arrive(shareBetween(90, 450, ms));
    const from = this.#from!;
    // Measured on each call, as the target can move while the stage changes its height.
    const to = this.#placeOf(this.#to!);
    const [small, large] = this.#sizes;
    Object.assign(this.#flying.style, {
      left: `${lerp(from.x, to.x, way)}px`,
      top: `${lerp(from.y, to.y, way)}px`,
      width: `${lerp(from.width, to.width, way)}px`,
      fontSize: `${lerp(small, large, way)}px`,
    });
    // The copies change over in the middle half of the way, and their opacities add up to 1.
    const mixed = shareBetween(0.25, 0.75, way);
    const [first, second] = this.#flying.children as unknown as HTMLElement[];
    first!.style.opacity = `${1 - mixed}`;
    second!.style.opacity = `${mixed}`;
  }
}
