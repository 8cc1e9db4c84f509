/*
 * Draws a water clock on a canvas in fixed coordinates. paintClepsydra paints the picture that
 * belongs to one reading, and paintDrips paints what moves, for a given phase. Both place things
 * by the water level, so the level handed to paintDrips has to come from the same reading, or the
 * ring leaves the water. The small helpers set a path and leave it current, so that a fill can be
 * followed by a stroke of the same shape.
 */
import { branches } from '#calendar/sexagenary.ts';
import { alphaOf, atOpacity, type Color, cssColor } from '#ui/color/color.ts';
import { appTextStyle, kaitiTextStyle } from '#ui/text/styles.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { cachedLinearGradient } from '#ui/texture/shaders.ts';
import { paintTextAt } from '../../painting/paint-words.ts';
import type { ClepsydraPalette } from './clepsydra-palette.ts';
import { type KeReading, keBranch, keRun, waterLevel } from './ke-reading.ts';

type Box = readonly [left: number, top: number, right: number, bottom: number];
/** From the upper left corner, clockwise. */
type Corners = number | readonly [number, number, number, number];

const vesselBox: Box = [352, 140, 461, 346];
const floatRatio = 8 / 107;
/**
 * Must agree with the 1.6 in waterLevel. The hundred parts take 160 units of the rod, and the
 * rod's fixed length in paintRod counts on that.
 */
const keHeight = 1.6;

function trace(pen: Pen, [left, top, right, bottom]: Box, corners: Corners): void {
  // The cast below is for the type alone: roundRect takes a mutable array, and Corners is a
  // readonly tuple.
  pen.beginPath();
  pen.roundRect(left, top, right - left, bottom - top, corners as number | number[]);
}

function stroke(pen: Pen, width: number, color: Color): void {
  pen.lineWidth = width;
  pen.strokeStyle = cssColor(color);
  pen.stroke();
}

function line(pen: Pen, from: readonly [number, number], to: readonly [number, number]): void {
  pen.beginPath();
  pen.moveTo(...from);
  pen.lineTo(...to);
}

function metal(pen: Pen, box: Box, corners: Corners, palette: ClepsydraPalette): void {
  const [a, b, c, d] = palette.vessel;
  trace(pen, box, corners);
  // The gradient runs from the left edge of the box to the right, so y plays no part and a tall
  // box is shaded like a flat one.
  pen.fillStyle = cachedLinearGradient({ x: box[0], y: 0 }, { x: box[2], y: 0 }, [
    [0, a],
    [0.4, b],
    [0.65, c],
    [1, d],
  ]);
  pen.fill();
}

interface Tank {
  readonly lid: Box;
  readonly body: Box;
  readonly radius: number;
  readonly water: readonly [from: number, to: number, y: number];
}

/**
 * Each water line lies inside its body and does not depend on the reading: the tanks look equally
 * full all day.
 */
const tanks: readonly Tank[] = [
  { lid: [86, 31, 182, 49], body: [52, 49, 216, 125], radius: 28, water: [76, 192, 62] },
  { lid: [118, 130, 206, 148], body: [97, 148, 227, 216], radius: 26, water: [116, 208, 160] },
  { lid: [175, 256, 285, 274], body: [140, 274, 320, 344], radius: 28, water: [160, 300, 286] },
];

/** The still clock: three tanks, one below the other, and the vessel that they fill. */
export function paintClepsydra(pen: Pen, palette: ClepsydraPalette, reading: KeReading): void {
  for (const { lid, body, radius, water } of tanks) {
    metal(pen, lid, 8, palette);
    stroke(pen, 0.8, palette.outline);
    metal(pen, body, radius, palette);
    stroke(pen, 0.8, palette.outline);
    line(pen, [water[0], water[2]], [water[1], water[2]]);
    stroke(pen, 1, palette.tankWater);
  }
  metal(pen, [130, 125, 138, 139], [0, 0, 4, 4], palette);
  metal(pen, [158, 216, 166, 230], [0, 0, 4, 4], palette);
  metal(pen, [320, 312, 338, 318], [0, 3, 3, 0], palette);
  // The pipe begins at the right edge of the lowest tank, 320, and ends at 353, one unit inside
  // the vessel's left edge, so no gap shows between them.
  trace(pen, [320, 325, 353, 331], [0, 2, 2, 0]);
  pen.fillStyle = cssColor(palette.pipe);
  pen.fill();
  stroke(pen, 0.8, palette.outline);

  const level = waterLevel(reading);
  paintVessel(pen, palette, level);
  paintRod(pen, palette, reading);
  // The outline comes after water and rod, which would otherwise cover its inner half.
  trace(pen, vesselBox, [0, 0, 18, 18]);
  stroke(pen, 1, palette.outline);
  pen.beginPath();
  pen.moveTo(340, level - 4);
  pen.lineTo(340, level + 4);
  pen.lineTo(349, level);
  pen.fillStyle = cssColor(palette.bright);
  pen.fill();
  line(pen, [349, level], [480, level]);
  stroke(pen, 1.5, palette.bright);
}

function inVessel(pen: Pen, paint: () => void): void {
  // A clip can't be widened again, so save and restore have to enclose it; they also undo the
  // styles that paint sets.
  pen.save();
  trace(pen, vesselBox, [0, 0, 18, 18]);
  pen.clip();
  paint();
  pen.restore();
}

function paintVessel(pen: Pen, palette: ClepsydraPalette, level: number): void {
  const [left, top, right, bottom] = vesselBox;
  inVessel(pen, () => {
    pen.fillStyle = cssColor(atOpacity(palette.vessel[1], 0.04));
    pen.fillRect(left, top, right - left, bottom - top);
    pen.fillStyle = cssColor(palette.water);
    // The water reaches down to 350, past the vessel's bottom at 346; the clip cuts it to the
    // rounded corners.
    pen.fillRect(left, level, right - left, 350 - level);
    pen.beginPath();
    pen.ellipse(406.5, level, 4, 53.5, 0, 0, 2 * Math.PI);
    stroke(pen, 1, palette.bright);
  });
}

/** It rises with the float, so that the present ke is at the water. */
function paintRod(pen: Pen, palette: ClepsydraPalette, reading: KeReading): void {
  // Puts the mark of the present ke exactly at the water. At keRun 50 the level is 314 - 80 = 234
  // and zero is 234 - 80 = 154, so mark 50 lies at 154 + 80 = 234. The rod thus climbs 3.2 units
  // with each ke, twice as fast as the water.
  const zero = waterLevel(reading) - keHeight * keRun(reading);
  const [a, b, c] = palette.rod;
  trace(pen, [392.5, zero - 12, 420.5, zero + 172], 12);
  pen.fillStyle = cachedLinearGradient({ x: 392.5, y: 0 }, { x: 420.5, y: 0 }, [
    [0, a],
    [0.45, b],
    [1, c],
  ]);
  pen.fill();
  stroke(pen, 0.8, palette.outline);
  const numbers = appTextStyle(palette.ticks, { size: 9 });
  // Runs to 100 inclusive, so that the last part has a closing mark too.
  for (let ke = 0; ke <= 100; ke++) {
    const y = zero + keHeight * ke;
    const [from, width, opacity] =
      ke % 10 === 0 ? [413.5, 1, 1] : ke % 5 === 0 ? [416, 0.8, 0.7] : [418, 0.5, 0.4];
    line(pen, [from, y], [420.5, y]);
    stroke(pen, width, atOpacity(palette.ticks, opacity));
    if (ke % 10 === 0) paintTextAt(pen, String(ke), numbers, { x: 424.5, y, anchor: 0 });
  }
  const current = keBranch(reading);
  branches.forEach((branch, place) => {
    // A double-hour is 100 / 12 ke, or 13.33 units, and its label stands at the middle of that
    // stretch: place 0 at zero + 6.67.
    const y = zero + (place + 0.5) * (100 / 12) * keHeight;
    const isCurrent = place === current;
    if (isCurrent) {
      trace(pen, [364.5, y - 7.5, 379.5, y + 7.5], 3);
      pen.fillStyle = cssColor(palette.chip);
      pen.fill();
    }
    const color = isCurrent ? palette.currentLabel : palette.otherLabel;
    paintTextAt(pen, branch, kaitiTextStyle(color, 10), { x: 372, y });
  });
}

/** What moves: two drops, and a ring around the float. The phase runs from 0 to 1 in two seconds. */
export function paintDrips(
  pen: Pen,
  { bright }: ClepsydraPalette,
  level: number,
  phase: number,
): void {
  // Each drop falls twice in one phase. Its opacity follows a sine that is 0 at both ends of the
  // fall, so the jump back to the spout can't be seen.
  const fall = (2 * phase) % 1;
  pen.fillStyle = cssColor(atOpacity(bright, alphaOf(bright) * Math.sin(Math.PI * fall)));
  for (const [x, top, way] of [
    [134, 139, 19],
    [162, 230, 22],
  ] as const) {
    // The square makes the drop gather speed: at phase 0.25 fall is 0.5, and the first drop has
    // come a quarter of its way, to 139 + 4.75 = 143.75.
    const y = top + way * fall * fall;
    pen.beginPath();
    pen.roundRect(x - 3, y - 1.75, 6, 3.5, 1.75);
    pen.fill();
  }
  inVessel(pen, () => {
    const height = 12 + 36 * phase;
    pen.beginPath();
    pen.ellipse(406.5, level, (height * floatRatio) / 2, height / 2, 0, 0, 2 * Math.PI);
    // The ring has faded to nothing at phase 1, which hides its return to the small size.
    stroke(pen, 0.8, atOpacity(bright, 0.4 * (1 - phase)));
  });
}
