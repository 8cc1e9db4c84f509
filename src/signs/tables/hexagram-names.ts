/*
 * Names trigrams and hexagrams in the characters of a language, looking words up in small tables
 * and leaving unlisted ones as they are.
 */
import type { ContentLanguage } from '#l10n/content-language.ts';
import { type HexagramEntry, localizedHexagramName } from './hexagrams.ts';
import { type TrigramEntry, trigramByName } from './trigrams.ts';

const japaneseForms: Readonly<Record<string, string>> = {
  兑: '兌',
  离: '離',
  泽: '沢',
  风: '風',
  为: '為',
};
/**
 * The spread comes first so that 泽 ends as 澤 here; the other four forms are the same as in
 * Japanese.
 */
const traditionalForms: Readonly<Record<string, string>> = { ...japaneseForms, 泽: '澤' };

/**
 * Looks up the whole word, not its characters: 兑为泽 would come back unchanged, so longer names are
 * put together from parts converted one by one.
 */
function inCharactersOf(language: ContentLanguage, word: string): string {
  if (language === 'ja') return japaneseForms[word] ?? word;
  if (language === 'zhHant') return traditionalForms[word] ?? word;
  return word;
}

export function trigramNameFor(language: ContentLanguage, { name }: TrigramEntry): string {
  return inCharactersOf(language, name);
}

/** 天, 泽, 火 and so on. */
export function trigramImageWord(language: ContentLanguage, { image }: TrigramEntry): string {
  return inCharactersOf(language, image);
}

/** As the classics call it, from top to bottom: 水雷屯, and 乾为天 for one trigram over itself. */
export function hexagramFullName(language: ContentLanguage, hexagram: HexagramEntry): string {
  const name = localizedHexagramName(language, hexagram);
  const upper = trigramImageWord(language, trigramByName(hexagram.upperTrigram));
  const lower = trigramImageWord(language, trigramByName(hexagram.lowerTrigram));
  // The eight images all differ, so equal ones mean a doubled trigram.
  if (upper !== lower) return `${upper}${lower}${name}`;
  return `${name}${inCharactersOf(language, '为')}${upper}`;
}
