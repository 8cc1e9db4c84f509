import { wallMsOf } from '#calendar/clock-reading.ts';
import { type GregorianDate, isSameDate } from '#calendar/gregorian.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';

const wallTimes = new WeakMap<SignResult['calendar'], number>();

/**
 * What the clock showed at the cast, as one number. It orders signs from several zones the way
 * people remember them; for the order of what was written and taken there is `input.instantMs`.
 */
function castWallMs({ calendar }: Pick<SignResult, 'calendar'>): number {
  let wallMs = wallTimes.get(calendar);
  if (wallMs === undefined) {
    wallMs = wallMsOf({ ...calendar.civil, second: 0, millisecond: 0 });
    wallTimes.set(calendar, wallMs);
  }
  return wallMs;
}

export const latestCastFirst = (signs: readonly SignResult[]): SignResult[] =>
  signs.toSorted((a, b) => castWallMs(b) - castWallMs(a));

/** The clock of the cast showed today's date, wherever that was. */
export const isCastOn = ({ calendar }: SignResult, today: GregorianDate): boolean =>
  isSameDate(calendar.civil, today);
