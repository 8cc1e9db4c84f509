import { type SexagenaryPair, yearPairOf } from '#calendar/sexagenary.ts';
import type { AppLanguage } from '#l10n/app-language.ts';
import { contentLanguageOf, languageCodeOf } from '#l10n/content-language.ts';
import { readsHan } from '#l10n/language-traits.ts';
import type { Text } from '#l10n/text.ts';
import { languageOfText, pillarName } from '#l10n/words/calendar-names.ts';
import { cardOrdinal } from '#l10n/words/card-words.ts';
import { shownPlace } from '#l10n/words/example-places.ts';
import type { SignResult } from '../engine/sign-result.ts';
import { hexagramChangeTitle } from '../tables/cast-title.ts';
import { hexagramShortTitle } from '../tables/hexagram-meanings.ts';

/**
 * The lunar year's own name, for beside a lunar date: it changes at New Year, the pillar of the
 * year when spring begins.
 */
export const lunarYearPair = ({ calendar }: Pick<SignResult, 'calendar'>): SexagenaryPair =>
  yearPairOf(calendar.lunarDate.year);

/** 丙午年, Year of Bǐngwǔ. */
export function signYearText(text: Text, sign: SignResult): string {
  const pair = lunarYearPair(sign);
  if (readsHan(languageOfText(text))) return `${pair.name}年`;
  return text('yearOfName', { yearName: pillarName(text, pair) });
}

/** 六月十五 */
export const lunarMonthDayText = ({ calendar: { lunarDate } }: SignResult): string =>
  lunarDate.monthLabel + lunarDate.dayLabel;

/** From where to where; only the place when there is no way between. */
export function fromToText(text: Text, { input }: Pick<SignResult, 'input'>): string {
  const origin = input.origin.trim();
  const place = shownPlace(contentLanguageOf(languageOfText(text)), input.place);
  return origin && place && origin !== place ? `${origin} → ${place}` : place || origin;
}

/** 子 for 子时 */
export const hourBranchOf = ({ calendar }: SignResult): string =>
  calendar.pillars.doubleHour.name.replace(/时$/, '');

/** 乾之姤, The Creative to Coming to Meet. */
export function signListTitle(text: Text, { reading }: SignResult): string {
  const { primary, changed } = reading;
  const language = languageOfText(text);
  if (readsHan(language)) return hexagramChangeTitle(contentLanguageOf(language), reading);
  const fromName = hexagramShortTitle(text, primary);
  if (!changed) return fromName;
  const toName = hexagramShortTitle(text, changed);
  return language === 'en'
    ? `${fromName} to ${toName}`
    : text('signChangeArrow', { fromName, toName });
}

/** 第四十四签 */
export const signOrdinalTitle = (language: AppLanguage, { reading }: SignResult): string =>
  cardOrdinal(language, reading.primary.number);

// biome-ignore format: in the order of the branches
const branchKeys =
  ['zi', 'chou', 'yin', 'mao', 'chen', 'si', 'wu', 'wei', 'shen', 'you', 'xu', 'hai'];

/** The header's line once more, for those who don't read Chinese. */
export function cardGlossText(text: Text, sign: SignResult): string | undefined {
  const language = languageOfText(text);
  if (languageCodeOf(language) === 'zh') return undefined;
  return text('cardSlipCaption', {
    number: sign.reading.primary.number,
    yearName: pillarName(text, lunarYearPair(sign)),
    branch: branchKeys[sign.calendar.pillars.hourBranch] ?? '',
  });
}
