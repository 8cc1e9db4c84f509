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

/** A plate that is kept turning until someone stops it. */
export const steadySpin = (start: number, speed: number): Simulation => ({
  at: (seconds) => ({ value: start + speed * seconds, velocity: speed }),
  isDone: () => false,
});
