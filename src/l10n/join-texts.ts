import { keepTogether } from './line-breaks.ts';
import type { Text } from './text.ts';

/** Letters in isolates don't tell in which direction a line runs; this does. */
export const rightToLeftMark = '\u200f';

/**
 * One line out of several pieces; those that are missing are left out. Where lines run from the
 * right, each piece is isolated, or numbers and Chinese characters would leave their own words.
 */
export function joinTexts(
  text: Text,
  pieces: readonly (string | false | undefined)[],
  joiner = ' · ',
): string {
  const isolate = text.localeName === 'ar';
  const line = pieces
    .filter((piece) => piece)
    .map((piece) => (isolate ? `\u2068${piece}\u2069` : piece))
    .join(joiner);
  return keepTogether(isolate && line ? rightToLeftMark + line : line);
}
