/** Something that moves along a line or a ring, in its own units per second. */
export interface Moving {
  value: number;
  velocity: number;
}

export interface SpringLaw {
  readonly stiffness: number;
  readonly damping: number;
}

export const restingSpring: SpringLaw = { stiffness: 500, damping: 44.73 };
export const followerSpring: SpringLaw = { stiffness: 400, damping: 40 };
export const returnSpring: SpringLaw = { stiffness: 600, damping: 49 };

const longestStepSeconds = 0.004;

/**
 * Pulls towards 0 for that long, in small steps: wheels chase and are held back between frames,
 * which a spring known from its start to its end can't.
 */
export function pull(moving: Moving, seconds: number, { stiffness, damping }: SpringLaw): void {
  const steps = Math.ceil(seconds / longestStepSeconds);
  const step = seconds / steps;
  for (let count = 0; count < steps; count++) {
    moving.velocity -= step * (stiffness * moving.value + damping * moving.velocity);
    moving.value += step * moving.velocity;
  }
}

/** Pulls towards a target, and tells whether it has come to rest there. */
export function pullTo(
  moving: Moving,
  target: number,
  seconds: number,
  law: SpringLaw,
  near: { readonly distance: number; readonly speed: number },
): boolean {
  moving.value -= target;
  pull(moving, seconds, law);
  const isThere = Math.abs(moving.value) < near.distance && Math.abs(moving.velocity) < near.speed;
  moving.value = isThere ? target : moving.value + target;
  if (isThere) moving.velocity = 0;
  return isThere;
}

const farthestOvershoot = 0.03;

/** Slows down what would swing more than a little beyond 0. */
export function capOvershoot(moving: Moving, { stiffness }: SpringLaw): void {
  const frequency = Math.sqrt(stiffness);
  const rest = moving.velocity + frequency * moving.value;
  const most = farthestOvershoot * frequency * Math.E;
  if (moving.value * rest > 0 || Math.abs(rest) <= most) return;
  moving.velocity = Math.sign(rest) * most - frequency * moving.value;
}

/** Goes the share of the way that belongs to the time, and ends exactly on the target. */
export function fade(value: number, target: number, seconds: number, timeConstant: number): number {
  const next = value + (target - value) * (1 - Math.exp(-seconds / timeConstant));
  return Math.abs(target - next) < 1e-4 ? target : next;
}

/** Goes there at an even speed: the whole range from 0 to 1 in that many seconds. */
export function approach(value: number, target: number, seconds: number, range: number): number {
  const most = seconds / range;
  return Math.abs(target - value) <= most ? target : value + Math.sign(target - value) * most;
}
