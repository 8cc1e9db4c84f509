import type { GregorianDate } from '#calendar/gregorian.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { GuidanceRuleStats } from './guidance-prefs.ts';

/** The latest sign of today, and what was done with it. */
export interface TodaySign {
  readonly sign: SignResult;
  readonly done: number;
  readonly total: number;
  readonly hasNote: boolean;
  readonly hasPhoto: boolean;
}

/** What the kept signs say; it changes only with the records and the day. */
export interface GuidanceHistory {
  readonly today: TodaySign | undefined;
  readonly castsToday: number;
  readonly totalSigns: number;
  readonly hasSeveralDays: boolean;
  readonly hasQuestion: boolean;
  /** Two signs, or one with a note. */
  readonly knowsSigns: boolean;
  readonly dailyDrawnToday: boolean;
  /** Of the last cast up to today, by the clock where it was. */
  readonly lastCastDate: GregorianDate | undefined;
  readonly daysSinceLastCast: number | undefined;
}

/** Of the solar terms around a day, by their Chinese names. */
export interface TermDayFacts {
  readonly termToday: string | undefined;
  /** "22:46" */
  readonly termTimeToday: string | undefined;
  readonly nextTerm: string | undefined;
  readonly daysToNextTerm: number | undefined;
}

/** All that a hint hangs on. */
export interface GuidanceContext {
  readonly history: GuidanceHistory;
  readonly terms: TermDayFacts;
  readonly enabled: boolean;
  readonly minuteOfDay: number;
  readonly firstRun: boolean;
  readonly methodChosenToday: string | undefined;
  readonly dismissedToday: ReadonlySet<string>;
  readonly r3DismissedRecently: boolean;
  readonly shownToday: ReadonlySet<string>;
  readonly shownThisRun: ReadonlySet<string>;
  readonly natalPresent: boolean;
  readonly natalSavedDay: string | undefined;
  readonly nineStar: string | undefined;
  readonly lifetimeStats: ReadonlyMap<string, GuidanceRuleStats>;
  readonly lastInviteGroupDay: string | undefined;
  readonly rememberedPick: string | undefined;
  readonly todayKey: string;
}
