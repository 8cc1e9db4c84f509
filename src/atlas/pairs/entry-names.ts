/*
 * Gathers the wording for the page of a nayin, a branch or a star from the term tables and the
 * messages. Each kind fills the same set of fields, so the page needs no cases of its own for
 * them. Nayin and branches are indexed from 0 and stars from 1, which decides where 1 is added for
 * display.
 */
import { sexagenaryPairOf } from '#calendar/sexagenary.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import type { FixedMessageKey, Text } from '#l10n/text.ts';
import {
  localizedNayinName,
  localizedNineStarLabel,
  localizedZodiacAnimal,
  pillarName,
} from '#l10n/words/calendar-names.ts';
import { branchEntry, entryNumeral, nayinEntry, nineStarEntry } from '#l10n/words/natal-terms.ts';
import type { NatalFocus } from '#services/atlas-args.ts';

export interface NatalNames {
  /** In the reader's language. */
  readonly name: string;
  /** Under which texts are kept. */
  readonly key: string;
  /** On its picture. */
  readonly caption: string;
  /**
   * The small lines over and under the name: a running number above, and pillars, hours or traits
   * below.
   */
  readonly above: string;
  readonly below: string;
  readonly yearsNote: string;
}

/**
 * Keyed by the character that nayinEntry gives as the element; one outside these five would have
 * no message.
 */
const elements: Readonly<Record<string, FixedMessageKey>> = {
  金: 'fiveElementMetal',
  木: 'fiveElementWood',
  水: 'trigramImageWater',
  火: 'trigramImageFire',
  土: 'fiveElementEarth',
};

// biome-ignore format: a quarter of the day a line
const branchLabels: readonly FixedMessageKey[] = [
  'branchLabelZi', 'branchLabelChou', 'branchLabelYin',
  'branchLabelMao', 'branchLabelChen', 'branchLabelSi',
  'branchLabelWu', 'branchLabelWei', 'branchLabelShen',
  'branchLabelYou', 'branchLabelXu', 'branchLabelHai',
];

/**
 * Messages receive the number both as a written numeral and as a plain number.
 */
const numbered = (index: number) => ({ numberText: entryNumeral(index), number: index });

/**
 * Each nayin covers two neighbouring pairs of the cycle of sixty: index 0 has pairs 0 and 1, index
 * 29 has 58 and 59.
 */
export const pairsOfNayin = (index: number) => [2 * index, 2 * index + 1].map(sexagenaryPairOf);

/** What the page of a nayin, a branch or a star is called, and what stands around its name. */
export function natalNames(text: Text, { kind, index }: NatalFocus): NatalNames {
  if (kind === 'nayin') {
    const { name, element } = nayinEntry(index);
    const pairs = pairsOfNayin(index).map((pair) => pillarName(text, pair));
    return {
      name: localizedNayinName(text, name),
      key: name,
      caption: joinTexts(text, pairs),
      above: text('natalNayinNumber', numbered(index + 1)),
      below: joinTexts(text, [...pairs, text(elements[element]!)]),
      yearsNote: text('natalPillarsNote'),
    };
  }
  if (kind === 'branch') {
    const { branch, animal } = branchEntry(index);
    // The key is the branch character and not the animal's name, so it stays the same in each
    // language.
    return {
      name: localizedZodiacAnimal(text, animal),
      key: branch,
      caption: joinTexts(text, [branch, localizedZodiacAnimal(text, animal)]),
      above: text('natalZodiacNumber', numbered(index + 1)),
      below: text(branchLabels[index]!),
      yearsNote: text('natalZodiacNote'),
    };
  }
  // What is left is a star. Its index is shown as it is, and it also completes the message keys:
  // index 5 reads nineStarTitle5. The cast to 1 just satisfies the key type and doesn't change the
  // value.
  const { name } = nineStarEntry(index);
  return {
    name: localizedNineStarLabel(text, name),
    key: name,
    caption: text(`nineStarTitle${index as 1}`),
    above: text('natalNineStarNumber', numbered(index)),
    below: text(`nineStarTraits${index as 1}`),
    yearsNote: text('natalNineStarNote'),
  };
}
