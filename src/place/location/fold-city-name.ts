import { plainText } from '#base/plain-text.ts';
import { simplifiedPairs } from './city-fold.data.ts';

const simplified = new Map(
  simplifiedPairs
    .trim()
    .split(/\s+/)
    .map((pair) => Array.from(pair) as [string, string]),
);

/** The characters of place names in their Simplified forms. */
function simplifyPlaceName(name: string): string {
  let result = '';
  for (const character of name) result += simplified.get(character) ?? character;
  return result;
}

const hanCharacter = /[\u3400-\u9fff]/;

/** What a name is searched by: lower case, without accents, in Simplified characters. */
export function foldCityName(name: string): string {
  // There are hundreds of thousands of names, and many are empty.
  if (name === '') return name;
  const plain = plainText(name.trim());
  return hanCharacter.test(plain) ? simplifyPlaceName(plain) : plain;
}

/** The marks that few people type in "Xi'an", "St. John's" or "Aix-en-Provence". */
export const withoutNameMarks = (folded: string): string =>
  /['.-]/.test(folded) ? folded.replace(/['.]/g, '').replaceAll('-', ' ') : folded;
