import { languageTagOf } from './locales.ts';
import type { Text } from './text.ts';

/** As the language writes it: 1.40 or 1,40. Digits are the ones that all its numbers have here. */
export const withDecimals = (text: Text, value: number, count: number): string =>
  new Intl.NumberFormat(languageTagOf(text.localeName), {
    minimumFractionDigits: count,
    maximumFractionDigits: count,
    numberingSystem: 'latn',
    useGrouping: false,
  }).format(value);

/** 1.4 or 1,4 */
export const oneDecimal = (text: Text, value: number): string => withDecimals(text, value, 1);
