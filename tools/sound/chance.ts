import { fnv1aUtf16 } from '../../src/base/fnv1a.ts';

/** Seeded chance: one seed gives one row of numbers, so a sound comes out the same on every run. */
export class Chance {
  #state: number;

  constructor(seed: string) {
    this.#state = fnv1aUtf16(seed);
  }

  /** Evenly from 0 up to 1. */
  next(): number {
    this.#state = (this.#state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(this.#state ^ (this.#state >>> 15), 1 | this.#state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  }

  between(low: number, high: number): number {
    return low + (high - low) * this.next();
  }

  /** Around 0, two thirds of the time nearer than 1. */
  normal(): number {
    return Math.sqrt(-2 * Math.log(1 - this.next())) * Math.cos(2 * Math.PI * this.next());
  }

  sign(): number {
    return this.next() < 0.5 ? -1 : 1;
  }

  /** A factor near 1 that strays by about so many percent. */
  about(percent: number): number {
    return Math.exp((this.normal() * percent) / 100);
  }
}
