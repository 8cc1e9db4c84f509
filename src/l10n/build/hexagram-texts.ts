import { hexagrams } from '#signs/tables/hexagrams.ts';
import type { LocaleName } from '../locales.ts';
import type { HexagramTexts } from '../text.ts';
import { givenTexts, type SourceTexts, type TextTree, textsOf, textsOver } from './text-folders.ts';

/**
 * The Chinese picture and advice stand in the table of the hexagrams, since every sign is kept with
 * them. Only readers of other languages need a name besides the Chinese one.
 */
export const hexagramSources = (): SourceTexts => ({
  english: givenTexts('en', 'hexagrams'),
  chinese: textsOver(
    givenTexts('zh-Hans', 'hexagrams'),
    Object.fromEntries(
      hexagrams.map(({ number, image, gloss }) => [number, { image, advice: gloss }]),
    ),
  ),
});

/** What the card says of each hexagram, under its number. */
export function hexagramTextsOf(localeName: LocaleName): Readonly<Record<string, HexagramTexts>> {
  const texts = textsOf(localeName, 'hexagrams', hexagramSources());
  return Object.fromEntries(
    Object.entries(texts).map(([number, all]) => {
      const { name, image, advice, overview } = all as TextTree & HexagramTexts;
      const common = { image, advice, overview };
      return [number, localeName.startsWith('zh') ? common : { name, ...common }];
    }),
  );
}
