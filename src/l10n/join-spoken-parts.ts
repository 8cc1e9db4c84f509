import type { AppLanguage } from './app-language.ts';
import type { Text } from './text.ts';
import { languageOfText } from './words/calendar-names.ts';

const commas: Partial<Record<AppLanguage, string>> = {
  zhHans: '，',
  zhHant: '，',
  ja: '、',
  ar: '، ',
};

/** Several texts as a voice reads them, with a breath between them. */
export const joinSpokenParts = (text: Text, parts: readonly string[]): string =>
  parts.join(commas[languageOfText(text)] ?? ', ');
