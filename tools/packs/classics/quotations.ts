import { traditionalOf } from '../../../src/l10n/build/traditional.ts';
import { simplifiedOf } from './simplified.ts';

export const isHan = (character: string): boolean => /\p{Script=Han}/u.test(character);

export const hanOf = (text: string): string => [...text].filter(isHan).join('');

/** The stretch of a text that says these words, whatever marks stand between them. */
export function stretchSaying(text: string, words: string): readonly [number, number] | undefined {
  const places = [...text].flatMap((character, place) => (isHan(character) ? [place] : []));
  const wanted = hanOf(words);
  const start = hanOf(text).indexOf(wanted);
  if (start < 0) return undefined;
  return [places[start]!, places[start + [...wanted].length - 1]!];
}

const onlyWords = (text: string): string =>
  text
    .toLowerCase()
    .replace(/[^\p{L}\p{M}\p{N}]+/gu, ' ')
    .trim();

/** Whether a text has these words in a row; a quotation has its own marks and capitals. */
export const saysInOtherMarks = (text: string, words: string): boolean =>
  ` ${onlyWords(text)} `.includes(` ${onlyWords(words)} `);

/** Makes Traditional Chinese in which words quoted from an old text stand as they do there. */
export function traditionalQuoting(old: string): (text: string) => string {
  const oldCharacters = [...old].filter(isHan);
  const simplified = hanOf(simplifiedOf(old));
  const quoted = (quotation: string): string => {
    const start = simplified.indexOf(hanOf(quotation));
    if (start < 0) return traditionalOf(quotation);
    const characters = oldCharacters.slice(start).values();
    return [...quotation]
      .map((sign) => (isHan(sign) ? characters.next().value : traditionalOf(sign)))
      .join('');
  };
  return (text) =>
    text
      .split(/(“[^”]*”)/)
      .map((piece) => (piece.startsWith('“') ? quoted(piece) : traditionalOf(piece)))
      .join('');
}
