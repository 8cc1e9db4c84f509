import { fnv1aUtf16 } from '#base/fnv1a.ts';
import { radiansPerDegree } from '#calendar/angles.ts';

/** How a seal stands on the paper: never quite straight, and the same on every visit. */
export function stampTiltRadians(text: string): number {
  const degrees = ((fnv1aUtf16(text) % 1000) / 999) * 8 - 14;
  return degrees * radiansPerDegree;
}
