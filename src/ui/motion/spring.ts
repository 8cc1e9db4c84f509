/**
 * Solves the motion of a damped spring in closed form, so any moment can be asked for without
 * stepping through those before it. `springSimulationFor` works with the distance from the end,
 * picks the formula by the damping and adds the end back on. Place and `isDone` use the same test
 * for nearness, so a motion that is done stands exactly on its end.
 */
export interface Spring {
  readonly mass: number;
  readonly stiffness: number;
  readonly damping: number;
}

/** How near to its end a spring counts as settled. */
export interface Tolerance {
  readonly distance: number;
  readonly velocity: number;
}

export const defaultTolerance: Tolerance = { distance: 0.5, velocity: 5 };

/** A law of motion from its start on. */
export interface Simulation {
  /** Distance and velocity are per second. */
  at(seconds: number): { readonly value: number; readonly velocity: number };
  isDone(seconds: number): boolean;
}

type Motion = (seconds: number) => readonly [distance: number, velocity: number];

/** The distance from the end, solved for the three kinds of damping. */
function springMotion({ mass, stiffness, damping }: Spring, distance: number, velocity: number) {
  // The mass divides here and in the next line, so it must not be 0.
  const half = damping / (2 * mass);
  const discriminant = half * half - stiffness / mass;
  // Close to critical damping the two rates of the next branch would coincide, and their
  // difference is a divisor there.
  if (Math.abs(discriminant) < 1e-9) {
    const slope = velocity + half * distance;
    return ((t) => {
      const decay = Math.exp(-half * t);
      const reach = distance + slope * t;
      return [reach * decay, (slope - half * reach) * decay];
    }) satisfies Motion;
  }
  if (discriminant > 0) {
    const root = Math.sqrt(discriminant);
    const slow = root - half;
    const fast = -root - half;
    // The two shares add up to the distance at 0 s, and weighted with their rates to the velocity.
    const fastShare = (velocity - slow * distance) / (fast - slow);
    const slowShare = distance - fastShare;
    return ((t) => {
      const one = slowShare * Math.exp(slow * t);
      const other = fastShare * Math.exp(fast * t);
      return [one + other, one * slow + other * fast];
    }) satisfies Motion;
  }
  const turn = Math.sqrt(-discriminant);
  // Chosen so that the velocity at 0 s, `turn * swing - half * distance`, is the one given.
  const swing = (velocity + half * distance) / turn;
  return ((t) => {
    const decay = Math.exp(-half * t);
    const cosine = Math.cos(turn * t);
    const sine = Math.sin(turn * t);
    const reach = decay * (distance * cosine + swing * sine);
    return [reach, decay * turn * (swing * cosine - distance * sine) - half * reach];
  }) satisfies Motion;
}

/** A damped spring that ends exactly on its end. */
export function springSimulationFor(
  spring: Spring,
  start: number,
  end: number,
  velocity: number,
  tolerance: Tolerance = defaultTolerance,
): Simulation {
  const motion: Motion = springMotion(spring, start - end, velocity);
  // Both must be small: a spring that swings through its end at 40 a second is near it but not at
  // rest.
  const isNear = ([distance, speed]: readonly [number, number]) =>
    Math.abs(distance) < tolerance.distance && Math.abs(speed) < tolerance.velocity;
  return {
    at(seconds) {
      const state = motion(seconds);
      return isNear(state)
        ? { value: end, velocity: 0 }
        : { value: end + state[0], velocity: state[1] };
    },
    isDone: (seconds) => isNear(motion(seconds)),
  };
}
