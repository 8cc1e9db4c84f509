import { graphemes } from '#base/graphemes.ts';
import { clamp, floorMod } from '#base/numbers.ts';
import { radiansPerDegree } from '#calendar/angles.ts';
import { atOpacity, type Color, cssColor } from '#ui/color/color.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import type { Skin } from '#ui/skin/skins.ts';
import { checkGlyphCacheLocale, sharedGlyphLayout } from '#ui/text/glyph-cache.ts';
import { appTextStyle, arabicStyleForDirection } from '#ui/text/styles.ts';
import { isRightToLeftText } from '#ui/text/text-direction.ts';
import { layOutText, type Pen, type TextLayout } from '#ui/text/text-layout.ts';
import type { Point } from './coin-stage.ts';

// Angles are degrees clockwise from the top.

export interface DialCaptionsInput {
  readonly skin: Skin;
  readonly left: string;
  readonly leftColour: Color;
  readonly right: string;
  /** How far the moon stands ahead of the sun, in degrees. */
  readonly moonElongation: number;
  /** The colour of the moon's dark side: that of the ground. */
  readonly moonShadow: Color;
  /** From the plate's middle to the nearer edge of the window, where that is closer than the box. */
  readonly sideRoom?: number;
}

interface Arc {
  readonly centre: Point;
  readonly radius: number;
}

interface CaptionPlace {
  readonly anchor: number;
  readonly leastStart?: number;
  readonly endLimit?: number;
}

/** The double-hour on the upper left of the rim, the solar term on the right, the moon between. */
export function paintDialCaptions(pen: Pen, size: Size, input: DialCaptionsInput): void {
  checkGlyphCacheLocale();
  const { width, height } = size;
  const side = Math.min(width, height);
  if (side <= 0) return;
  const scale = side / 402;
  const letters = 12.5 * scale;
  const arc: Arc = {
    centre: { x: width / 2, y: height / 2 },
    radius: (0.92 * side) / 2 + 20 * scale,
  };
  const free = Math.min(width / 2, input.sideRoom ?? width / 2);
  const room = (free - 8 * scale - 0.6 * letters) / arc.radius;
  const reach = room < 1 ? Math.asin(room) / radiansPerDegree : undefined;

  const { skin } = input;
  paintOnArc(pen, arc, input.left, input.leftColour, letters, {
    anchor: 318,
    endLimit: 348,
    ...(reach && { leastStart: 360 - reach }),
  });
  paintOnArc(pen, arc, input.right, skin.accentBright, letters, {
    anchor: 44,
    leastStart: 34,
    ...(reach && { endLimit: reach }),
  });
  paintSmallMoon(pen, pointOn(arc, 30), 5 * scale, input);
}

const pointOn = ({ centre, radius }: Arc, degrees: number): Point => ({
  x: centre.x + radius * Math.sin(degrees * radiansPerDegree),
  y: centre.y - radius * Math.cos(degrees * radiansPerDegree),
});

/** Draws something around a point of the circle, its foot to the middle. */
function standing(pen: Pen, arc: Arc, degrees: number, layout: TextLayout): void {
  const { x, y } = pointOn(arc, degrees);
  pen.save();
  pen.translate(x, y);
  pen.rotate(degrees * radiansPerDegree);
  layout.paint(pen, -layout.width / 2, -layout.height / 2);
  pen.restore();
}

const latin = /[A-Za-z0-9\u0400-\u04ff]/;
const thai = /[\u0e00-\u0e7f]/;
const devanagari = /[\u0900-\u097f]/;

/** What may be set apart from its neighbours without breaking the script. */
function unitsOf(text: string): readonly string[] {
  if (isRightToLeftText(text) || thai.test(text)) return [text];
  return devanagari.test(text) ? (text.match(/\S+\s*/g) ?? []) : graphemes(text);
}

function layOutUnit(unit: string, colour: Color, size: number): TextLayout {
  if (!isRightToLeftText(unit))
    return sharedGlyphLayout(unit, colour, size, { latin: latin.test(unit) });
  return layOutText(
    unit,
    arabicStyleForDirection(appTextStyle(colour, { size, height: 1.2 }), unit),
  );
}

/** Half of what a word is wider than a letter: it is straight and reaches out over its place. */
const overhang = (advance: number): number => Math.max(0, advance / 2 - 1.75);

function paintOnArc(
  pen: Pen,
  arc: Arc,
  text: string,
  colour: Color,
  size: number,
  { anchor, leastStart = Number.NEGATIVE_INFINITY, endLimit }: CaptionPlace,
): void {
  if (text === '') return;
  const units = unitsOf(text);
  const hasLatin = latin.test(text);
  const isMeasured = (unit: string): boolean =>
    units.length === 1 || devanagari.test(text) || (hasLatin && unit.charCodeAt(0) < 0x2e80);
  const degreesOf = (length: number) => length / arc.radius / radiansPerDegree;
  const tracking = hasLatin ? degreesOf(0.02 * size) : units.length === 1 ? 0 : 0.3;

  const layOut = (shrink: number) => {
    const laidOut = units.map((unit) => {
      const layout = layOutUnit(unit, colour, size * shrink);
      const advance = isMeasured(unit) ? degreesOf(layout.width) + tracking : 5 * shrink;
      return { layout, advance };
    });
    const [first, last] = [laidOut[0]!.advance, laidOut.at(-1)!.advance];
    const span = laidOut.reduce((sum, { advance }) => sum + advance, 0) - (first + last) / 2;
    const start = Math.max(anchor - span / 2, leastStart + overhang(first));
    const from = start - overhang(first);
    return { laidOut, start, from, length: overhang(first) + span + overhang(last) };
  };

  let shrink = 1;
  let line = layOut(shrink);
  for (let pass = 0; pass < 2 && endLimit !== undefined; pass++) {
    if (line.length <= 0 || line.from + line.length <= endLimit) break;
    shrink = clamp((shrink * (endLimit - line.from)) / line.length, 0.5, 1);
    line = layOut(shrink);
  }

  let angle = line.start;
  line.laidOut.forEach(({ layout, advance }, place) => {
    if (place > 0) angle += (line.laidOut[place - 1]!.advance + advance) / 2;
    standing(pen, arc, angle, layout);
  });
}

/** Tonight's phase, as seen from the northern half of the Earth. */
function paintSmallMoon(
  pen: Pen,
  { x, y }: Point,
  radius: number,
  { skin, moonElongation, moonShadow }: DialCaptionsInput,
): void {
  const elongation = floorMod(moonElongation, 360);
  const bulge = Math.cos(elongation * radiansPerDegree);
  const lit = cssColor(atOpacity(skin.accentBright, 0.95));
  const shadow = cssColor(moonShadow);
  pen.save();
  pen.beginPath();
  pen.arc(x, y, radius, 0, 2 * Math.PI);
  pen.clip();
  pen.fillStyle = lit;
  pen.fillRect(x - radius, y - radius, 2 * radius, 2 * radius);
  pen.fillStyle = shadow;
  pen.fillRect(elongation < 180 ? x - radius : x, y - radius, radius, 2 * radius);
  pen.beginPath();
  pen.ellipse(x, y, radius * Math.abs(bulge), radius, 0, 0, 2 * Math.PI);
  pen.fillStyle = bulge > 0 ? shadow : lit;
  pen.fill();
  pen.restore();
}
