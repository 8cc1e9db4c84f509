/** Where a leaf is that is being torn off, in units of the paper. */
export interface TearPose {
  /** How far its lower right corner has come loose. */
  readonly peel: number;
  readonly right: number;
  readonly down: number;
  readonly degrees: number;
}

const goneMs = 1000;

const inAndOut = (share: number): number =>
  share < 0.5 ? 2 * share * share : 1 - (2 - 2 * share) ** 2 / 2;

/** It lifts, peels and twists, and then falls; nothing once it is out of sight. */
export function tearPose(ms: number): TearPose | undefined {
  if (ms >= goneMs) return undefined;
  if (ms <= 180) return { peel: 70 * inAndOut(ms / 180), right: 0, down: 0, degrees: 0 };
  if (ms <= 450) {
    const share = inAndOut((ms - 180) / 270);
    return { peel: 70 + 190 * share, right: 0, down: 0, degrees: -1.2 * share };
  }
  if (ms <= 620) {
    const share = inAndOut((ms - 450) / 170);
    return {
      peel: 260 + 60 * share,
      right: -6 * share,
      down: 10 * share,
      degrees: -1.2 - 2.8 * share,
    };
  }
  const share = ((ms - 620) / 380) ** 1.7;
  return { peel: 320, right: -6 - 40 * share, down: 10 + 520 * share, degrees: -4 - 7 * share };
}
