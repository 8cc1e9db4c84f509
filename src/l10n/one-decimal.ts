import { languageTagOf } from './locales.ts';
import type { Text } from './text.ts';

/** As the language writes it: 1.4 or 1,4. Digits are the ones that all its numbers have here. */
export const oneDecimal = (text: Text, value: number): string =>
  new Intl.NumberFormat(languageTagOf(text.localeName), {
    minimumFractionDigits: 1,
    maximumFractionDigits: 1,
    numberingSystem: 'latn',
    useGrouping: false,
  }).format(value);
