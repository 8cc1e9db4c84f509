import type { ClockReading } from '#calendar/clock-reading.ts';
import { dayNumberOf } from '#calendar/gregorian.ts';
import type { SolarTermStatus } from '#calendar/moment.ts';
import { solarTermIndexOf } from '#calendar/solar-terms.ts';
import { joinTexts } from '../join-texts.ts';
import { readsHan } from '../language-traits.ts';
import { factsOf, keepTogether } from '../line-breaks.ts';
import { clockText } from '../names/date-words.ts';
import { solarTermNameOf } from '../names/solar-terms.ts';
import type { Text } from '../text.ts';
import { languageOfText } from './calendar-names.ts';
import { chineseNumeral } from './chinese-numeral.ts';
import { pentadOrdinalLabel, pentadPhenologyName } from './pentads.ts';

/** Thai, Arabic and Vietnamese count the days in digits; the others have the Chinese numeral. */
const daysAsText = (text: Text, days: number): string =>
  ['th', 'ar', 'vi'].includes(languageOfText(text)) ? String(days) : chineseNumeral(days);

/** "Day 4 of Spring Begins", 立春后三日. */
const termDaysAfterText = (text: Text, { current, daysSince }: SolarTermStatus): string =>
  text('periodDayNumber', {
    periodName: solarTermNameOf(text, current),
    daysAfter: daysAsText(text, daysSince),
    dayNumber: daysSince + 1,
  });

/** Between other words its number would count what follows: "3rd hawks". */
function numberedPentad(text: Text, term: string, pentad: number): string {
  const value = pentadPhenologyName(text, solarTermIndexOf(term), pentad);
  const ordinal = pentadOrdinalLabel(text, pentad);
  if (readsHan(languageOfText(text))) return `${ordinal} ${value}`;
  return text('labelValuePair', { label: ordinal.replace(/\.$/, ''), value });
}

/** "Spring Equinox · Day 1 · 1st: The Dark Bird Arrives" */
export function termDayText(
  text: Text,
  { current, daysSince, pentad }: Pick<SolarTermStatus, 'current' | 'daysSince' | 'pentad'>,
): string {
  return joinTexts(text, [
    solarTermNameOf(text, current),
    text('dayOrdinalLabel', { dayNumber: daysSince + 1 }),
    numberedPentad(text, current, pentad),
  ]);
}

/** Where the day stands in the year's terms; on a term's own day, when it begins. */
export function termStatusText(text: Text, status: SolarTermStatus): string {
  const beginsToday = (term: string, start: ClockReading) =>
    text('termBeginsTodayDotted', {
      termName: solarTermNameOf(text, term),
      time: clockText(text, start),
    });
  if (status.nextTermToday) return beginsToday(status.next, status.nextStart);
  if (status.daysSince > 0) return termDaysAfterText(text, status);
  return beginsToday(status.current, status.currentStart);
}

const nearDays = 7;

/** How far the day is into its term, or that the next one is near. */
export function localizedTermCountdown(text: Text, status: SolarTermStatus): string {
  const thai = text.localeName === 'th';
  const name = (term: string) =>
    thai ? factsOf(solarTermNameOf(text, term))[0]! : solarTermNameOf(text, term);
  const today = (term: string) => text('labelToday', { label: name(term) });

  if (status.nextTermToday) return today(status.next);
  if (status.daysSince === 0) return today(status.current);
  if (status.daysToNext <= nearDays) {
    const days =
      dayNumberOf(status.nextStart) - dayNumberOf(status.currentStart) - status.daysSince;
    return thai
      ? text('countdownDaysTo', { target: name(status.next), daysText: String(days), days })
      : text('periodNearing', { periodName: name(status.next) });
  }
  if (!thai) return termDaysAfterText(text, status);
  const days = status.daysSince;
  return text('daysAfterTerm', { termName: name(status.current), daysText: String(days), days });
}

/** The same for a line of its own, where Chinese gives its point more room. */
export function termCountdownLine(text: Text, status: SolarTermStatus): string {
  const line = localizedTermCountdown(text, status);
  return text.localeName === 'zh' ? keepTogether(line.replaceAll('·', ' · ')) : line;
}
