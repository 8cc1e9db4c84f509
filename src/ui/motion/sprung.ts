/** A number on a spring, moved on in steps, since its goal moves too. */
export interface Sprung {
  value: number;
  /** A second. */
  velocity: number;
}

export interface SpringLaw {
  readonly stiffness: number;
  readonly damping: number;
}

/** How near to its goal, and how slow, it counts as resting there. */
export interface NearRest {
  readonly distance: number;
  readonly speed: number;
}

export const restingAt = (value: number): Sprung => ({ value, velocity: 0 });

/** One step, so short that the spring doesn't swing itself up. */
export function pull(
  it: Sprung,
  goal: number,
  { stiffness, damping }: SpringLaw,
  stepSeconds: number,
): void {
  it.velocity += (stiffness * (goal - it.value) - damping * it.velocity) * stepSeconds;
  it.value += it.velocity * stepSeconds;
}

/** As many even steps as the time takes. */
export function pullFor(
  it: Sprung,
  goal: number,
  law: SpringLaw,
  seconds: number,
  longestStepSeconds: number,
): void {
  const steps = Math.ceil(seconds / longestStepSeconds);
  for (let done = 0; done < steps; done++) pull(it, goal, law, seconds / steps);
}

/** Holds it between two ends, at which it stops. */
export function hold(it: Sprung, low: number, high: number): void {
  if (it.value > high) {
    it.value = high;
    it.velocity = Math.min(it.velocity, 0);
  } else if (it.value < low) {
    it.value = low;
    it.velocity = Math.max(it.velocity, 0);
  }
}

export const isNear = (
  { value, velocity }: Sprung,
  goal: number,
  { distance, speed }: NearRest,
): boolean => Math.abs(value - goal) < distance && Math.abs(velocity) < speed;
