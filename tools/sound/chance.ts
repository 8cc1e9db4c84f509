import { fnv1aUtf16 } from '../../src/base/fnv1a.ts';
import { Mulberry32Random } from '../../src/base/mulberry32-random.ts';

/** Seeded chance: one seed gives one row of numbers, so a sound comes out the same on every run. */
export class Chance extends Mulberry32Random {
  constructor(seed: string) {
    super(fnv1aUtf16(seed));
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
