import type { AppLanguage } from './app-language.ts';
import type { Text } from './text.ts';
import { languageOfText } from './words/calendar-names.ts';

const withCommas = new Set<AppLanguage>(['en', 'it', 'nl', 'ru', 'tr', 'id', 'th', 'ptBR']);

/** Several texts as a voice reads them, with a breath between them. */
export function joinSpokenParts(text: Text, parts: readonly string[]): string {
  const language = languageOfText(text);
  return parts.join(withCommas.has(language) ? ', ' : language === 'ja' ? '、' : '，');
}
