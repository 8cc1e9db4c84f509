import { contentLanguageOf } from '#l10n/content-language.ts';
import { factsOf } from '#l10n/line-breaks.ts';
import type { Text } from '#l10n/text.ts';
import { languageOfText } from '#l10n/words/calendar-names.ts';
import { type HexagramEntry, hexagrams, localizedHexagramName } from './hexagrams.ts';

type Numbered = Pick<HexagramEntry, 'number'>;

/** What a hexagram is called; nothing where readers see the Chinese name itself. */
export const localizedHexagramDisplayName = (
  text: Text,
  { number }: Numbered,
): string | undefined => text.hexagrams[number]?.name;

export const localizedHexagramImage = (text: Text, { number }: Numbered): string =>
  text.hexagrams[number]!.image;

/** One line of advice. */
export const localizedHexagramGloss = (text: Text, { number }: Numbered): string =>
  text.hexagrams[number]!.advice;

/** A hexagram in a paragraph. */
export const hexagramOverviewText = (text: Text, { number }: Numbered): string =>
  text.hexagrams[number]!.overview;

/** The name without its sound, as a voice can say it: The Creative, for 乾. */
export function hexagramShortTitle(text: Text, hexagram: HexagramEntry): string {
  const name = localizedHexagramDisplayName(text, hexagram);
  if (name !== undefined) return factsOf(name).at(-1)!;
  return localizedHexagramName(contentLanguageOf(languageOfText(text)), hexagram);
}

/** The same by the Chinese name; a text that names no hexagram stays as it is. */
export function englishSignName(text: Text, name: string): string {
  const hexagram = hexagrams.find((each) => each.name === name);
  return hexagram ? hexagramShortTitle(text, hexagram) : name;
}
