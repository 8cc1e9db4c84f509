import { rightToLeftMark } from '#l10n/join-texts.ts';

const rightToLeftLetters = '\\u0591-\\u07FF\\uFB1D-\\uFDFD\\uFE70-\\uFEFC';
const leftToRightLetters =
  'A-Za-z\\u00C0-\\u00D6\\u00D8-\\u00F6\\u00F8-\\u02B8\\u0300-\\u0590\\u0800-\\u1FFF' +
  '\\u2C00-\\uFB1C\\uFDFE-\\uFE6F\\uFEFD-\\uFFFF';

const startsRightToLeft = new RegExp(
  `^[^${leftToRightLetters}${rightToLeftLetters}]*[${rightToLeftLetters}]`,
);
const hasLeftToRight = new RegExp(`[${leftToRightLetters}]`);

/**
 * Estimated by the words: a few foreign names don't turn an Arabic line around. One that was joined
 * of several facts says it by its mark, however many words a city has.
 */
export function isRightToLeftText(text: string): boolean {
  if (text.startsWith(rightToLeftMark)) return true;
  const words = text.split(/\s+/);
  const turned = words.filter((word) => startsRightToLeft.test(word)).length;
  const straight = words.filter(
    (word) =>
      !startsRightToLeft.test(word) && !word.startsWith('http://') && hasLeftToRight.test(word),
  ).length;
  return turned > 0 && turned / (turned + straight) > 0.4;
}

export const textDirectionOf = (text: string): 'rtl' | 'ltr' =>
  isRightToLeftText(text) ? 'rtl' : 'ltr';
