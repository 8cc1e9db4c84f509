const msPerLetter = 58;
/** Chinese, Japanese and Korean say in one character what others say in some three letters. */
const dense = /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Hangul}]/gu;

/** How long people take to read a text that they didn't expect. */
export function readingTimeMs(text: string): number {
  const denseLetters = text.match(dense)?.length ?? 0;
  return Math.round((text.length + 2 * denseLetters) * msPerLetter);
}
