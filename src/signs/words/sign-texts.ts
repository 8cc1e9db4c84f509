import { type SexagenaryPair, sexagenaryPairOf } from '#calendar/sexagenary.ts';
import type { AppLanguage } from '#l10n/app-language.ts';
import { contentLanguageOf, languageCodeOf } from '#l10n/content-language.ts';
import type { Text } from '#l10n/text.ts';
import { languageOfText, stemBranchLabel } from '#l10n/words/calendar-names.ts';
import { cardOrdinal } from '#l10n/words/card-words.ts';
import { lunarYearName } from '#l10n/words/lunar-dates.ts';
import type { SignResult } from '../engine/sign-result.ts';
import { hexagramChangeTitle } from '../tables/cast-title.ts';
import { hexagramShortTitle } from '../tables/hexagram-meanings.ts';

/**
 * The lunar year's own name, for beside a lunar date: it changes at New Year, the pillar of the
 * year when spring begins.
 */
export const lunarYearPair = ({ calendar }: Pick<SignResult, 'calendar'>): SexagenaryPair =>
  sexagenaryPairOf(calendar.lunarDate.year - 4);

/** 丙午年, or as the language says it. */
export const signYearText = (language: AppLanguage, sign: SignResult): string =>
  lunarYearName(language, lunarYearPair(sign).name);

/** 六月十五 */
export const lunarMonthDayText = ({ calendar: { lunarDate } }: SignResult): string =>
  lunarDate.monthLabel + lunarDate.dayLabel;

/** From where to where; only the place when there is no way between. */
export function fromToText({ input }: Pick<SignResult, 'input'>): string {
  const [origin, place] = [input.origin.trim(), input.place.trim()];
  return origin && place && origin !== place ? `${origin} → ${place}` : place || origin;
}

/** 子 for 子时 */
export const hourBranchOf = ({ calendar }: SignResult): string =>
  calendar.pillars.doubleHour.name.replace(/时$/, '');

/** 乾之姤, The Creative to Coming to Meet. */
export function signListTitle(text: Text, { reading }: SignResult): string {
  const { primary, changed } = reading;
  const language = languageOfText(text);
  if (language !== 'en') return hexagramChangeTitle(contentLanguageOf(language), reading);
  return [primary, changed]
    .flatMap((each) => (each ? hexagramShortTitle(text, each) : []))
    .join(' to ');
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
  const { stem, branch } = lunarYearPair(sign);
  return text('cardSlipCaption', {
    number: sign.reading.primary.number,
    yearName: stemBranchLabel(language, stem, branch),
    branch: branchKeys[sign.calendar.pillars.hourBranch] ?? '',
  });
}
