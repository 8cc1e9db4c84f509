export type CastMethod = 'time' | 'text' | 'numbers' | 'dial' | 'coins' | 'observed' | 'daily';

/**
 * Everything a sign is computed from. Signs are kept as requests and computed anew, so the names of
 * the fields are a storage format, and an absent rule means the oldest one, not today's.
 */
export interface CastingRequest {
  readonly instantMs: number;
  /** What the user's clock was ahead of UTC at that instant. */
  readonly tzOffsetMinutes: number;
  readonly tzLabel: string;

  readonly scene: string;
  readonly focus: readonly string[];
  readonly conditions: readonly string[];
  readonly place: string;
  readonly origin: string;
  readonly companion: string;
  readonly companions: readonly string[];
  /** The direction faced, in degrees from north. */
  readonly facing?: number | undefined;

  /** A `CastMethod`; a name that isn't one is cast by time. */
  readonly methodKind: string;
  readonly a: number;
  readonly b: number;
  readonly c?: number | undefined;
  readonly upper: number;
  readonly lower: number;
  readonly moving: number;
  /** The question of old text casts; new ones have it in `question`. */
  readonly text: string;
  /** Six sums of three coins, the bottom line first. */
  readonly coins: readonly number[];
  readonly objectNumber: number;
  readonly directionTrigram: number;
  /** The local date of a daily draw: 2024-02-10. */
  readonly anchorDate: string;
  readonly homeTimezone: string;

  readonly pillarDayPolicy?: string | undefined;
  readonly clockPolicy?: string | undefined;
  readonly solarRule?: string | undefined;

  /** Where present, the actions were chosen from a library and stand in the two lists. */
  readonly actionRule?: string | undefined;
  readonly libraryVersion?: string | undefined;
  readonly actionIds: readonly string[];
  readonly actionTexts: readonly string[];
  readonly easeId?: string | undefined;
  readonly eveningQuestionId?: string | undefined;
  readonly eveningQuestionText?: string | undefined;

  /** "now/1" or "daily-seed/2": the sign is drawn from a seed. */
  readonly rule?: string | undefined;
  /** How personal the seed is: 0 not, 1 by birth, 2 by a question. */
  readonly layer?: number | undefined;
  readonly seedId?: string | undefined;
  readonly natalToken?: string | undefined;
  readonly natalPrecision?: string | undefined;
  readonly natalStar?: number | undefined;
  readonly question?: string | undefined;
  readonly hashRule?: string | undefined;
  readonly lunarRule?: string | undefined;

  /** What apparent solar time adds to the clock. */
  readonly solarDeltaSeconds?: number | undefined;
  readonly eotVersion?: string | undefined;
  /** In hundredths of a degree. */
  readonly observerLatE2?: number | undefined;
  readonly observerLonE2?: number | undefined;
  readonly observerSource?: string | undefined;
  readonly placeId?: number | undefined;

  readonly facingReference?: string | undefined;
  readonly facingAccuracy?: number | undefined;
  readonly facingSource?: string | undefined;
  readonly declinationModel?: string | undefined;
}

const plainRequest: Omit<CastingRequest, 'instantMs'> = {
  tzOffsetMinutes: 0,
  tzLabel: 'UTC',
  scene: 'daily',
  focus: [],
  conditions: [],
  place: '',
  origin: '',
  companion: '',
  companions: [],
  methodKind: 'time',
  a: 0,
  b: 0,
  upper: 0,
  lower: 0,
  moving: 0,
  text: '',
  coins: [],
  objectNumber: 0,
  directionTrigram: 0,
  anchorDate: '',
  homeTimezone: '',
  actionIds: [],
  actionTexts: [],
};

/** A cast by time at that instant, but for the fields given. */
export function castingRequest(
  fields: Pick<CastingRequest, 'instantMs'> & Partial<CastingRequest>,
): CastingRequest {
  // Spreading this many fields takes ten times as long in browsers of 2023.
  return Object.assign({}, plainRequest, fields);
}
