import { clamp } from '#base/numbers.ts';
import { restingAt } from '#ui/motion/sprung.ts';
import { pullTo, restingSpring } from './dial-motion.ts';
import { nearest } from './ring-math.ts';

const nearYear = { distance: 0.002, speed: 0.02 };
const farthestBeyond = 0.6;

/** A little gives beyond the first and the last year, the less the farther. */
const heldBack = (beyond: number): number =>
  farthestBeyond * (1 - 1 / ((beyond * 0.55) / farthestBeyond + 1));

const freeOf = (shown: number): number =>
  ((1 / (1 - Math.min(shown, 0.5994) / farthestBeyond) - 1) * farthestBeyond) / 0.55;

/** The strip of years, which a finger pulls and which comes to rest on one of them. */
export class YearRing {
  readonly first: number;
  readonly last: number;
  readonly #strip;
  #phase: 'idle' | 'drag' | 'snap' = 'idle';
  #target: number;
  /** The year under the finger, as if there were years without end. */
  #free = 0;

  constructor(first: number, last: number, year: number) {
    this.first = first;
    this.last = last;
    this.#strip = restingAt(year);
    this.#target = year;
  }

  /** With the fraction of a year that it has gone on. */
  get place(): number {
    return this.#strip.value;
  }

  get year(): number {
    return nearest(this.clamp(this.place));
  }

  get isIdle(): boolean {
    return this.#phase === 'idle';
  }

  clamp(year: number): number {
    return clamp(year, this.first, this.last);
  }

  showAt(year: number): void {
    this.#target = year;
    this.finish();
  }

  /** It is at once where it was going. */
  finish(): void {
    Object.assign(this.#strip, restingAt(this.#target));
    this.#phase = 'idle';
  }

  grab(): void {
    this.#phase = 'drag';
    this.#free = this.#beyondEnds(this.place, freeOf);
  }

  drag(years: number, { isStill }: { readonly isStill: boolean }): void {
    this.#free += years;
    this.#strip.value = isStill ? this.clamp(this.#free) : this.#beyondEnds(this.#free, heldBack);
  }

  /** Goes to the year that lies so far from where it was let go. */
  letGo(years: number): void {
    this.#goTo(nearest(this.place + years));
    this.#strip.velocity = 0;
  }

  stepBy(years: number): void {
    this.#goTo(nearest(this.#target) + years);
  }

  #goTo(year: number): void {
    this.#target = this.clamp(year);
    this.#phase = 'snap';
  }

  #beyondEnds(year: number, change: (beyond: number) => number): number {
    const { first, last } = this;
    if (year < first) return first - change(first - year);
    return year > last ? last + change(year - last) : year;
  }

  step(seconds: number): void {
    if (this.#phase !== 'snap') return;
    if (pullTo(this.#strip, this.#target, seconds, restingSpring, nearYear)) this.#phase = 'idle';
  }
}
