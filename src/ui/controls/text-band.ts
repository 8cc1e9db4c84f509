import type { TextStyle } from '../text/styles.ts';

export interface TextBand {
  /** The upper edge of a mark 28 pixels high. */
  readonly bandTop: number;
  readonly textTop: number;
}

interface TextBandOptions {
  readonly y?: number;
  readonly minimum?: number;
  readonly textScale?: number;
}

const halfBand = 14;

/**
 * Sets a round mark level with the first line of a text. Where the mark would start too high, both
 * move down.
 */
export function placeTextBand(
  { size = 14, height = 1.3 }: Pick<TextStyle, 'size' | 'height'>,
  { y = 0, minimum = 0, textScale = 1 }: TextBandOptions = {},
): TextBand {
  const centre = (size * height * textScale) / 2;
  const top = y + centre - halfBand;
  const shift = Math.max(0, minimum - top);
  return { bandTop: top + shift, textTop: y + shift };
}
