/*
 * Paints paper cards and their section headings straight onto a canvas pen, in logical units from
 * the upper left corner. The card frame lays the sheen down first, then its lines and the hole
 * over it. A heading measures its text before anything is drawn, because that width sets both its
 * scale and the lines beside it. Colours and line widths stay set on the pen afterwards, so each
 * painter sets its own.
 */
import type { AppLanguage } from '#l10n/app-language.ts';
import type { Color } from '../color/color.ts';
import { cssColor } from '../color/color.ts';
import type { Size } from '../layout/device-layout.ts';
import { cinnabarColor, inkBlackColor } from '../skin/skin-tones.ts';
import { applyTextStyle, appTextStyle, type TextStyle, uiLetterSpacing } from '../text/styles.ts';

type Pen = CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D;

export const paperCardWidth = 334;
const paperCardRadius = 6;
const frameInset = 10;
const holeTop = 22;
const holeRadius = 4;
const gold: Color = 0xffb89b5b;

/** Paper with the light of a window on its upper left. */
export function paintPaperSheen(
  pen: Pen,
  { width, height }: Size,
  { radius, color = '#fcf8f0' }: { readonly radius: number; readonly color?: string },
): void {
  const light = pen.createRadialGradient(
    0.28 * width,
    0.06 * height,
    0,
    0.28 * width,
    0.06 * height,
    0.9 * Math.min(width, height),
  );
  // The light is gone at 0.6 of the radius: on a sheet of 100 by 200 that is 54 of 90.
  light.addColorStop(0, 'rgb(255 255 255 / 0.55)');
  light.addColorStop(0.6, 'rgb(255 255 255 / 0)');
  pen.beginPath();
  pen.roundRect(0, 0, width, height, radius);
  // The colour must come first, as the translucent light only brightens what lies under it.
  for (const fill of [color, light]) {
    pen.fillStyle = fill;
    pen.fill();
  }
}

function strokeInside(pen: Pen, { width, height }: Size, inset: number, line: number): void {
  pen.lineWidth = line;
  pen.beginPath();
  // A stroke is centred on its path, so half of it is added to keep the whole line within the
  // inset: 10 and a line of 1 give 10.5.
  const edge = inset + line / 2;
  pen.roundRect(edge, edge, width - 2 * edge, height - 2 * edge, Math.max(0, 2 - line / 2));
  pen.stroke();
}

/** The sheet that cards are printed on: a double red line and the hole it hangs by. */
export function paintPaperCardFrame(pen: Pen, size: Size): void {
  paintPaperSheen(pen, size, { radius: paperCardRadius });
  pen.strokeStyle = cssColor(cinnabarColor(0.42));
  strokeInside(pen, size, frameInset, 1);
  pen.strokeStyle = cssColor(cinnabarColor(0.28));
  pen.lineWidth = 0.5;
  // Past the outer line of 1 and a gap of 3, plus half of this line's own 0.5: 14.25.
  const inner = frameInset + 1 + 3 + 0.25;
  pen.strokeRect(inner, inner, size.width - 2 * inner, size.height - 2 * inner);

  pen.beginPath();
  pen.arc(size.width / 2, holeTop + holeRadius, holeRadius - 0.5, 0, 2 * Math.PI);
  pen.fillStyle = cssColor(inkBlackColor(0.06));
  pen.fill();
  pen.strokeStyle = cssColor(cinnabarColor(0.65));
  pen.lineWidth = 1;
  pen.stroke();
}

export const goldHeadingStyle = (language: AppLanguage, color = gold): TextStyle =>
  appTextStyle(color, {
    language,
    size: 11.5,
    height: 1.5,
    letterSpacing: uiLetterSpacing(language, 11.5, 0.22),
  });

const widestHeading = 220;

interface SectionHeading {
  readonly text: string;
  readonly language: AppLanguage;
  /** Gold unless told otherwise. */
  readonly color?: Color;
}

/** A golden heading between two lines, in the middle of the height that it is given. */
export function paintSectionHeading(
  pen: Pen,
  { width, height }: Size,
  { text, language, color }: SectionHeading,
): void {
  const style = goldHeadingStyle(language, color);
  pen.save();
  applyTextStyle(pen, style);
  const spacing = style.letterSpacing ?? 0;
  // The measured width includes the spacing after the last letter, which would push the heading
  // off centre.
  const natural = pen.measureText(text).width - spacing;
  // Long headings shrink and short ones are never enlarged: 275 wide gives 0.8, and on a card of
  // 334 each side line is then 47 long, 10 away from the text.
  const scale = Math.min(1, widestHeading / natural);
  const line = Math.max(0, (width - natural * scale) / 2 - 10);
  pen.textAlign = 'left';
  pen.textBaseline = 'middle';
  pen.translate((width - natural * scale) / 2, height / 2);
  pen.scale(scale, scale);
  pen.fillText(text, 0, 0);
  // Drops the shift and scale of the text; the side lines are reckoned in the untouched
  // coordinates.
  pen.restore();
  pen.fillStyle = 'rgb(184 155 91 / 0.35)';
  pen.fillRect(0, height / 2 - 0.5, line, 1);
  pen.fillRect(width - line, height / 2 - 0.5, line, 1);
}
