import type { ContentLanguage } from '#l10n/content-language.ts';
import type { HexagramMeaningRow } from './hexagram-meaning-row.ts';
import { englishMeanings } from './hexagram-meanings.en.data.ts';
import { traditionalMeanings } from './hexagram-meanings.zh-hant.data.ts';
import { type HexagramEntry, hexagrams } from './hexagrams.ts';

/** What a hexagram is called and says to readers of other languages than Simplified Chinese. */
export interface HexagramMeaning {
  /** Empty where readers see the Chinese name itself. */
  readonly displayName: string;
  readonly image: string;
  readonly gloss: string;
}

/** Languages without a table of their own read the English one. */
const meanings: Partial<Record<ContentLanguage, readonly HexagramMeaningRow[]>> = {
  en: englishMeanings,
  zhHant: traditionalMeanings,
};

/** Nothing for Simplified Chinese, whose words stand in the hexagram table. */
export function hexagramMeaningFor(
  language: ContentLanguage,
  number: number,
): HexagramMeaning | undefined {
  if (language === 'zh') return undefined;
  const row = (meanings[language] ?? englishMeanings)[number - 1];
  return row && { displayName: row[0], image: row[1], gloss: row[2] };
}

/** Nothing where readers see the Chinese name itself. */
export function localizedHexagramDisplayName(
  language: ContentLanguage,
  { number }: HexagramEntry,
): string | undefined {
  return hexagramMeaningFor(language, number)?.displayName || undefined;
}

export function localizedHexagramImage(language: ContentLanguage, hexagram: HexagramEntry): string {
  return hexagramMeaningFor(language, hexagram.number)?.image ?? hexagram.image;
}

export function localizedHexagramGloss(language: ContentLanguage, hexagram: HexagramEntry): string {
  return hexagramMeaningFor(language, hexagram.number)?.gloss ?? hexagram.gloss;
}

/** The English name alone: The Creative, for 乾. */
export function hexagramShortTitle({ number }: HexagramEntry): string {
  return englishMeanings[number - 1]![0].split(' · ').at(-1)!;
}

/** The same by the Chinese name; a text that names no hexagram stays as it is. */
export function englishSignName(name: string): string {
  const hexagram = hexagrams.find((each) => each.name === name);
  return hexagram ? hexagramShortTitle(hexagram) : name;
}
