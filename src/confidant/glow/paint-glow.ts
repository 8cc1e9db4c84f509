/*
 * Turns a light that has already been set into pixels and strokes. The soft glow goes into a
 * coarse mesh of pixels, with its overall opacity worked out apart from it, while the dial is
 * drawn as thin lines and letters whose opacity follows the light at each spot. Both work in the
 * light's own coordinates, but the glow subtracts the free space above it by itself, whereas the
 * dial expects a pen already moved down by that much. Nothing is kept between frames here; the
 * caller owns the mesh and the letters.
 */
import { floorMod, smoothstep } from '#base/numbers.ts';
import { blueOf, cssColor, greenOf, redOf } from '#ui/color/color.ts';
import { letterDrawing, StampSheet } from '#ui/text/stamp-sheet.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import type { AskGlowModel } from './ask-glow-model.ts';
import {
  drawnWidth,
  type GlowLight,
  groundShare,
  lightAt,
  shareOf,
  strengthOf,
} from './glow-light.ts';
import type { GlowPalette } from './glow-palette.ts';

const turn = 2 * Math.PI;

/** In and out once in so many seconds; who wants less motion sees it stand still. */
const breath = ({ isReduced, seconds }: AskGlowModel, periodSeconds: number): number =>
  isReduced ? 0 : Math.sin((seconds * 0.6 * turn) / periodSeconds);

/** So many pixels of the page lie between two points of the light. */
export const meshStep = 8;

/** The opacity of the whole light. Its own picture has all shades, and so no seams. */
export function lightOpacity(
  { brightness, expansion, hush }: GlowLight,
  model: AskGlowModel,
  palette: GlowPalette,
): number {
  const breathes = 1 + 0.0495 * breath(model, 6.5);
  // An open dock raises the light to 1.3 times, full hush lowers it to 0.55; both together give
  // 0.715.
  const grows = (1 + 0.3 * expansion) * (1 - 0.45 * hush);
  return palette.strength * 0.204 * brightness * breathes * grows;
}

/**
 * The soft light itself, one pixel for each point of a mesh over the whole ground, of which the
 * light leaves so much free at the top.
 */
export function paintLight(
  { data, width: columns, height: rows }: ImageData,
  free: number,
  light: GlowLight,
  palette: GlowPalette,
): void {
  const { lights, hush, centreX } = light;
  const reds = palette.colors.map(redOf);
  const greens = palette.colors.map(greenOf);
  const blues = palette.colors.map(blueOf);
  // Worked out once per column, since it doesn't depend on the row. Without hush each side weight
  // is 1; at full hush it falls off as a bell curve, to about 0.37 at 150 pixels from the centre.
  const sides = Array.from({ length: columns }, (_, column) => {
    const aside = (column * meshStep - centreX) / 150;
    return 1 - hush * (1 - Math.exp(-(aside ** 2)));
  });

  // The mesh is used again from frame to frame and the loops below skip dark points, which would
  // otherwise keep their old colour.
  data.fill(0);
  for (let row = 0; row < rows; row++) {
    const y = row * meshStep - free;
    const down = y / light.height;
    // Without hush the light comes up between 0 and 0.62 of its height, at full hush between 0.3
    // and 0.82. Rows in the free space have a negative share and are skipped.
    const ramp = smoothstep(0.3 * hush, 0.2 * hush + 0.62, down);
    if (ramp === 0) continue;
    const ground = groundShare(down);
    for (let column = 0; column < columns; column++) {
      const x = column * meshStep;
      let sum = ground;
      let red = ground * reds[0]!;
      let green = ground * greens[0]!;
      let blue = ground * blues[0]!;
      // Lights and colours are paired by place, so a palette needs at least as many colours as
      // there are lights. The ground shares the first colour.
      for (let place = 0; place < lights.length; place++) {
        const share = shareOf(lights[place]!, x, y);
        sum += share;
        red += share * reds[place]!;
        green += share * greens[place]!;
        blue += share * blues[place]!;
      }
      // Keeps the divisions below away from zero; the point stays transparent.
      if (sum <= 0.0001) continue;
      const at = 4 * (row * columns + column);
      // The colour is an average weighted by share: reds of 100 and 200 with shares 1 and 3 give
      // 175. Brightness goes into the alpha alone, so faint points keep their full hue.
      data[at] = red / sum;
      data[at + 1] = green / sum;
      data[at + 2] = blue / sum;
      data[at + 3] = 255 * strengthOf(sum) * ramp * sides[column]!;
    }
  }
}

/** A circle that lies on its back. */
const lieFlat = 26 / 55;
/**
 * Arcs span 3 degrees and ticks stand 5 degrees apart.
 */
const arcCount = 120;
const tickCount = 72;

/** By tick. South is up, as on an old compass. */
const cardinals: readonly (readonly [tick: number, glyph: string])[] = [
  [54, '午'],
  [18, '子'],
  [36, '卯'],
  [0, '酉'],
];

export type DialLetters = StampSheet<string>;

/**
 * The colour is part of the drawings, so another palette needs new letters; only their opacity is
 * set while stamping.
 */
export const dialLetters = ({ midColor }: GlowPalette, pixelRatio: number): DialLetters =>
  new StampSheet(
    new Map(cardinals.map(([, glyph]) => [glyph, letterDrawing(glyph, midColor, 9)])),
    pixelRatio,
  );

interface Dial {
  readonly light: GlowLight;
  readonly palette: GlowPalette;
  readonly strength: number;
  readonly scale: number;
  readonly radius: number;
  /** By how much it is turned, in radians. */
  readonly rotation: number;
}

/**
 * Angles run clockwise, as y grows downwards. Unturned, tick 54 is at 270 degrees, the top: with a
 * radius of 188 it lies about 83 pixels above the light's centre, 6 − 188 × 26 / 55.
 */
const pointOn = ({ light }: Dial, angle: number, radius: number) => ({
  x: light.centreX + radius * Math.cos(angle),
  y: light.centreY + 6 + radius * Math.sin(angle) * lieFlat,
});

const tickAngle = ({ rotation }: Dial, tick: number): number =>
  rotation + (turn * tick) / tickCount;

/** A dial around the dock, seen where light falls on it. */
export function paintDial(
  pen: Pen,
  light: GlowLight,
  model: AskGlowModel,
  { palette, letters }: { readonly palette: GlowPalette; readonly letters: DialLetters },
): void {
  const { width, tickBoost, expansion, brightness } = light;
  const scale = width / drawnWidth;
  const dial: Dial = {
    light,
    palette,
    strength: palette.strength * (brightness / 1.1) * tickBoost * (1 + 0.35 * expansion),
    scale,
    radius: 188 * scale * (1 + 0.01375 * breath(model, 7)),
    rotation: model.isReduced ? 0.105 : model.phase * 0.035,
  };
  // A clip can only be taken back by restoring the pen, so all drawing of the dial stays between
  // this and the restore.
  pen.save();
  keepOffDock(pen, light);
  pen.lineCap = 'butt';
  paintRing(pen, dial, dial.radius, 1);
  paintRing(pen, dial, dial.radius - 14 * scale, 0.6);
  paintTicks(pen, dial, model);
  paintCardinals(pen, dial, letters);
  pen.restore();
}

/** Nothing is drawn within so many pixels of the dock. */
const dockMargin = 12;

/**
 * A cheap test that spares strokes, without margin or round corners; the clip gives the exact
 * edge.
 */
const isBehindDock = ({ dock: { left, top, right, bottom } }: GlowLight, { x, y }: Point) =>
  x > left && x < right && y > top && y < bottom;

function keepOffDock(pen: Pen, { width, height, dock }: GlowLight): void {
  const { left, top, right, bottom, topRadius, bottomRadius } = dock;
  const corners = [topRadius, topRadius, bottomRadius, bottomRadius];
  pen.beginPath();
  pen.rect(-2, -6, width + 4, height + 12);
  // Under the even-odd rule a point inside both shapes is left out, which cuts a hole for the
  // dock. The radii grow with the margin, 29 to 41 for instance, so the gap is equally wide around
  // the corners.
  pen.roundRect(
    left - dockMargin,
    top - dockMargin,
    right - left + 2 * dockMargin,
    bottom - top + 2 * dockMargin,
    corners.map((radius) => radius + dockMargin),
  );
  pen.clip('evenodd');
}

type Point = ReturnType<typeof pointOn>;

function addLine(pen: Pen, from: Point, to: Point): void {
  pen.moveTo(from.x, from.y);
  pen.lineTo(to.x, to.y);
}

/** Nobody sees a finer difference in so thin a line, and each takes a stroke of its own. */
const ringShades = 40;

/**
 * Arcs of nearly the same opacity are gathered and stroked as one path, which takes at most 32
 * strokes instead of up to 120.
 */
function paintRing(pen: Pen, dial: Dial, radius: number, share: number): void {
  const { light, palette, strength } = dial;
  const arcsByShade = new Map<number, number[]>();
  for (let arc = 0; arc < arcCount; arc++) {
    const middle = pointOn(dial, (turn * (arc + 0.5)) / arcCount, radius);
    if (middle.y > light.height + 2 || middle.y < -2 || isBehindDock(light, middle)) continue;
    const lit = lightAt(light, middle.x, middle.y) ** light.exponent;
    const opacity = lit * strength * 0.9 * share * 0.75;
    if (opacity < 0.015) continue;
    // Rounding up makes 1 the lowest shade, and the pen later takes the middle of the step: an
    // opacity of 0.5 becomes shade 20, drawn at 0.4875.
    const shade = Math.ceil(Math.min(0.8, opacity) * ringShades);
    const alike = arcsByShade.get(shade);
    if (alike) alike.push(arc);
    else arcsByShade.set(shade, [arc]);
  }
  pen.strokeStyle = cssColor(palette.midColor);
  pen.lineWidth = 0.4;
  for (const [shade, arcs] of arcsByShade) {
    pen.globalAlpha = (shade - 0.5) / ringShades;
    pen.beginPath();
    for (const arc of arcs) {
      const [from, to] = [arc, arc + 1].map((end) => (turn * end) / arcCount) as [number, number];
      addLine(pen, pointOn(dial, from, radius), pointOn(dial, to, radius));
    }
    pen.stroke();
  }
}

/** How brightly the light that runs while one waits shows a tick, and the ticks it has passed. */
function sweepAt(growth: number, angle: number): number {
  // The whole part of growth picks one of 13 stations, 15 degrees apart, from the left over the
  // top to the right, and then starts again. The fraction fades in the newest: at 6.15 the head is
  // at the top and half lit.
  const head = Math.PI + ((Math.floor(growth) % 13) * Math.PI) / 12;
  const behind = floorMod(head - angle, turn);
  // Half the distance between major ticks, so the head finds its nearest one however the dial is
  // turned.
  const half = Math.PI / 24;
  if (behind < half || behind > turn - half) return smoothstep(0, 0.3, growth % 1);
  // The trail fades evenly over 105 degrees: a tick 15 degrees behind the head still has about
  // 0.93. Those ahead count as nearly a full turn behind and get 0.
  return Math.max(0, 1 - (behind - half) / ((7 * Math.PI) / 12));
}

function paintTicks(pen: Pen, dial: Dial, { isReduced, growth, flare }: AskGlowModel): void {
  const { light, palette, strength, scale, radius } = dial;
  const colors = { plain: cssColor(palette.midColor), lit: cssColor(palette.lightColor) };
  for (let tick = 0; tick < tickCount; tick++) {
    const isMajor = tick % 3 === 0;
    // Ticks 0, 18, 36 and 54, the ones with letters, are longest.
    const length = (tick % 18 === 0 ? 15 : isMajor ? 9 : 4.5) * scale;
    const angle = tickAngle(dial, tick);
    const start = radius + 2 * scale;
    const middle = pointOn(dial, angle, (start + radius + length) / 2);
    if (middle.y > light.height + 2 || middle.y < -4 || isBehindDock(light, middle)) continue;
    const sweep = isMajor && !isReduced && flare > 0 ? sweepAt(growth, angle) * flare : 0;
    const lit = lightAt(light, middle.x, middle.y) ** light.exponent;
    // The sweep is added rather than multiplied, so a passed tick shows even where hardly any
    // light falls. The sum can exceed 1 and is capped below.
    const opacity = lit * strength * (isMajor ? 1.1 : 0.7) * 0.75 + 0.8 * sweep;
    if (opacity < 0.015) continue;
    pen.globalAlpha = Math.min(1, opacity);
    pen.strokeStyle = sweep > 0.05 ? colors.lit : colors.plain;
    pen.lineWidth = ((isMajor ? 1.3 : 0.9) + 0.5 * sweep) * 0.4;
    const end = radius + length + 4 * scale * sweep;
    pen.beginPath();
    addLine(pen, pointOn(dial, angle, start), pointOn(dial, angle, end));
    pen.stroke();
  }
}

function paintCardinals(pen: Pen, dial: Dial, letters: DialLetters): void {
  const { light, strength, scale, radius } = dial;
  for (const [tick, glyph] of cardinals) {
    // Beyond the longest tick, which ends at 19 even when fully swept.
    const { x, y } = pointOn(dial, tickAngle(dial, tick), radius + 26 * scale);
    if (y >= light.height - 4) continue;
    // The smaller exponent lets letters fade more slowly than ticks where the light is below 1.
    const opacity = lightAt(light, x, y) ** (0.8 * light.exponent) * strength * 0.9 * 0.75;
    if (opacity < 1 / 64) continue;
    pen.globalAlpha = Math.min(0.55, opacity);
    // Saved for each letter, or the shifts would add up from one to the next.
    pen.save();
    pen.translate(x, y);
    letters.stamp(pen, glyph);
    pen.restore();
  }
}
