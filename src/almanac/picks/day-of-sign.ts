/*
 * Flattens a computed sign into one record of facts that cards can be matched against. Its input,
 * calendar and reading each supply some, and the helpers for zones, seasons and hours derive the
 * rest.
 */
import type { Hemisphere } from '#calendar/ambient-sky.ts';
import { twoDigits } from '#calendar/gregorian.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { trigrams } from '#signs/tables/trigrams.ts';
import {
  bucketAt,
  type GuidanceBucket,
  hemisphereForZone,
  regionForZone,
  type Season,
  seasonFor,
} from './day-facts.ts';

/** What the cards of the library are matched against. */
export interface DayFacts {
  readonly instantMs: number;
  readonly scene: string;
  /** Month and day: "08-15". */
  readonly solarDay: string;
  readonly lunarDay: string;
  /**
   * A leap month bears the number of the month it follows, so `lunarDay` alone can't tell the two
   * apart.
   */
  readonly inLeapMonth: boolean;
  readonly region: string | undefined;
  readonly bucket: GuidanceBucket;
  readonly hemisphere: Hemisphere | undefined;
  readonly season: Season | undefined;
  readonly term: string;
  /**
   * What the request asks for, or the themes of the primary reading when it asks for nothing.
   */
  readonly focus: readonly string[];
  readonly changedThemes: readonly string[];
  /**
   * In the order of the trigram table, not upper before lower; a trigram that is doubled gives a
   * single key.
   */
  readonly trigramKeys: readonly string[];
  /**
   * Taken from the last character of the day's nayin: 海中金 ends in 金 and gives `metal`. Any other
   * ending gives undefined.
   */
  readonly element: string | undefined;
  /**
   * The conditions of the cast, with `phone` added to every one.
   */
  readonly satisfiedNeeds: readonly string[];
  readonly textLanguage: string;
}

export interface DayFactsOptions {
  readonly hemisphere: Hemisphere | undefined;
  readonly textLanguage: string;
}

/** As the packs name the five elements. */
export const elementKeys: Readonly<Record<string, string>> = {
  金: 'metal',
  木: 'wood',
  水: 'water',
  火: 'fire',
  土: 'earth',
};

const monthDay = ({ month, day }: { month: number; day: number }): string =>
  `${twoDigits(month)}-${twoDigits(day)}`;

export function dayFactsOf(
  { input, calendar, reading }: SignResult,
  { hemisphere: known, textLanguage }: DayFactsOptions,
): DayFacts {
  const { civil, lunarDate, pillars, solarTerm, solarLongitude } = calendar;
  const { primary, changed } = reading;
  // A hemisphere from the caller wins. Otherwise the home zone decides, and `||` moves on to the
  // label when that zone is empty. The region below asks in the opposite order, the label first.
  const hemisphere = known ?? hemisphereForZone(input.homeTimezone || input.tzLabel);
  return {
    instantMs: input.instantMs,
    scene: input.scene,
    solarDay: monthDay(civil),
    lunarDay: monthDay(lunarDate),
    inLeapMonth: lunarDate.isLeapMonth,
    region: regionForZone(input.tzLabel) ?? regionForZone(input.homeTimezone),
    bucket: bucketAt(civil.hour * 60 + civil.minute),
    hemisphere,
    season: seasonFor(hemisphere, solarLongitude),
    term: solarTerm.current,
    focus: input.focus.length > 0 ? input.focus : primary.themes,
    changedThemes: changed?.themes ?? [],
    trigramKeys: trigrams
      .filter(({ name }) => name === primary.upperTrigram || name === primary.lowerTrigram)
      .map(({ key }) => key),
    element: elementKeys[pillars.dayPair.nayin.slice(-1)],
    satisfiedNeeds: [...input.conditions, 'phone'],
    textLanguage,
  };
}
