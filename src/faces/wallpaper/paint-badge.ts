/*
 * Strokes a pill-shaped outline around one localized label; the pill grows leftwards from its
 * fixed right edge as the words get longer.
 */
import type { Text } from '#l10n/text.ts';
import { atOpacity, cssColor } from '#ui/color/color.ts';
import type { Skin } from '#ui/skin/skins.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { paintTextAt, sansTextStyle, textWidth } from '../painting/paint-words.ts';

/** A small label that ends at the right; gives the room that it takes. */
export function paintBadge(
  pen: Pen,
  text: Text,
  { ink }: Skin,
  { right, top }: { readonly right: number; readonly top: number },
): number {
  const label = text('natalBirthDate');
  const style = sansTextStyle(text, atOpacity(ink, 0.55), 9.5, 1.5);
  // Seven units stay free on each side, so a label 40 wide gets a pill of 54.
  const width = textWidth(label, style) + 14;
  pen.beginPath();
  pen.roundRect(right - width, top, width, 17, 8.5);
  pen.lineWidth = 0.8;
  pen.strokeStyle = cssColor(atOpacity(ink, 0.35));
  pen.stroke();
  paintTextAt(pen, label, style, { x: right - width / 2, y: top + 8.5 });
  return width;
}
