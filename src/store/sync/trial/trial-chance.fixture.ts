import { fnv1aUtf16 } from '#base/fnv1a.ts';
import { Mulberry32Random } from '#base/mulberry32-random.ts';
import { uuidV5 } from '#base/uuid.ts';

/** What one step of a trial finds by chance: the same for the same seed, whatever the others did. */
export class TrialChance {
  readonly #random: Mulberry32Random;
  readonly #name: string;
  #ids = 0;

  constructor(seed: string, step: number) {
    this.#name = `${seed}:${step}`;
    this.#random = new Mulberry32Random(fnv1aUtf16(this.#name));
  }

  is(probability: number): boolean {
    return this.#random.next() < probability;
  }

  upTo(limit: number): number {
    return Math.floor(this.#random.next() * limit);
  }

  oneOf<T>(choices: readonly T[]): T {
    return choices[this.upTo(choices.length)]!;
  }

  /** The heavier an option, the more often it comes. */
  weighted<Name extends string>(weights: Readonly<Record<Name, number>>): Name {
    const options = Object.entries(weights) as [Name, number][];
    let left = this.#random.next() * options.reduce((sum, [, weight]) => sum + weight, 0);
    for (const [name, weight] of options) {
      left -= weight;
      if (left < 0) return name;
    }
    return options[0]![0];
  }

  uuid(): ReturnType<typeof crypto.randomUUID> {
    this.#ids += 1;
    const [first, second, , ...others] = uuidV5(`${this.#name}:${this.#ids}`).split('-');
    return [first, second, '4000', ...others].join('-') as ReturnType<typeof crypto.randomUUID>;
  }
}
