/*
 * Builds the table of hexagrams from bare data rows and finds entries in it by number. Names are
 * kept in three ways of writing, and the language picks one.
 */
import { ArgumentError } from '#base/argument-error.ts';
import type { ContentLanguage } from '#l10n/content-language.ts';
import type { HexagramTheme } from './hexagram-theme.ts';
import { hexagramRows } from './hexagrams.data.ts';
import type { TrigramName } from './trigrams.ts';

export interface HexagramEntry {
  /** 1 to 64, in King Wen order. */
  readonly number: number;
  readonly name: string;
  readonly japaneseName: string;
  readonly traditionalName: string;
  readonly upperTrigram: TrigramName;
  readonly lowerTrigram: TrigramName;
  /** A picture in four characters: 天行刚健. */
  readonly image: string;
  /** One line of advice. */
  readonly gloss: string;
  readonly themes: readonly [HexagramTheme, HexagramTheme];
}

/**
 * The number comes from the row's place, so moving or inserting a row would renumber those after
 * it.
 */
export const hexagrams: readonly HexagramEntry[] = hexagramRows.map(
  (
    [name, japaneseName, traditionalName, upperTrigram, lowerTrigram, image, gloss, themes],
    index,
  ) => ({
    number: index + 1,
    name,
    japaneseName,
    traditionalName,
    upperTrigram,
    lowerTrigram,
    image,
    gloss,
    themes,
  }),
);

export function hexagramByNumber(n: number): HexagramEntry {
  // Numbers don't wrap round as those of trigrams do: 0 looks at index -1 and 65 at index 64, both
  // find nothing, and the error follows.
  const entry = hexagrams[n - 1];
  if (!entry) {
    throw new ArgumentError(`Hexagrams are numbered 1 to 64, not ${n}`, { name: 'n', value: n });
  }
  return entry;
}

/** The name as the characters of that language write it. */
export function localizedHexagramName(language: ContentLanguage, hexagram: HexagramEntry): string {
  if (language === 'ja') return hexagram.japaneseName;
  if (language === 'zhHant') return hexagram.traditionalName;
  // Every other language, English included, gets this form: 17 is 随 here and 隨 in traditional
  // characters.
  return hexagram.name;
}
