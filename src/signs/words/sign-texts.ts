import { branches, type SexagenaryPair, sexagenaryPairOf } from '#calendar/sexagenary.ts';
import type { AppLanguage } from '#l10n/app-language.ts';
import { contentLanguageOf } from '#l10n/content-language.ts';
import type { Text } from '#l10n/text.ts';
import { languageOfText, stemBranchLabel } from '#l10n/words/calendar-names.ts';
import { chineseNumeral } from '#l10n/words/chinese-numeral.ts';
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
export function signYearText(language: AppLanguage, sign: SignResult): string {
  const { name } = lunarYearPair(sign);
  if (language === 'ar') return `عام \u2066${name}\u2069`;
  if (language === 'id') return `Tahun ${name}`;
  return language === 'en' ? `Year of ${name}` : `${name}年`;
}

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

// biome-ignore format: in the order of the branches
const englishAnimals = ['Rat', 'Ox', 'Tiger', 'Rabbit', 'Dragon', 'Snake', 'Horse', 'Goat',
  'Monkey', 'Rooster', 'Dog', 'Boar'];

/** English readers know the double-hours by their animals. */
export function hourBranchLabel(language: AppLanguage, hour: string): string {
  const branch = (branches as readonly string[]).indexOf(hour.charAt(0));
  return (language === 'en' && englishAnimals[branch]) || hour;
}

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
export function signOrdinalTitle(language: AppLanguage, { reading }: SignResult): string {
  const word = { ja: '箋', zhHant: '籤' }[language as string] ?? '签';
  return `第${chineseNumeral(reading.primary.number)}${word}`;
}

// biome-ignore format: in the order of the branches
const branchKeys =
  ['zi', 'chou', 'yin', 'mao', 'chen', 'si', 'wu', 'wei', 'shen', 'you', 'xu', 'hai'];

/** The header's line once more, for those who don't read Chinese. */
export function cardGlossText(text: Text, sign: SignResult): string | undefined {
  const language = languageOfText(text);
  if (language === 'zhHans' || language === 'zhHant') return undefined;
  const { stem, branch } = lunarYearPair(sign);
  return text('cardSlipCaption', {
    number: sign.reading.primary.number,
    yearName: stemBranchLabel(language, stem, branch),
    branch: branchKeys[sign.calendar.pillars.hourBranch] ?? '',
  });
}
