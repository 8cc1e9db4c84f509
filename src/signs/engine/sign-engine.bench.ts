/*
 * Measures how long signs take to compute: one, a shelf of 2,000, and the same shelf in a fresh
 * process. The requests are built once when the module loads, so building them isn't part of a
 * run.
 */
import { msPerDay } from '#calendar/clock-reading.ts';
import type { Benchmark } from '../../../tools/run/bench-types.ts';
import { type CastingRequest, castingRequest } from './casting-request.ts';
import { SignEngine } from './sign-engine.ts';

const tenYearsMs = 10 * 365.25 * msPerDay;
const shelfStartMs = 1_420_070_400_000;

const seeded: Partial<CastingRequest> = {
  rule: 'now/1',
  layer: 0,
  seedId: '00000000-0000-4000-8000-000000000000',
  pillarDayPolicy: 'civil_00',
  clockPolicy: 'civil',
  solarRule: 'solar-vsop87d-189/2',
  hashRule: 'fnv1a-scalar/2',
  lunarRule: 'lunar-hko/2',
  tzOffsetMinutes: 480,
};

/**
 * The step is 3652.5 / 2000, about 1.83 days, so both the date and the time of day change from one
 * sign to the next.
 */
const shelf = Array.from({ length: 2000 }, (_, index) =>
  castingRequest({ ...seeded, instantMs: shelfStartMs + (tenYearsMs / 2000) * index }),
);

function computeShelf(): void {
  for (const request of shelf) SignEngine.compute(request);
}

export default [
  {
    name: 'One cast',
    run: () => {
      SignEngine.compute(shelf[0]!);
    },
  },
  {
    name: 'Computing a shelf of 2,000 signs again',
    aim: '150 ms',
    run: computeShelf,
  },
  { name: 'Computing them in a fresh process', cold: true, run: computeShelf },
] satisfies readonly Benchmark[];
