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

/** The old name of a line, counted from 1 at the bottom: "Initial Nine", 初九. */
export function localizedLineTitle(text: Text, line: number, isYang: boolean): string {
  if (languageOfText(text) !== 'en') return lineName(line, isYang);
  return `${englishPlaces[line - 1]} ${isYang ? 'Nine' : 'Six'}`;
}

/** By its place alone: "Line 3", 三爻. */
export const linePlaceName = (text: Text, line: number): string =>
  text('hexagramLineLabel', { lineTitle: chineseDigits.charAt(line - 1), lineNumber: line });
