import { clamp } from '#base/numbers.ts';

/** When the coins come down, as shares of a throw. */
export const landings = [0.546, 0.586, 0.626] as const;
const landingGlowMs = 420;

/** From here on the newest line counts as thrown. */
export const landedAt = 0.92;

/** The sum of three coins: 2 for the plain side, 3 for the inscribed one. */
export function throwCoins(chance: () => number): number {
  const coin = () => (chance() < 0.5 ? 3 : 2);
  return coin() + coin() + coin();
}

/** Which of the three coins show their inscribed side. */
export const facesOf = (line: number): readonly [boolean, boolean, boolean] => [
  line > 6,
  line > 7,
  line > 8,
];

/** How brightly the plate answers to the coins that hit it, at that share of a throw. */
export function landingImpact(share: number, tossMs: number): number {
  const glow = landings.map((landing, coin) => {
    const sinceMs = tossMs * (share - landing);
    if (sinceMs < 0 || sinceMs >= landingGlowMs) return 0;
    return (coin === 2 ? 1 : 0.6) * (1 - sinceMs / landingGlowMs);
  });
  return clamp(
    glow.reduce((sum, each) => sum + each),
    0,
    1,
  );
}
