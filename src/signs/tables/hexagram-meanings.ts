import { contentLanguageOf } from '#l10n/content-language.ts';
import { readsHan } from '#l10n/language-traits.ts';
import { factsOf } from '#l10n/line-breaks.ts';
import type { Text } from '#l10n/text.ts';
import { languageOfText } from '#l10n/words/calendar-names.ts';
import { type CastHexagrams, type ChangeTitleOptions, hexagramChangeTitle } from './cast-title.ts';
import { type HexagramEntry, localizedHexagramName } from './hexagrams.ts';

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

/** For a line of text: 乾 for those who know its character, else The Creative. */
export const hexagramCharacterOrTitle = (text: Text, hexagram: HexagramEntry): string =>
  readsHan(languageOfText(text))
    ? localizedHexagramName(contentLanguageOf(languageOfText(text)), hexagram)
    : hexagramShortTitle(text, hexagram);

/** Shorter still, for those who know its character or else its sound: 乾, Qián, Càn, Созидание. */
export function hexagramCharacterOrReading(text: Text, hexagram: HexagramEntry): string {
  const language = languageOfText(text);
  if (readsHan(language)) return localizedHexagramName(contentLanguageOf(language), hexagram);
  const names = factsOf(localizedHexagramDisplayName(text, hexagram)!);
  return names.find((name) => !/\p{Script=Han}/u.test(name))!;
}

/** The same of a sign that changes: 乾 之 泰, Qián → Tài. */
export function hexagramChangeInText(
  text: Text,
  reading: CastHexagrams,
  options?: ChangeTitleOptions,
): string {
  const language = languageOfText(text);
  if (readsHan(language)) return hexagramChangeTitle(contentLanguageOf(language), reading, options);
  const { primary, changed } = reading;
  const fromName = hexagramCharacterOrReading(text, primary);
  if (!changed) return fromName;
  return text('signChangeArrow', { fromName, toName: hexagramCharacterOrReading(text, changed) });
}
