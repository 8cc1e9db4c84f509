/*
 * Gathers the words that are printed on one calendar page. Names are first computed from the page,
 * then those that came with the frame are laid over them if their locale and date match. That
 * content is of unknown shape and is narrowed field by field. An empty lunar or term label stands
 * for a row that is left out.
 */
import { objectIn, objectsIn } from '#base/json.ts';
import { appLanguageForLocale, appLanguageTag } from '#l10n/app-language.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { readsHan } from '#l10n/language-traits.ts';
import { monthOfYear, weekdayName } from '#l10n/names/date-words.ts';
import { solarTermNameOf } from '#l10n/names/solar-terms.ts';
import type { Text } from '#l10n/text.ts';
import { languageOfText, pillarName } from '#l10n/words/calendar-names.ts';
import { lunarDateText } from '#l10n/words/lunar-dates.ts';
import { pentadOrdinalLabel, pentadPhenologyName } from '#l10n/words/pentads.ts';
import type { DeskContent, DeskFrame } from '#services/desk-frame.ts';
import { doubleHourSpan, doubleHourTextOf } from '../../desk/face-texts.ts';
import type { TearPage } from './tear-page.ts';

/** What is printed on a page of the pad. */
export interface TearLabels {
  readonly month: string;
  readonly weekday: string;
  readonly lunar: string;
  readonly pillars: string;
  readonly term: string;
  readonly pentadOrdinal: string;
  readonly pentad: string;
  readonly doubleHour: string;
}

export function tearLabels(text: Text, page: TearPage, frame: DeskFrame): TearLabels {
  const { date, term, pentad, pillars } = page;
  const { yearPair, monthPair, dayPair } = pillars;
  // The three labels that givenLabels may replace. It is spread last, so its values win, even an
  // empty one: an entry without a written term blanks the computed term.
  const own = {
    term: solarTermNameOf(text, term.name),
    pentad: pentadPhenologyName(text, term.index, pentad),
    lunar: lunarLine(text, page),
  };
  return {
    month: monthOfYear(text, date),
    weekday: weekdayName(text, date),
    pillars: text('facePillarsOfDay', {
      year: pillarName(text, yearPair),
      month: pillarName(text, monthPair),
      day: pillarName(text, dayPair),
    }),
    pentadOrdinal: pentadOrdinalLabel(text, pentad),
    doubleHour: joinTexts(text, [doubleHourTextOf(text, frame), doubleHourSpan(text, frame)], ' '),
    ...own,
    ...givenLabels(text, page, frame.content),
  };
}

function lunarLine(text: Text, { lunarDate }: TearPage): string {
  const language = languageOfText(text);
  if (!lunarDate || language === 'en') return '';
  const date = lunarDateText(text, lunarDate);
  return readsHan(language) ? text('lunarDateCaption', { lunarDate: date }) : date;
}

/** A name that somebody has written; nothing for one that is marked as missing. */
function wordsIn(slot: unknown): string | undefined {
  // The flag must be exactly false; a slot that lacks it counts as missing.
  const { missing, text } = objectIn(slot) ?? {};
  return missing === false && typeof text === 'string' ? text : undefined;
}

/** Names for the day that came with the frame: of use only in the language on screen. */
function givenLabels(
  text: Text,
  { ymd }: TearPage,
  content: DeskContent = {},
): Partial<TearLabels> {
  // Content without a locale fails here too, as undefined equals no tag.
  if (content.locale !== appLanguageTag(appLanguageForLocale(text.localeName))) return {};
  // Of several entries for one day the last one counts.
  const entry = objectsIn(content.tearPages).findLast((page) => page.ymd === ymd);
  if (!entry) return {};
  // If none is found, the computed pentad stays; if one is found without a written name, the label
  // becomes empty.
  const pentad = objectsIn(content.pentads).findLast(({ id }) => id === entry.pentadId);
  const lunar = objectIn(entry.lunar) ?? {};
  const [monthName, dayName] = [wordsIn(lunar.monthName), wordsIn(lunar.dayName)];
  // Half a lunar date is not printed: both names are needed, or the line is empty.
  const isWhole = monthName !== undefined && dayName !== undefined;
  return {
    term: wordsIn(objectIn(entry.term)?.name) ?? '',
    ...(pentad && { pentad: wordsIn(pentad.name) ?? '' }),
    lunar: isWhole ? text('lunarDateCaption', { lunarDate: monthName + dayName }) : '',
  };
}
