import {
  isNear,
  type NearRest,
  pullFor,
  restingAt,
  type SpringLaw,
  type Sprung,
} from '#ui/motion/sprung.ts';

export const restingSpring: SpringLaw = { stiffness: 500, damping: 44.73 };
export const followerSpring: SpringLaw = { stiffness: 400, damping: 40 };
export const returnSpring: SpringLaw = { stiffness: 600, damping: 49 };

const longestStepSeconds = 0.004;

export const pullOn = (it: Sprung, goal: number, seconds: number, law: SpringLaw): void =>
  pullFor(it, goal, law, seconds, longestStepSeconds);

/** Pulls towards a goal, and tells whether it has come to rest there. */
export function pullTo(
  it: Sprung,
  goal: number,
  seconds: number,
  law: SpringLaw,
  near: NearRest,
): boolean {
  pullOn(it, goal, seconds, law);
  const isThere = isNear(it, goal, near);
  if (isThere) Object.assign(it, restingAt(goal));
  return isThere;
}

const farthestOvershoot = 0.03;

/** Slows down what would swing more than a little beyond 0. */
export function capOvershoot(it: Sprung, { stiffness }: SpringLaw): void {
  const frequency = Math.sqrt(stiffness);
  const rest = it.velocity + frequency * it.value;
  const most = farthestOvershoot * frequency * Math.E;
  if (it.value * rest > 0 || Math.abs(rest) <= most) return;
  it.velocity = Math.sign(rest) * most - frequency * it.value;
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
