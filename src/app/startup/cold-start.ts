import type { UsageWord } from '#base/usage-log.ts';

const buckets = [
  [500, 'lt500'],
  [1000, '500_999'],
  [2000, '1000_1999'],
  [5000, '2000_4999'],
  [10_000, '5000_9999'],
  [20_000, '10000_19999'],
] as const;

/** How long a start took, as coarsely as the usage log may know it. */
export function coldStartBucket(elapsedMs: number): UsageWord<'app_perf', 'ms_bucket'> {
  return buckets.find(([limitMs]) => elapsedMs < limitMs)?.[1] ?? 'ge20000';
}
