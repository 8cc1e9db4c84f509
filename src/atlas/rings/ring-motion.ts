import { clamp, roundHalfAwayFromZero } from '#base/numbers.ts';
import { degreesPerRadian } from '#calendar/angles.ts';
import { coasting } from '#ui/motion/coasting.ts';
import type { Curve } from '#ui/motion/curves.ts';
import { type Simulation, springSimulationFor } from '#ui/motion/spring.ts';
import { type RingSpec, slotDegrees } from './ring-spec.ts';

const fastest = 12;
const slowestFling = 0.6;
/** How far a fast ring slips past its place, in slots. */
const slip = 0.3;

const catching = { mass: 1, stiffness: 500, damping: 38 };
const caught = { distance: 0.01, velocity: 0.5 };

export const slotIndexAt = (spec: RingSpec, angle: number): number =>
  roundHalfAwayFromZero((angle - spec.offset) / slotDegrees(spec));

/** The nearest angle at which a ring may rest. */
export const snappedAngle = (spec: RingSpec, angle: number): number =>
  spec.offset + slotIndexAt(spec, angle) * slotDegrees(spec);

/**
 * A ring that was let go at a speed, in degrees a second: friction takes it a little past a slot,
 * and a spring back to it.
 */
export function ringFling(spec: RingSpec, from: number, speed: number): Simulation {
  const slot = slotDegrees(spec);
  const radians = clamp(speed / degreesPerRadian, -fastest, fastest);
  if (Math.abs(radians) < slowestFling)
    return springSimulationFor(catching, from, snappedAngle(spec, from), speed, caught);

  const way = Math.sign(radians);
  const free = coasting(0, radians);
  const travel = free.travel * degreesPerRadian;
  let target = snappedAngle(spec, from + travel);
  if (way * (target - from) < slot / 2) target += way * slot;
  const past = target + way * slip * slot * Math.min(1, Math.abs(radians) / 4);

  // The free run, shortened or stretched so that it ends where the spring takes over.
  const haste = travel / (past - from);
  const runSeconds = Math.log((Math.abs(radians) + 0.75) / 0.75) / 2 / haste;
  const back = springSimulationFor(catching, past, target, 0, caught);
  return {
    at(seconds) {
      if (seconds >= runSeconds) return back.at(seconds - runSeconds);
      const { value, velocity } = free.at(seconds * haste);
      return {
        value: from + (value * degreesPerRadian) / haste,
        velocity: velocity * degreesPerRadian,
      };
    },
    isDone: (seconds) => seconds >= runSeconds && back.isDone(seconds - runSeconds),
  };
}

/** A ring that is turned to a place by itself. */
export function ringTween(from: number, to: number, seconds: number, curve: Curve): Simulation {
  const valueAt = (time: number) => from + (to - from) * curve(clamp(time / seconds, 0, 1));
  const step = 0.001;
  return {
    at: (time) => ({
      value: valueAt(time),
      velocity: time >= seconds ? 0 : (valueAt(time + step) - valueAt(time - step)) / (2 * step),
    }),
    isDone: (time) => time >= seconds,
  };
}
