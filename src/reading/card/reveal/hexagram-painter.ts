/*
 * Paints a sign's hexagram line by line and, when the sign has a changed one, that second hexagram
 * to its right with an arrow between them. How far the marking, arrival and turning have come is
 * read from the phases, so one call draws one still moment and an animation is made by calling
 * again with later phases. Nothing is cleared here; the caller provides an empty place whose
 * origin is the upper left corner.
 */
import { clamp, lerp } from '#base/numbers.ts';
import type { SignReading } from '#signs/engine/casting-methods.ts';
import { changedLines } from '#signs/tables/hexagram-lines.ts';
import { atOpacity, type Color, cssColor, mixColors } from '#ui/color/color.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { type RevealPhases, shownWhole } from './reveal-phases.ts';

const ink: Color = 0xff2e2b26;
const red: Color = 0xffa54436;
const gold: Color = 0xffb89b5b;

const barWidth = 40;
const lineHeight = 4;
const linePitch = 8;
const arrowLeft = 60;
const changedLeft = 98;

/** The room that a sign's hexagrams take: one alone, or two with an arrow between them. */
export const hexagramsSize = ({ changed }: Pick<SignReading, 'changed'>) => ({
  width: changed ? changedLeft + barWidth : barWidth,
  height: 5 * linePitch + lineHeight,
});

interface LineLook {
  readonly color: Color;
  readonly x: number;
  readonly y: number;
  /** 0 for a solid line, 1 for a broken one, and between them while it turns. */
  readonly gap: number;
  readonly glow?: number;
}

function paintLine(pen: Pen, { color, x, y, gap, glow = 0 }: LineLook): void {
  const bar = (left: number, right: number) => {
    pen.beginPath();
    pen.roundRect(left, y, right - left, lineHeight, 1);
    pen.fill();
  };
  pen.fillStyle = cssColor(color);
  if (glow > 0.001) {
    pen.shadowColor = cssColor(atOpacity(red, 0.35 * glow));
    // Canvas shadows ignore the current transform, so the blur is multiplied by the pen's
    // horizontal scale to grow with the line.
    pen.shadowBlur = 7 * glow * pen.getTransform().a;
  }
  if (gap === 0) {
    bar(x, x + barWidth);
  } else {
    // Fully broken, a line at x 0 is drawn from 0 to 16 and from 24 to 40; at gap 0.5 the opening
    // is 4 wide instead of 8.
    bar(x, x + barWidth / 2 - 4 * gap);
    bar(x + barWidth / 2 + 4 * gap, x + barWidth);
  }
  // Without this the glow would carry over to the lines painted next.
  pen.shadowColor = 'transparent';
}

function paintArrow(pen: Pen, { arrival }: RevealPhases, fades: boolean): void {
  pen.save();
  pen.translate(arrowLeft, 22);
  pen.scale(fades ? 1 : 0.2 + 0.8 * arrival, 1);
  pen.fillStyle = cssColor(atOpacity(gold, 0.6 * arrival));
  pen.fillRect(0, -0.5, 18, 1);
  pen.fillStyle = cssColor(atOpacity(gold, 0.8 * arrival));
  pen.beginPath();
  pen.moveTo(13, -3.5);
  pen.lineTo(18, 0);
  pen.lineTo(13, 3.5);
  pen.fill();
  pen.restore();
}

/** A sign's hexagrams, as far as they are revealed, from the upper left corner on. */
export function paintHexagrams(
  pen: Pen,
  { lines, movingLines, changed }: SignReading,
  phases: RevealPhases = shownWhole,
  { fades = false }: { readonly fades?: boolean } = {},
): void {
  const { mark, arrival, turn } = phases;
  const after = changedLines(lines, movingLines);
  const hop = 3 * Math.sin(Math.PI * turn);
  for (const [index, isSolid] of lines.entries()) {
    // The first entry is the lowest line: index 0 lands at y 40, index 5 at 0. Moving lines are
    // counted from 1.
    const y = (5 - index) * linePitch;
    const moves = movingLines.includes(index + 1);
    const gap = isSolid ? 0 : 1;
    const glow = moves && !fades ? Math.sin(Math.PI * mark) : 0;
    paintLine(pen, { color: moves ? mixColors(ink, red, mark) : ink, x: 0, y, gap, glow });
    if (!changed || arrival === 0) continue;
    const turns = moves && !fades;
    // The line stays red until turn 0.4 and is ink again at 1; at 0.7 it is halfway.
    const color = turns ? mixColors(red, ink, clamp((turn - 0.4) / 0.6, 0, 1)) : ink;
    paintLine(pen, {
      color: atOpacity(color, arrival),
      x: changedLeft - (fades ? 0 : (1 - arrival) * 16),
      y: y - (turns ? hop : 0),
      gap: lerp(gap, after[index] ? 0 : 1, turn),
    });
  }
  if (changed && arrival > 0) paintArrow(pen, phases, fades);
}
