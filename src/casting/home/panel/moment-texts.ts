/*
 * Words a calendar moment as short lines: the four pillars, the double-hour, the moon, and the
 * solar terms around the present one. The functions keep no state and work from the snapshot or
 * term status they are given. Where wording depends on language, it is taken from the text object,
 * and the main fork is whether that language reads Han: if so, names stay in characters, otherwise
 * they are spelled or translated.
 */
import type { ClockReading } from '#calendar/clock-reading.ts';
import type { MomentSnapshot, SolarTermStatus } from '#calendar/moment.ts';
import type { AppLanguage } from '#l10n/app-language.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { readsHan } from '#l10n/language-traits.ts';
import { pointBetween } from '#l10n/line-breaks.ts';
import { clockText, shortDay, withOwnClockMark } from '#l10n/names/date-words.ts';
import { hanVariant } from '#l10n/names/han-script.ts';
import { solarTermNameOf } from '#l10n/names/solar-terms.ts';
import type { Text } from '#l10n/text.ts';
import {
  doubleHourOfBranch,
  languageOfText,
  localizedMoonPhase,
  localizedNayinName,
  pillarName,
} from '#l10n/words/calendar-names.ts';
import { doubleHourPhaseWord } from '#l10n/words/double-hour-phase.ts';
import { lunarDateText } from '#l10n/words/lunar-dates.ts';

const isHan = (text: Text): boolean => readsHan(languageOfText(text));

type Moment = MomentSnapshot;

/**
 * Year, month, day, hour: the written and the spelled line both take their order from here, so
 * they can't differ.
 */
const pairsOf = ({ pillars }: Moment) =>
  [pillars.yearPair, pillars.monthPair, pillars.dayPair, pillars.hourPair] as const;

/**
 * Needs no text object, because the names are printed in characters whatever the app's language.
 */
export const pillarsLine = (moment: Moment): string =>
  pairsOf(moment)
    .map(({ name }) => name)
    .join(pointBetween);

/** The same for a voice that can't read Chinese. */
export const spelledPillarsLine = (text: Text, moment: Moment): string =>
  pairsOf(moment)
    .map((pair) => pillarName(text, pair))
    .join(pointBetween);

const phaseWord = (text: Text, { phase }: Moment['doubleHour']): string =>
  doubleHourPhaseWord(languageOfText(text), phase);

/** The double-hour's span, and in Han script how far it has run. */
export function doubleHourPhaseLine(text: Text, { pillars, doubleHour }: Moment): string {
  const range = withOwnClockMark(text, pillars.doubleHour.range);
  return isHan(text) ? joinTexts(text, [range, phaseWord(text, doubleHour)]) : range;
}

export interface TileLines {
  readonly first: string;
  readonly second: string;
}

/** 未未半 would stand for the first half of the Goat's hour. */
function betweenHourAndPhase(language: AppLanguage, branch: string): string {
  // Japanese puts の after any branch. Elsewhere 未 alone needs a word between, since it also means
  // "not yet": with the phase 未半 the result is 未时未半, the second character in the language's own
  // script variant.
  if (language === 'ja') return 'の';
  return branch === '未' ? hanVariant(language, '时') : '';
}

export function pillarTileLines(text: Text, moment: Moment): TileLines {
  const { dayPair, hourPair, hourBranch } = moment.pillars;
  const nayin = localizedNayinName(text, dayPair.nayin);
  if (isHan(text)) {
    const hour = hourPair.branch + betweenHourAndPhase(languageOfText(text), hourPair.branch);
    return {
      first: text('dayHourCaption', { dayText: dayPair.name, hourText: hourPair.name }),
      second: joinTexts(text, [hour + phaseWord(text, moment.doubleHour), nayin]),
    };
  }
  const dayText = pillarName(text, dayPair);
  const hourText = pillarName(text, hourPair);
  // The rows are the other way round than in Han: the double-hour comes first, the caption of day
  // and hour second.
  return {
    first: joinTexts(text, [doubleHourOfBranch(text, hourBranch), nayin]),
    second: text('dayHourCaption', { dayText, hourText }),
  };
}

/** Tonight's moon and the day of its month. */
export function moonLine(text: Text, { moonPhaseName, lunarDate }: Moment): string {
  const phase = localizedMoonPhase(text, moonPhaseName);
  // Without a lunar date this stays falsy, and joinTexts is given the phase and that empty part.
  const date = lunarDate && (isHan(text) ? lunarDate.dayLabel : lunarDateText(text, lunarDate));
  return joinTexts(text, [phase, date]);
}

const termLine = (text: Text, term: string, start: ClockReading): string =>
  joinTexts(text, [solarTermNameOf(text, term), shortDay(text, start)]);

/** The neighbours of the term that the page's title names. */
export const termLastLine = (text: Text, status: SolarTermStatus): string =>
  status.nextTermToday
    ? termLine(text, status.current, status.currentStart)
    : termLine(text, status.previous, status.previousStart);

export function termNextLine(text: Text, status: SolarTermStatus): string {
  // On a day when the next term begins, the neighbours move one on. With A current, B beginning
  // today and C after it, the two lines give A and C; on other days they give the previous term
  // and the next.
  const [term, start] = status.nextTermToday
    ? [status.afterNext, status.afterNextStart]
    : [status.next, status.nextStart];
  // Joined with a plain space, so that the time reads on from its date.
  return joinTexts(text, [termLine(text, term, start), clockText(text, start)], ' ');
}
