import type { AppLanguage } from '../app-language.ts';
import type { ContentLanguage } from '../content-language.ts';
import { japaneseWords, traditionalWords } from './han-words.data.ts';

type Convert = (text: string) => string;

const rememberedLength = 16;
const rememberedCount = 2000;

/** Replaces the longest words first, so that a word is read before a character inside it. */
function converterOf(words: Readonly<Record<string, string>>): Convert {
  const pairs = Object.entries(words).sort(([a], [b]) => b.length - a.length);
  const remembered = new Map<string, string>();
  const convert: Convert = (text) =>
    pairs.reduce(
      (result, [word, other]) => (result.includes(word) ? result.replaceAll(word, other) : result),
      text,
    );
  return (text) => {
    if (text.length > rememberedLength) return convert(text);
    let result = remembered.get(text);
    if (result === undefined) {
      result = convert(text);
      if (remembered.size < rememberedCount) remembered.set(text, result);
    }
    return result;
  };
}

let toTraditional: Convert | undefined;
let toJapanese: Convert | undefined;

/**
 * Rewrites the app's own Chinese names for Traditional Chinese and Japanese. It knows their words
 * only: sentences are translated in the message catalogue.
 */
export function convertHanScript(language: ContentLanguage, text: string): string {
  if (language === 'zhHant') {
    toTraditional ??= converterOf(traditionalWords);
    return toTraditional(text);
  }
  if (language === 'ja') {
    toJapanese ??= converterOf(japaneseWords);
    return toJapanese(text);
  }
  return text;
}

/** A Chinese word that stands in every language: only Traditional readers see their own forms. */
export const hanVariant = (
  language: AppLanguage | ContentLanguage | undefined,
  text: string,
): string => (language === 'zhHant' ? convertHanScript('zhHant', text) : text);
