import { atOpacity, type Color, cssColor } from '#ui/color/color.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import { cinnabarColor, inkBlackColor } from '#ui/skin/skin-tones.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import type { SlipFace } from './slip-face.ts';
import {
  layOutVerticalTitle,
  paintVerticalTitle,
  type VerticalTitleRun,
} from './vertical-title.ts';

const connectorColor: Color = 0xffa39c8f;
const dateColor: Color = 0xff6b655b;
const focusColor: Color = atOpacity(0xffc8a86a, 0.851);

export const slipRadius = 3;
export const slipPaper: Color = 0xfff8f3e9;
export const todaysPaper: Color = 0xfffffdf8;

export const paperOf = ({ isToday }: Pick<SlipFace, 'isToday'>): Color =>
  isToday ? todaysPaper : slipPaper;

/** A slip has little room: letters on it grow no further than this. */
const largestTextScale = 1.3;

export interface SlipLook {
  /** The families of plain text on the page, as CSS lists them. */
  readonly families: string;
  /** Spaces letters apart, as Chinese and Japanese bear it. */
  readonly spaced: boolean;
  readonly textScale: number;
  /** Chosen, beside the sign that is shown. */
  readonly isFocused?: boolean;
}

/** Draws a kept sign as a narrow slip of paper with a hole to hang it by. */
export function paintSlip(pen: Pen, size: Size, face: SlipFace, look: SlipLook): void {
  const textScale = Math.min(look.textScale, largestTextScale);
  const centerX = size.width / 2;
  paintPaper(pen, size, face, look);
  paintHole(pen, centerX);
  if (face.isFavorite) {
    pen.fillStyle = cssColor(cinnabarColor());
    fillCircle(pen, centerX, 25, 3);
  }
  paintVerticalTitle(pen, layOutVerticalTitle(titleRuns(face, textScale)), {
    centerX,
    top: titleTop,
    maxHeight: size.height - titleTop - 46,
  });
  paintDate(pen, size, face, { ...look, textScale });
  paintActions(pen, size, face.actions);
}

/** The paper alone, as it hangs there once its ink is washed off. */
export function paintBareSlip(pen: Pen, { width, height }: Size, face: SlipFace): void {
  pen.fillStyle = cssColor(paperOf(face));
  pen.beginPath();
  pen.roundRect(0, 0, width, height, slipRadius);
  pen.fill();
}

function paintPaper(pen: Pen, size: Size, face: SlipFace, { isFocused }: SlipLook): void {
  paintBareSlip(pen, size, face);
  const border = isFocused ? focusColor : cinnabarColor(face.isToday ? 1 : 0.45);
  const width = isFocused || face.isToday ? 1.5 : 1;
  pen.strokeStyle = cssColor(border);
  pen.lineWidth = width;
  pen.beginPath();
  pen.roundRect(width / 2, width / 2, size.width - width, size.height - width, slipRadius - 0.5);
  pen.stroke();
}

function fillCircle(pen: Pen, x: number, y: number, radius: number): void {
  pen.beginPath();
  pen.arc(x, y, radius, 0, 2 * Math.PI);
  pen.fill();
}

function strokeCircle(pen: Pen, x: number, y: number, radius: number): void {
  pen.lineWidth = 1;
  pen.beginPath();
  pen.arc(x, y, radius - 0.5, 0, 2 * Math.PI);
  pen.stroke();
}

function paintHole(pen: Pen, centerX: number): void {
  pen.strokeStyle = cssColor(cinnabarColor(0.7));
  strokeCircle(pen, centerX, 13, 3);
}

export interface TitleSizes {
  readonly name: number;
  readonly joiner: number;
}

const slipSizes: TitleSizes = { name: 19, joiner: 12 };

export function titleRuns(
  { primary, joiner, changed }: Pick<SlipFace, 'primary' | 'joiner' | 'changed'>,
  textScale: number,
  sizes = slipSizes,
): readonly VerticalTitleRun[] {
  const name = (text: string): VerticalTitleRun => {
    return { text, size: sizes.name * textScale, weight: 700, color: inkBlackColor(), em: 0.18 };
  };
  if (!changed) return [name(primary)];
  const between = { size: sizes.joiner * textScale, weight: 400, color: connectorColor, em: 0.3 };
  return [name(primary), { text: joiner, ...between }, name(changed)];
}

const titleTop = 34;
const dateMargin = 7;

interface CaptionLine {
  readonly text: string;
  readonly size: number;
  readonly em: number;
  readonly color: Color;
  readonly bottom: number;
}

function paintDate(
  pen: Pen,
  { width, height }: Size,
  { date, askedMark, isToday }: SlipFace,
  { families, spaced, textScale }: SlipLook,
): void {
  const room = width - 2 * dateMargin;
  const draw = ({ text, size, em, color, bottom }: CaptionLine) => {
    const letterSpacing = spaced ? size * em : 0;
    pen.font = `${size}px ${families}`;
    pen.letterSpacing = `${letterSpacing}px`;
    // The space behind the last letter belongs to nobody.
    const drawn = pen.measureText(text).width - letterSpacing;
    const scale = Math.min(1, room / drawn);
    pen.save();
    pen.translate(width / 2, bottom);
    pen.scale(scale, scale);
    pen.fillStyle = cssColor(color);
    pen.fillText(text, -drawn / 2, 0);
    pen.restore();
  };
  pen.direction = 'ltr';
  pen.textAlign = 'left';
  pen.textBaseline = 'alphabetic';
  const baseline = height - 30;
  const color = isToday ? cinnabarColor() : dateColor;
  // Hours have longer names where letters aren't spaced.
  const size = (spaced ? 11 : 10) * textScale;
  draw({ text: date, size, em: 0.14, color, bottom: baseline });
  if (askedMark)
    draw({
      text: askedMark,
      size: 8.5 * textScale,
      em: 0.1,
      color: cinnabarColor(),
      bottom: baseline - 13 * textScale,
    });
  pen.letterSpacing = '0px';
}

const dotSize = 7;
const dotStep = dotSize + 5;

function paintActions(pen: Pen, { width, height }: Size, actions: readonly boolean[]): void {
  const y = height - 11 - dotSize / 2;
  const first = width / 2 - ((actions.length - 1) * dotStep) / 2;
  for (const [place, isDone] of actions.entries()) {
    const x = first + place * dotStep;
    pen.fillStyle = cssColor(cinnabarColor());
    pen.strokeStyle = cssColor(inkBlackColor(0.3));
    if (isDone) fillCircle(pen, x, y, dotSize / 2);
    else strokeCircle(pen, x, y, dotSize / 2);
  }
}

const thumbnailSizes: TitleSizes = { name: 12.5, joiner: 8 };

/** A slip in small, beside words that were found on it. */
export function paintSlipThumbnail(
  pen: Pen,
  { width, height }: Size,
  title: Pick<SlipFace, 'primary' | 'joiner' | 'changed'>,
  { day, families }: { readonly day: string; readonly families: string },
): void {
  pen.fillStyle = cssColor(slipPaper);
  pen.strokeStyle = cssColor(cinnabarColor(0.45));
  pen.lineWidth = 1;
  pen.beginPath();
  pen.roundRect(0.5, 0.5, width - 1, height - 1, 2);
  pen.fill();
  pen.stroke();
  pen.fillStyle = cssColor(cinnabarColor());
  fillCircle(pen, width / 2, 6, 1.5);
  const lines = layOutVerticalTitle(titleRuns(title, 1, thumbnailSizes));
  paintVerticalTitle(pen, lines, { centerX: width / 2, top: 10, maxHeight: height - 10 - 12 });
  pen.font = `8px ${families}`;
  pen.fillStyle = cssColor(dateColor);
  pen.textAlign = 'center';
  pen.fillText(day, width / 2, height - 5, width - 4);
}
