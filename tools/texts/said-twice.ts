/*
 * Finds phrases that recur across the texts of one language by sliding a window of fixed length
 * over each sentence. A first pass notes which texts hold each window; a second joins neighbouring
 * shared windows into the longest phrase. The first has to be complete before the second starts,
 * or later texts would be missed.
 */
import { givenTexts, textsByPath } from '../../src/l10n/build/text-folders.ts';
import { textKinds } from './text-kinds.ts';

/** So many words in a row are no accident; Chinese and Japanese are counted in characters. */
const phraseLength = { words: 5, characters: 7 };

const withoutBlanks = /^(zh|ja|th)/;

/** Words or characters without their punctuation, each sentence apart. */
function sentencesOf(text: string, language: string): string[][] {
  // Windows are taken within one of these pieces, so no phrase runs across a comma or a full stop.
  const sentences = text.toLowerCase().split(/[.!?;:。！？；：，、“”「」"()\n]+/u);
  const pieces = withoutBlanks.test(language)
    ? (sentence: string) => [...sentence.replace(/[\s·]/g, '')]
    : (sentence: string) => sentence.match(/[\p{L}\p{M}\p{N}’']+/gu) ?? [];
  return sentences.map(pieces);
}

interface Saying {
  readonly id: string;
  readonly pieces: readonly string[];
}

/** Phrases that stand in more than one text of a language, the longest first. */
export function saidTwice(language: string, kindName: string | undefined): string {
  // Both passes and the joined phrase rely on this same length.
  const length = withoutBlanks.test(language) ? phraseLength.characters : phraseLength.words;
  const joiner = withoutBlanks.test(language) ? '' : ' ';
  const kinds = textKinds.filter(({ name }) =>
    kindName === undefined ? name !== 'messages' : name.startsWith(kindName),
  );
  const sayings: readonly Saying[] = kinds.flatMap((kind) =>
    [...textsByPath(givenTexts(language, kind.name))].flatMap(([id, texts]) =>
      [texts].flat().flatMap((text, place) =>
        sentencesOf(text, language).map((pieces) => ({
          id: `${kind.name} ${id}${typeof texts === 'string' ? '' : ` ${place + 1}`}`,
          pieces,
        })),
      ),
    ),
  );
  const textsWith = new Map<string, Set<string>>();
  const phraseAt = ({ pieces }: Saying, place: number) =>
    pieces.slice(place, place + length).join(joiner);
  // Seven words with a length of 5 give the places 0, 1 and 2; a sentence shorter than the length
  // gives none.
  const placesOf = ({ pieces }: Saying) =>
    Array.from({ length: Math.max(0, pieces.length - length + 1) }, (_, place) => place);
  for (const saying of sayings) {
    for (const place of placesOf(saying)) {
      const phrase = phraseAt(saying, place);
      // A set of ids counts a text once, however often it repeats the phrase itself.
      textsWith.set(phrase, (textsWith.get(phrase) ?? new Set()).add(saying.id));
    }
  }
  const found = new Map<string, ReadonlySet<string>>();
  for (const saying of sayings) {
    const isShared = (place: number) => (textsWith.get(phraseAt(saying, place))?.size ?? 0) > 1;
    const places = placesOf(saying);
    // A run starts where the window before it isn't shared. At place 0 that window is an empty
    // slice, which is never a key, so a run can start there.
    for (const start of places.filter((place) => isShared(place) && !isShared(place - 1))) {
      const end = places.find((place) => place > start && !isShared(place)) ?? places.length;
      // The last shared window starts at end - 1. With start 2, end 4 and length 5 the slice is 2
      // to 8, six words from two windows.
      const phrase = saying.pieces.slice(start, end - 1 + length).join(joiner);
      found.set(phrase, textsWith.get(phraseAt(saying, start))!);
    }
  }
  return [...found]
    .toSorted(([a], [b]) => b.length - a.length)
    .map(([phrase, ids]) => `${phrase}\n    ${[...ids].join(', ')}`)
    .join('\n');
}
