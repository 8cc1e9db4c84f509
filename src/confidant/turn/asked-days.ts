/*
 * Puts into words how far apart questions, answers and their sources lie in days. Instants first
 * become local readings, these are compared as calendar days, and the distance picks a word, a
 * number or a lunar date. Both the divider between days and the labels of sources are built on
 * this.
 */
import { type ClockReading, readingAt } from '#calendar/clock-reading.ts';
import { dayNumberOf, type GregorianDate } from '#calendar/gregorian.ts';
import { lunarDateIfKnown } from '#calendar/lunar-date.ts';
import type { DeviceZone } from '#calendar/zone-clock.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import type { Text } from '#l10n/text.ts';
import { lunarDateText } from '#l10n/words/lunar-dates.ts';
import type { SourceChip } from '#store/confidant/message-view.ts';

/**
 * Uses the offset in force at that instant, not the present one, so a time from before a clock
 * change keeps its day and hour.
 */
export const localReading = (zone: DeviceZone, instantMs: number): ClockReading =>
  readingAt(instantMs, zone.offsetMinutesAt(instantMs));

/**
 * Counts dates, not spans of 24 hours: from 23:50 to 00:10 the next day is 1. It is negative if
 * the second date is earlier.
 */
export const daysBetween = (from: GregorianDate, to: GregorianDate): number =>
  dayNumberOf(to) - dayNumberOf(from);

function lunarDayText(text: Text, date: GregorianDate): string | undefined {
  const lunarDate = lunarDateIfKnown(date);
  return lunarDate && lunarDateText(text, lunarDate);
}

/** Stands between questions of different days: "Today · Eleventh Month, Day 12". */
export function dayDividerLabel(text: Text, date: GregorianDate, daysAgo: number): string {
  // A date ahead of the clock counts as today. From two days on the word is false, which leaves
  // the lunar day to speak.
  const word = daysAgo <= 0 ? text('todayWord') : daysAgo === 1 && text('yesterdayWord');
  return joinTexts(text, [word, lunarDayText(text, date)]);
}

/** How long before an answer something was written; nothing for the same day. */
function daysBeforeText(text: Text, date: GregorianDate, answered: GregorianDate) {
  // 3 to 7 days are given as a number, and 8 or more as a lunar day. If that is not known the
  // result is undefined, and sourceLabel uses its undated wording.
  const count = daysBetween(date, answered);
  if (count < 1) return undefined;
  if (count === 1) return text('yesterdayWord');
  if (count === 2) return text('askTwoDaysAgo');
  return count <= 7 ? text('askDaysAgo', { count }) : lunarDayText(text, date);
}

/**
 * For each kind the undated wording comes first, then the one with a place for "when"; sourceLabel
 * relies on this order.
 */
const sourceLabels = {
  asked: ['keepsakeYourQuestion', 'askYourQuestionFrom'],
  note: ['keepsakeYourNote', 'keepsakeYourNoteFrom'],
  photo: ['keepsakeYourPhoto', 'keepsakeYourPhotoFrom'],
} as const;

interface SourceTimes {
  readonly written: GregorianDate;
  readonly answered: GregorianDate;
}

export function sourceLabel(
  text: Text,
  kind: SourceChip['kind'],
  { written, answered }: SourceTimes,
): string {
  const [plain, dated] = sourceLabels[kind];
  const when = daysBeforeText(text, written, answered);
  return when === undefined ? text(plain) : text(dated, { when });
}
