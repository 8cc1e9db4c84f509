import type { Simulation } from '#ui/motion/spring.ts';

/** A plate that was flicked: it loses most of its speed every second. */
export function freeSpin(start: number, speed: number): Simulation {
  const drag = 0.08;
  const rate = Math.log(drag);
  const speedAt = (seconds: number) => speed * drag ** seconds;
  return {
    at: (seconds) => ({
      value: start + (speedAt(seconds) - speed) / rate,
      velocity: speedAt(seconds),
    }),
    isDone: (seconds) => Math.abs(speedAt(seconds)) < 0.05,
  };
}

/** A charged plate that runs out: friction besides the drag brings it to a stop. */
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

/** A plate that is kept turning until someone stops it. */
export const steadySpin = (start: number, speed: number): Simulation => ({
  at: (seconds) => ({ value: start + speed * seconds, velocity: speed }),
  isDone: () => false,
});
