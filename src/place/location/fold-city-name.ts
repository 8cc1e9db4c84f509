import { latinLetters, simplifiedPairs } from './city-fold.data.ts';

const simplified = new Map(
  simplifiedPairs
    .trim()
    .split(/\s+/)
    .map((pair) => Array.from(pair) as [string, string]),
);

const folded = new Map<string, string>([
  ...simplified,
  ...Object.entries(latinLetters).flatMap(([plain, letters]) =>
    Array.from(letters, (letter): [string, string] => [letter, plain]),
  ),
  // Phone keyboards write these.
  ['‘', "'"],
  ['’', "'"],
]);

/** What the table doesn't have: Vietnamese letters with two marks, and marks that stand alone. */
const rareMarks = /[\u0300-\u036f\u1e00-\u1eff\u01a0\u01a1\u01af\u01b0]/;
const markedLatin = /(\p{Script=Latin})\p{Mark}+/gu;

const withoutMarks = (text: string): string =>
  rareMarks.test(text) ? text.normalize('NFD').replace(markedLatin, '$1').normalize('NFC') : text;

function replaceFrom(table: ReadonlyMap<string, string>, text: string): string {
  let result = '';
  for (const character of text) result += table.get(character) ?? character;
  return result;
}

/** The characters of place names in their Simplified forms. */
export const simplifyPlaceName = (name: string): string => replaceFrom(simplified, name);

/** What a name is searched by: lower case, without accents, in Simplified characters. */
export function foldCityName(name: string): string {
  // There are hundreds of thousands of names, most of them plain and many empty.
  if (name === '') return name;
  const lower = name.trim().toLowerCase();
  return /^[ -~]*$/.test(lower) ? lower : replaceFrom(folded, withoutMarks(lower));
}
