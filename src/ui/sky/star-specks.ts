import { seededRandom } from '../texture/seeded-random.ts';

export interface StarSpeck {
  /** Shares of the sky's width and height. */
  readonly x: number;
  readonly y: number;
  readonly size: number;
  readonly brightness: number;
  readonly twinkleRate: number;
  readonly twinklePhase: number;
}

const random = seededRandom(7);

function nextSpeck(): StarSpeck {
  return {
    x: random(),
    // More of them stand high.
    y: 0.72 * random() ** 1.4,
    size: random() < 0.18 ? 1.6 : 1,
    brightness: 0.3 + 0.5 * random(),
    twinkleRate: 0.6 + 1.8 * random(),
    twinklePhase: 6.28 * random(),
  };
}

/** The same sky every night. */
export const starSpecks: readonly StarSpeck[] = Array.from({ length: 40 }, nextSpeck);
