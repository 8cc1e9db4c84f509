/*
 * Builds the texts shown for a day, and the longest line that a layout has to hold. Both go
 * through nayinLine, so the reserved text is put together exactly as the real one. The date, day
 * pillar and lunar date follow from the calendar date alone; only the year pillar needs an
 * instant, which the clock supplies.
 */
import { readingOn } from '#calendar/clock-reading.ts';
import { dayNumberOf, type GregorianDate } from '#calendar/gregorian.ts';
import { lunarDateFromGregorian } from '#calendar/lunar-date.ts';
import { computePillars } from '#calendar/pillars.ts';
import { dayPairIndex, nayinNames, sexagenaryPairOf } from '#calendar/sexagenary.ts';
import type { ZoneClock } from '#calendar/zone-clock.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { longDate, weekdayInLine } from '#l10n/names/date-words.ts';
import type { Text } from '#l10n/text.ts';
import { localizedNayinName, pillarName } from '#l10n/words/calendar-names.ts';
import { lunarDateText } from '#l10n/words/lunar-dates.ts';
import type { LunarDay } from '#l10n/words/lunar-words.ts';

/** What stands below the sky of a day. */
export interface DayReadoutLabels {
  readonly dateLine: string;
  readonly dayPillar: string;
  readonly nayinLine: string;
  readonly yearLine: string;
}

const nayinLine = (text: Text, nayin: string, date: LunarDay): string =>
  joinTexts(text, [localizedNayinName(text, nayin), lunarDateText(text, date)]);

/**
 * Counts string length, not drawn width. On a tie the earlier entry stays, and an empty list would
 * throw, as reduce has no starting value.
 */
const longest = <Thing>(things: readonly Thing[], wordsOf: (thing: Thing) => string): Thing =>
  things.reduce((a, b) => (wordsOf(b).length > wordsOf(a).length ? b : a));

/**
 * Twenty-four sample dates: months 1 to 12, first plain and then leap. The day is 28 in all of
 * them, so they differ only in how the month is worded.
 */
const lunarMonths = [false, true].flatMap((isLeapMonth) =>
  Array.from({ length: 12 }, (_, place) => ({ month: place + 1, day: 28, isLeapMonth })),
);

/** What the lines of every day have to leave room for. */
export const longestNayinLine = (text: Text): string =>
  nayinLine(
    text,
    longest(nayinNames, (name) => localizedNayinName(text, name)),
    longest(lunarMonths, (date) => lunarDateText(text, date)),
  );

/** Also for a date that a zone has skipped. */
export function buildDayReadoutLabels(
  text: Text,
  date: GregorianDate,
  clock: ZoneClock,
): DayReadoutLabels {
  // Noon stands for the whole date, well away from either midnight.
  const noonMs = clock.fromLocal(readingOn(date, 12));
  const { yearPair } = computePillars(noonMs, clock.offsetMinutesAt(noonMs));
  // Taken from the day number without the clock, so a date that the zone skipped still gets its
  // own pair in the cycle of sixty.
  const dayPair = sexagenaryPairOf(dayPairIndex(dayNumberOf(date)));
  const lunar = lunarDateFromGregorian(date.year, date.month, date.day);
  return {
    dateLine: text('dayDateWeekday', {
      date: longDate(text, date),
      weekday: weekdayInLine(text, date),
    }),
    dayPillar: dayPair.name,
    nayinLine: nayinLine(text, dayPair.nayin, lunar),
    yearLine: text('natalYearPillar', { pillar: pillarName(text, yearPair) }),
  };
}
