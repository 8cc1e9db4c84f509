import { contentLanguageOf } from '#l10n/content-language.ts';
import { writesReadings } from '#l10n/language-traits.ts';
import type { FixedMessageKey, Text } from '#l10n/text.ts';
import { languageOfText } from '#l10n/words/calendar-names.ts';
import { hexagramShortTitle } from '#signs/tables/hexagram-meanings.ts';
import { trigramNameFor } from '#signs/tables/hexagram-names.ts';
import { hexagrams } from '#signs/tables/hexagrams.ts';
import type { Trigram, TrigramEntry } from '#signs/tables/trigrams.ts';

type Keys = readonly [
  image: FixedMessageKey,
  things: FixedMessageKey,
  direction: FixedMessageKey,
  shortDirection: FixedMessageKey,
];

// biome-ignore format: a table reads by its columns
const keys: Readonly<Record<Trigram, Keys>> = {
  qian: ['trigramImageHeaven', 'observedThingsQian', 'compassNorthwest', 'compassAbbrNorthwest'],
  dui: ['trigramImageLake', 'observedThingsDui', 'compassWest', 'compassAbbrWest'],
  li: ['trigramImageFire', 'observedThingsLi', 'compassSouth', 'compassAbbrSouth'],
  zhen: ['trigramImageThunder', 'observedThingsZhen', 'compassEast', 'compassAbbrEast'],
  xun: ['trigramImageWind', 'observedThingsXun', 'compassSoutheast', 'compassAbbrSoutheast'],
  kan: ['trigramImageWater', 'observedThingsKan', 'compassNorth', 'compassAbbrNorth'],
  gen: ['trigramImageMountain', 'observedThingsGen', 'compassNortheast', 'compassAbbrNortheast'],
  kun: ['trigramImageEarth', 'observedThingsKun', 'compassSouthwest', 'compassAbbrSouthwest'],
};

const says =
  (column: 0 | 1 | 2 | 3) =>
  (text: Text, { key }: TrigramEntry): string =>
    text(keys[key][column]);

/** What it stands for in nature: "Water". */
export const trigramImage = says(0);

/** 坎, or Khảm where it is written as it is read: as the hexagram that has it twice. */
export function trigramName(text: Text, trigram: TrigramEntry): string {
  const language = languageOfText(text);
  if (!writesReadings(language)) return trigramNameFor(contentLanguageOf(language), trigram);
  const doubled = hexagrams.find(
    ({ upperTrigram, lowerTrigram }) =>
      upperTrigram === trigram.name && lowerTrigram === trigram.name,
  )!;
  return hexagramShortTitle(text, doubled);
}

/** "坎 · Water". */
export const trigramLabel = (text: Text, trigram: TrigramEntry): string =>
  text('dotJoinedPair', { first: trigramName(text, trigram), second: trigramImage(text, trigram) });

/** What among the things around one belongs to the trigram. */
export const observedThings = says(1);
/** The compass point, in full and as an abbreviation. */
export const trigramDirection = says(2);
export const shortTrigramDirection = says(3);

/** "North · 坎". */
export const directionLabel = (text: Text, trigram: TrigramEntry): string =>
  text('dotJoinedPair', {
    first: trigramDirection(text, trigram),
    second: trigramName(text, trigram),
  });
