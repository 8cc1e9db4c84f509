/*
 * Gives fill, ring and numeral colours for nine stars, in one set for the paper skin and one
 * shared by all the others. Both tables are turned into finished colours once, when the module
 * loads, so a lookup only picks an array.
 */
import { atOpacity, type Color } from '../color/color.ts';
import type { SkinType } from './skins.ts';

export interface NineStarColors {
  readonly fill: Color;
  readonly ring: Color;
  readonly numeral: Color;
}

/**
 * Each share is the opacity for the colour before it; the numeral has none and is used as it
 * stands.
 */
type Row = readonly [
  fill: Color,
  fillShare: number,
  ring: Color,
  ringShare: number,
  numeral: Color,
];

// biome-ignore format: a table reads by its columns
const onPaper: readonly Row[] = [
  [0xffffffff, 1,    0xff2c2721, 0.4, 0xff2c2721],
  [0xff2e2b26, 0.14, 0xff2e2b26, 0.7, 0xff2e2b26],
  [0xff2f7a73, 0.16, 0xff2f7a73, 0.6, 0xff2f7a73],
  [0xff4a7f40, 0.16, 0xff4a7f40, 0.6, 0xff4a7f40],
  [0xff9a7418, 0.16, 0xff9a7418, 0.6, 0xff8a6612],
  [0xffffffff, 1,    0xff5a6470, 0.4, 0xff4a525c],
  [0xffa5412f, 0.16, 0xffa5412f, 0.6, 0xffa5412f],
  [0xffffffff, 1,    0xff8a6a3a, 0.4, 0xff6b4f28],
  [0xff6e4a8e, 0.16, 0xff6e4a8e, 0.6, 0xff6e4a8e],
];

// biome-ignore format: a table reads by its columns
const onDark: readonly Row[] = [
  [0xffece8de, 0.18, 0xffece8de, 0.6, 0xffece8de],
  [0xff8c877e, 0.18, 0xff8c877e, 0.6, 0xffb5afa4],
  [0xff5fa8a0, 0.18, 0xff5fa8a0, 0.6, 0xff8fcac2],
  [0xff7db072, 0.18, 0xff7db072, 0.6, 0xffa7d29c],
  [0xffe0b84c, 0.18, 0xffe0b84c, 0.6, 0xfff0d48a],
  [0xffd9dce0, 0.18, 0xffd9dce0, 0.6, 0xffe6e9ec],
  [0xffd8604a, 0.18, 0xffd8604a, 0.6, 0xffee9a88],
  [0xffe6dcc8, 0.18, 0xffe6dcc8, 0.6, 0xffefe6d4],
  [0xffa77bc8, 0.18, 0xffa77bc8, 0.6, 0xffc8a6e2],
];

/**
 * The second row on paper, for instance, uses one colour three times: at 0.14 for the fill, at 0.7
 * for the ring and in full for the numeral.
 */
const colorsOf = ([fill, fillShare, ring, ringShare, numeral]: Row): NineStarColors => ({
  fill: atOpacity(fill, fillShare),
  ring: atOpacity(ring, ringShare),
  numeral,
});

/**
 * Star n is at index n - 1, so the order of the rows carries meaning.
 */
const paperStars = onPaper.map(colorsOf);
const darkStars = onDark.map(colorsOf);

/** The colours of the stars 1 to 9, the first star first. */
export const nineStarPalette = (kind: SkinType): readonly NineStarColors[] =>
  kind === 'paper' ? paperStars : darkStars;
