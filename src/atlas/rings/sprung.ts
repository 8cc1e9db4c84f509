/** A number on a spring, moved on in steps, since its goal moves too. */
export interface Sprung {
  value: number;
  velocity: number;
}

export interface Pull {
  readonly stiffness: number;
  readonly damping: number;
}

/** So short that the springs never swing themselves up. */
export const springStepSeconds = 1 / 240;

export const restingAt = (value: number): Sprung => ({ value, velocity: 0 });

export function pull(it: Sprung, goal: number, { stiffness, damping }: Pull): void {
  it.velocity += (stiffness * (goal - it.value) - damping * it.velocity) * springStepSeconds;
  it.value += it.velocity * springStepSeconds;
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
