import { wallMsOf } from '#calendar/clock-reading.ts';
import { type GregorianDate, isSameDate } from '#calendar/gregorian.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';

/**
 * What the clock showed at the cast, as one number. It orders signs from several zones the way
 * people remember them; for the order of what was written and taken there is `input.instantMs`.
 */
export const castWallMs = ({ calendar }: Pick<SignResult, 'calendar'>): number =>
  wallMsOf({ ...calendar.civil, second: 0, millisecond: 0 });

export function latestCastFirst(signs: readonly SignResult[]): SignResult[] {
  const times = new Map(signs.map((sign) => [sign, castWallMs(sign)]));
  return signs.toSorted((a, b) => times.get(b)! - times.get(a)!);
}

/** The clock of the cast showed today's date, wherever that was. */
export const isCastOn = ({ calendar }: SignResult, today: GregorianDate): boolean =>
  isSameDate(calendar.civil, today);
