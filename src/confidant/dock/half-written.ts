/** Pinyin, kana and the like stand for a word that is still to be chosen. */
const letterByLetter = /[\p{Script=Latin}\p{Script=Hiragana}\p{Script=Bopomofo}]/u;

/**
 * Whether the letters that a keyboard holds are only on their way to a word. On some phones it holds
 * each word until it is written, an English one too.
 */
export const isHalfWritten = (held: string, holdsEachWord: boolean): boolean =>
  !holdsEachWord && letterByLetter.test(held);
