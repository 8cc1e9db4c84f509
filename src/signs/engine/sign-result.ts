import type { ClockReading } from '#calendar/clock-reading.ts';
import type { LunarDate } from '#calendar/lunar-date.ts';
import type { FourPillars } from '#calendar/pillars.ts';
import type { SolarTermSpan } from '#calendar/solar-terms.ts';
import type { SignReading } from './casting-methods.ts';
import type { CastingRequest } from './casting-request.ts';
import type { ConditionGap, SuggestedAction } from './suggested-actions.ts';

/** The moment of the cast, as the calendar has it. */
export interface SignCalendar {
  readonly civil: ClockReading;
  readonly lunarDate: LunarDate;
  readonly pillars: FourPillars;
  readonly solarTerm: SolarTermSpan;
  readonly moonPhase: string;
  /** In degrees. */
  readonly solarLongitude: number;
}

export interface SignFacing {
  readonly degrees: number;
  /** The nearest of the 24 directions of the compass ring. */
  readonly shan: string;
  /** The trigram of the nearest of the eight directions. */
  readonly bafang: string;
  readonly reference?: string | undefined;
  readonly source?: string | undefined;
}

export interface SignContent {
  readonly title: string;
  readonly sceneName: string;
  readonly image: string;
  /** The hexagram's line of advice. */
  readonly theme: string;
  /** 噬嗑 之 颐, or 乾 静 where no line moves. */
  readonly transition: string;
  readonly actions: readonly SuggestedAction[];
  readonly gaps: readonly ConditionGap[];
  readonly gapTotal: number;
  readonly nayin: string;
  readonly nayinHint: string;
  readonly evening: string;
}

export interface SignResult {
  readonly id: string;
  readonly omenKey: string;
  readonly rulesVersion: string;
  readonly contentVersion: string;
  readonly input: CastingRequest;
  readonly calendar: SignCalendar;
  readonly reading: SignReading;
  readonly facing?: SignFacing | undefined;
  readonly content: SignContent;
  /** What the ids and picks of the sign are hashed from. */
  readonly inputKey: string;
  readonly layer?: number | undefined;
}
