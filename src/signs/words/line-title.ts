import type { AppLanguage } from '#l10n/app-language.ts';
import { readsHan } from '#l10n/language-traits.ts';
import type { Text } from '#l10n/text.ts';
import { languageOfText } from '#l10n/words/calendar-names.ts';

const englishPlaces = ['Initial', 'Second', 'Third', 'Fourth', 'Fifth', 'Top'];
const chineseDigits = '初二三四五上';

/** 初九, 六二, 上六: the ends begin with their place, the lines between with their kind. */
export function lineName(line: number, isYang: boolean): string {
  const place = chineseDigits.charAt(line - 1);
  const kind = isYang ? '九' : '六';
  return line === 1 || line === 6 ? place + kind : kind + place;
}

interface LineReadings {
  readonly places: readonly string[];
  readonly yang: string;
  readonly yin: string;
  readonly between: string;
}

/** Where the old names are written as they are read. */
const lineReadings: Partial<Record<AppLanguage, LineReadings>> = {
  ko: { places: ['초', '이', '삼', '사', '오', '상'], yang: '구', yin: '육', between: '' },
  vi: {
    places: ['Sơ', 'nhị', 'tam', 'tứ', 'ngũ', 'Thượng'],
    yang: 'cửu',
    yin: 'lục',
    between: '\u00a0',
  },
};

function readLineName(
  { places, yang, yin, between }: LineReadings,
  line: number,
  isYang: boolean,
): string {
  const words = [places[line - 1]!, isYang ? yang : yin];
  const name = (line === 1 || line === 6 ? words : words.reverse()).join(between);
  return name.charAt(0).toUpperCase() + name.slice(1);
}

/** The old name of a line, counted from 1 at the bottom: "Initial Nine", 初九; else its place. */
export function localizedLineTitle(text: Text, line: number, isYang: boolean): string {
  const language = languageOfText(text);
  if (language === 'en') return `${englishPlaces[line - 1]} ${isYang ? 'Nine' : 'Six'}`;
  const reading = lineReadings[language];
  if (reading) return readLineName(reading, line, isYang);
  return readsHan(language) ? lineName(line, isYang) : linePlaceName(text, line);
}

/** The same behind a word for "line", which its place would say again: "Top Six", 九四 or 4. */
export function lineTitleInSource(text: Text, line: number, isYang: boolean): string {
  const title = localizedLineTitle(text, line, isYang);
  return title === linePlaceName(text, line) ? String(line) : title;
}

/** By its place alone: "Line 3", 三爻. */
export const linePlaceName = (text: Text, line: number): string =>
  text('hexagramLineLabel', { lineTitle: chineseDigits.charAt(line - 1), lineNumber: line });
