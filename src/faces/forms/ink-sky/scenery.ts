/** The same hills, stars and grain on every device. */
function sceneryRandom(seed: number): () => number {
  // The state is an unsigned 32-bit number. A seed of 0 would stay 0 through all three shifts and
  // give nothing but zeros, so seeds must be non-zero.
  let state = seed >>> 0;
  return () => {
    // JavaScript's << gives a signed result; without >>> 0 a negative state would lead to a
    // negative remainder below.
    state = (state ^ (state << 13)) >>> 0;
    state = (state ^ (state >>> 17)) >>> 0;
    state = (state ^ (state << 5)) >>> 0;
    return (state % 100_000) / 100_000;
  };
}

function drawn<Thing>(count: number, seed: number, next: (random: () => number) => Thing) {
  // Each call starts its own sequence, so a change to one list leaves the others alone. Within a
  // list, one more draw in `next` shifts all that follow.
  const random = sceneryRandom(seed);
  return Array.from({ length: count }, () => next(random));
}

export const stars = drawn(130, 99, (random) => ({
  ...{ x: 678 * random(), y: 250 * random() },
  radius: 0.4 + 1.1 * random(),
  brightness: 0.3 + 0.6 * random(),
}));

export const grain = drawn(500, 5, (random) => ({
  ...{ x: 678 * random(), y: 466 * random() },
  length: 1 + 2 * random(),
}));

interface Ridge {
  readonly heights: readonly number[];
  readonly base: number;
  /** From the horizon's colour towards ink. */
  readonly blend: number;
  readonly opacity: number;
  readonly mist: number;
  readonly shift: number;
  readonly factor: number;
}

function profile(seed: number, count: number, amplitude: number, roughness: number) {
  const points = drawn(count, seed, (random) => random());
  // Eight samples per point and a closing one: 9 points give 73 heights.
  return Array.from({ length: 8 * count + 1 }, (_, sample) => {
    const place = Math.floor(sample / 8);
    const share = sample / 8 - place;
    const [from, to] = [points[place % count]!, points[(place + 1) % count]!];
    // The curve is level at each point, so slopes join without a kink. A share of 0.25 goes
    // 0.15625 of the way.
    const height = from + share * share * (3 - 2 * share) * (to - from);
    const rough = 0.08 * Math.sin(1.7 * sample + seed) + 0.04 * Math.sin(3.9 * sample + 2 * seed);
    return (height + roughness * rough) * amplitude;
  });
}

// biome-ignore format: from far to near
export const ridges: readonly Ridge[] = [
  { heights: profile(11, 9, 70, 1), base: 268, blend: 0.34, opacity: 0.72, mist: 0.9, shift: 0, factor: 1 },
  { heights: profile(23, 8, 92, 1.2), base: 306, blend: 0.56, opacity: 0.82, mist: 0.6, shift: 90, factor: 0.9 },
  { heights: profile(37, 6, 112, 1.6), base: 350, blend: 0.8, opacity: 0.92, mist: 0, shift: 210, factor: 0.8 },
];
