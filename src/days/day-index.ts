import { groupBy } from '#base/group-by.ts';
import { dayKeysInZone, homeTimeZoneOf } from '#calendar/day-keys.ts';
import type { AppServices } from '#services/services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { SuggestedAction } from '#signs/engine/suggested-actions.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import { lunarMonthKey } from './month-groups.ts';
import { latestCastFirst } from './sign-time.ts';

/** What the model reads: whose signs, and what their days are. */
export type ReadingServices = Pick<AppServices, 'readings' | 'settings' | 'platform'>;

/** An action that the user did, and so sealed. */
export interface SealedAction {
  readonly sign: SignResult;
  readonly action: SuggestedAction;
  readonly timeMs: number;
}

/** Signs and seals by day keys, 2026-03-05: days of the home time zone under the user's boundary. */
export interface SignDayIndex {
  readonly todayKey: string;
  /** The latest cast of a day first. */
  readonly signsByDay: ReadonlyMap<string, readonly SignResult[]>;
  /** The latest first. */
  readonly sealedActions: readonly SealedAction[];
  /** At most three a day. */
  readonly sealsByDay: ReadonlyMap<string, number>;
  /** By `lunarMonthKey`; what a day has over its three doesn't count here either. */
  readonly sealsByLunarMonth: ReadonlyMap<string, number>;
}

export const mostSealsADay = 3;

export const sealedActionsOf = (
  readings: Pick<ScopeReadings, 'completedActions'>,
  sign: SignResult,
): readonly SealedAction[] =>
  readings.completedActions(sign).map(({ action, completedAtMs }) => {
    return { sign, action, timeMs: completedAtMs ?? sign.input.instantMs };
  });

interface DayIndexOptions {
  readonly signs?: readonly SignResult[];
  /** Days begin at midnight, whatever the user has chosen. */
  readonly civilMidnight?: boolean;
}

export function groupSignsByDay(
  { readings: { current: readings }, settings, platform: { zone } }: ReadingServices,
  nowMs: number,
  { signs = readings.shelfSignsOrSamples, civilMidnight = false }: DayIndexOptions = {},
): SignDayIndex {
  const policy = civilMidnight ? 'civil_00' : settings.dayPolicy;
  const dayKeyAt = dayKeysInZone(homeTimeZoneOf(settings, zone), policy, zone);

  const signsByDay = groupBy(signs, ({ input }) => dayKeyAt(input.instantMs));
  const sealedActions: SealedAction[] = [];
  const sealsByDay = new Map<string, number>();
  const sealsByLunarMonth = new Map<string, number>();
  for (const [day, ofDay] of signsByDay) {
    if (ofDay.length > 1) signsByDay.set(day, latestCastFirst(ofDay));
    for (const sign of ofDay) {
      const sealed = sealedActionsOf(readings, sign);
      const before = sealsByDay.get(day) ?? 0;
      const counted = Math.min(sealed.length, mostSealsADay - before);
      sealedActions.push(...sealed);
      if (counted === 0) continue;
      sealsByDay.set(day, before + counted);
      const month = lunarMonthKey(sign.calendar.lunarDate);
      sealsByLunarMonth.set(month, (sealsByLunarMonth.get(month) ?? 0) + counted);
    }
  }

  return {
    todayKey: dayKeyAt(nowMs),
    signsByDay,
    sealedActions: sealedActions.toSorted((a, b) => b.timeMs - a.timeMs),
    sealsByDay,
    sealsByLunarMonth,
  };
}
