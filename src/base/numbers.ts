/** The remainder that is never negative: floorMod(-1, 12) is 11. */
export function floorMod(value: number, modulus: number): number {
  const rest = value % modulus;
  return rest < 0 ? rest + Math.abs(modulus) : rest + 0;
}

/** Math.round takes -2.5 to -2; this takes it to -3. */
export function roundHalfAwayFromZero(value: number): number {
  return value < 0 ? -Math.round(-value) + 0 : Math.round(value);
}

export function clamp(value: number, low: number, high: number): number {
  return Math.min(Math.max(value, low), high);
}

export function lerp(from: number, to: number, share: number): number {
  return from + (to - from) * share;
}

/** How far a value has come from one edge to the other, 0 to 1. An empty span ends as it begins. */
export function shareBetween(from: number, to: number, value: number): number {
  return value === to ? 1 : clamp((value - from) / (to - from), 0, 1);
}

/** Goes softly from 0 to 1 while the value goes from one edge to the other. */
export function smoothstep(from: number, to: number, value: number): number {
  const share = shareBetween(from, to, value);
  return share * share * (3 - 2 * share);
}
