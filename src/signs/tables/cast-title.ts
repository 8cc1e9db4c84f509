/*
 * Joins the names of a cast's hexagrams into one title, in the characters of the reader's
 * language.
 */
import type { ContentLanguage } from '#l10n/content-language.ts';
import { type HexagramEntry, localizedHexagramName } from './hexagrams.ts';

export interface CastHexagrams {
  readonly primary: HexagramEntry;
  /** None when no line moves. */
  readonly changed?: HexagramEntry | undefined;
}

export interface ChangeTitleOptions {
  readonly compact?: boolean;
  readonly joiner?: string;
}

/** 乾 之 泰; without a changed hexagram, the name alone. */
export function hexagramChangeTitle(
  language: ContentLanguage,
  { primary, changed }: CastHexagrams,
  { compact = false, joiner }: ChangeTitleOptions = {},
): string {
  const name = localizedHexagramName(language, primary);
  if (!changed) return name;
  const spaced = language === 'id' ? ' menuju ' : ' 之 ';
  // A joiner that is given wins over compact, even an empty one, as ?? passes over only null and
  // undefined. Compact gives a bare 之 in Indonesian too.
  return name + (joiner ?? (compact ? '之' : spaced)) + localizedHexagramName(language, changed);
}
