/*
 * Paints a round badge: a filled disc, a ring on its edge and a numeral in the middle. The palette
 * of the skin type gives the colours, the badge's size the ring and the letters. The numeral is
 * laid out before it is placed, since its measured size decides where it goes.
 */
import { cssColor } from '../color/color.ts';
import { nineStarPalette } from '../skin/nine-star-palette.ts';
import type { SkinType } from '../skin/skins.ts';
import { layOutParagraph, paintParagraph } from '../text/paragraph.ts';
import { serifTextStyle } from '../text/styles.ts';
import type { Pen } from '../text/text-layout.ts';

const numerals = '一二三四五六七八九';

export const nineStarNumeral = (star: number): string => numerals.charAt(star - 1);

/**
 * Grows with the badge between 44 and 60, so 55 gives 25, then jumps from about 27 to 32.
 */
export const nineStarFontSize = (size: number): number =>
  size >= 60 ? 32 : size <= 44 ? 20 : size / 2.2;

export const nineStarRingWidth = (size: number): number => (size >= 60 ? 1.2 : 1);

interface NineStar {
  readonly star: number;
  readonly size: number;
  readonly kind: SkinType;
}

/** A star's number in its colours, from the upper left corner on. */
export function paintNineStarBadge(pen: Pen, { star, size, kind }: NineStar): void {
  // Stars count from 1; one without colours, such as 0, paints nothing.
  const colors = nineStarPalette(kind)[star - 1];
  if (!colors) return;
  pen.beginPath();
  // The ring straddles this radius: at size 60, 29.4 and half of 1.2 just reach the edge.
  pen.arc(size / 2, size / 2, (size - nineStarRingWidth(size)) / 2, 0, 2 * Math.PI);
  pen.fillStyle = cssColor(colors.fill);
  pen.fill();
  pen.strokeStyle = cssColor(colors.ring);
  pen.lineWidth = nineStarRingWidth(size);
  pen.stroke();
  const style = serifTextStyle(colors.numeral, {
    size: nineStarFontSize(size),
    weight: 500,
    height: 1,
    letterSpacing: 0,
    latin: false,
  });
  const numeral = layOutParagraph({ text: nineStarNumeral(star), style });
  const [x, y] = [(size - numeral.width) / 2, (size - numeral.height) / 2];
  paintParagraph(pen, numeral, { x, y });
}
