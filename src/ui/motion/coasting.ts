import type { Simulation } from './spring.ts';

/** Something flicked that runs out: friction besides the drag of the air brings it to a stop. */
export function coasting(start: number, speed: number): Simulation & { readonly travel: number } {
  const sign = Math.sign(speed);
  const fast = Math.abs(speed) + 0.75;
  const endSeconds = Math.log(fast / 0.75) / 2;
  const wayAt = (seconds: number) => {
    const time = Math.min(Math.max(seconds, 0), endSeconds);
    return sign * ((fast * (1 - Math.exp(-2 * time))) / 2 - 0.75 * time);
  };
  return {
    travel: wayAt(endSeconds),
    at: (seconds) => ({
      value: start + wayAt(seconds),
      velocity: seconds >= endSeconds ? 0 : sign * (fast * Math.exp(-2 * seconds) - 0.75),
    }),
    isDone: (seconds) => seconds >= endSeconds,
  };
}
