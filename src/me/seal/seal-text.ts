import type { EditedText } from '#base/limited-text.ts';
import { sealGlyphPattern } from '#ui/controls/seal-glyph.ts';

export const longestSeal = 2;
export const longestName = 24;

export function isValidSealText(text: string): boolean {
  const { length } = [...text.trim()];
  return length >= 1 && length <= longestSeal;
}

/** The first character of a Chinese, Japanese or Korean name; else the initials of two words. */
export function suggestSealText(name: string): string {
  const glyph = [...name].find((character) => sealGlyphPattern.test(character));
  if (glyph) return glyph;
  const words = name.split(/\s+/).filter((word) => word !== '');
  const initials = words.slice(0, longestSeal).map((word) => [...word][0]);
  return initials.join('').toUpperCase();
}

interface Edit {
  readonly before: string;
  readonly written: EditedText;
  /** A keyboard put it together, so that nobody could see that it would be too long. */
  readonly wasComposed: boolean;
}

/** Refuses what would be too long as a whole; of a composed text the beginning stays. */
export function withinCodePoints({ before, written, wasComposed }: Edit, longest: number) {
  const characters = [...written.text];
  if (characters.length <= longest) return written;
  if (wasComposed || [...before].length > longest) {
    const text = characters.slice(0, longest).join('');
    return { text, caret: text.length };
  }
  const added = written.text.length - before.length;
  return { text: before, caret: Math.max(0, written.caret - added) };
}
