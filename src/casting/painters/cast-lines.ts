/*
 * Draws the parts of a cast that change from moment to moment: the line positions, the finished
 * figure with its name, the lit trigrams, the veil and the light in the hub. The exported painters
 * read a `CastFrame` and keep nothing between calls, so a picture follows from its frame and the
 * plate alone. The share by which a line has gathered decides whether the ring pass or the stacked
 * pass draws it, and both hand it to one glyph painter. The veil covers trigrams that were lit
 * before it, so it calls their painter again once it has filled.
 */
import { clamp, floorMod, lerp } from '#base/numbers.ts';
import type { ContentLanguage } from '#l10n/content-language.ts';
import { hexagramForLines } from '#signs/tables/hexagram-lines.ts';
import { localizedHexagramName } from '#signs/tables/hexagrams.ts';
import { type TrigramEntry, trigrams } from '#signs/tables/trigrams.ts';
import { alphaOf, atOpacity, type Color, cssColor } from '#ui/color/color.ts';
import { cubic } from '#ui/motion/curves.ts';
import { cachedRadialGradient } from '#ui/texture/shaders.ts';
import type { CastFrame } from './cast-frame.ts';
import { paintCentredText, type Region } from './plate-labels.ts';
import { fillCircle, strokeCircle } from './plate-look.ts';
import type { PlatePainting } from './plate-painting.ts';
import { hubRadius, plateRing, plateTrigramOrder, plateUnits } from './plate-rings.ts';

/**
 * Canvas angles start at the right and grow clockwise, so a quarter turn back points up.
 */
const top = -Math.PI / 2;
const black: Color = 0xff000000;
const movingMark: Color = 0xffa54436;
const toFigure = cubic(0.645, 0.045, 0.355, 1);

const isYang = (value: number): boolean => value === 7 || value === 9;
const lineIsMoving = (value: number): boolean => value === 6 || value === 9;
const share = (value: number): number => clamp(value, 0, 1);
/**
 * Multiplies the alpha the colour already has, so a translucent skin colour stays translucent at
 * opacity 1.
 */
const faded = (colour: Color, opacity: number): Color =>
  atOpacity(colour, alphaOf(colour) * opacity);

/**
 * Only solid or broken counts here, so 9, 8, 7 finds the same trigram as 7, 8, 7. Callers may pass
 * the slice of an unfinished cast: with fewer than three values the result is undefined, and that
 * check also covers the `!` below.
 */
function trigramForLines(values: readonly number[]): TrigramEntry | undefined {
  if (values.length < 3) return undefined;
  return trigrams.find(({ lines }) =>
    lines.every((line, place) => line === isYang(values[place]!)),
  );
}

/** The name of the hexagram that six lines have made. */
export function castHexagramName(
  { lines }: CastFrame,
  language: ContentLanguage | undefined = 'zh',
): string | undefined {
  // Moving lines count as what they are now, 9 as solid and 6 as broken, so this names the figure
  // that was cast and not the one it changes into.
  if (lines.length < 6) return undefined;
  return localizedHexagramName(language, hexagramForLines(lines.slice(0, 6).map(isYang)));
}

/**
 * The six lines around the hub, the sixth at the top, and from there on their way to the figure in
 * the middle. What is still on the ring and what has left it are two passes, as the hub lies
 * between them.
 */
export function paintLinePositions(
  painting: PlatePainting,
  frame: CastFrame,
  pass: 'ring' | 'stacked',
): void {
  const { pen, place, look, plate } = painting;
  const { centre, unit } = place;
  const ring = plateRing(0);
  const visible = share(frame.visibility);
  // Values after the sixth are ignored, here and in `paintLineGlyph`, which must agree on which
  // line is the newest.
  const count = Math.min(frame.lines.length, 6);
  const still = frame.reducedMotion;

  for (let position = 0; position < 6; position++) {
    const line = 5 - position;
    const angle = plate.ringRadians[5] + top + (position * Math.PI) / 3 + frame.rotation;
    const x = centre.x + ring.labelRadius * unit * Math.cos(angle);
    const y = centre.y + ring.labelRadius * unit * Math.sin(angle);
    const presence = line >= count ? 0 : line === count - 1 ? share(frame.newestProgress) : 1;
    // On a scale of 520 each line travels for 270 and starts 50 after the one below. The first
    // arrives at a gather of about 0.52, and the sixth leaves at about 0.48 and arrives at exactly
    // 1.
    const gathered = presence > 0 && frame.gather > 0 ? gatheredShare(frame, line) : 0;
    const way = still || gathered === 0 || gathered === 1 ? gathered : toFigure(gathered);
    const glyph = { line, opacity: visible, boost: 1, length: 20, thickness: 5, gap: 3.5 };

    if (pass === 'ring') {
      // The ring's label gives way to the line and returns as the line leaves. With everything
      // else at 1, a fully gathered line leaves `hidden` at 0.45, so its label comes back to 0.55;
      // at an emphasis scale of 0 it comes back fully.
      const hidden = visible * presence * (1 - gathered * lerp(1, 0.55, frame.emphasisScale));
      const label = share(1 - hidden);
      if (label > 0) {
        pen.save();
        pen.translate(x, y);
        const colour = atOpacity(look.skin.ink, ring.labelOpacity * label);
        paintCentredText(pen, ring.labels[position]!, colour, ring.labelSize * unit);
        pen.restore();
      }
      // A line that has set out belongs to the stacked pass. Under reduced motion it does not
      // travel: this pass fades it out on the ring while the other fades it in at its target.
      if (presence > 0 && (gathered <= 0 || still)) {
        const opacity = visible * (still ? 1 - way : 1);
        paintLineGlyph(painting, frame, { ...glyph, x, y, rotation: angle - top, opacity });
      }
    } else if (gathered > 0 && presence > 0) {
      const target = { x: centre.x, y: centre.y + (28.5 - 15 * (line + 1)) * unit };
      // Brings the angle into the half turn on either side of zero, so the line levels out the
      // short way. At 300 degrees it turns from -60 to 0 instead of going back through 300.
      const turned = Math.PI - floorMod(Math.PI - (angle - top), 2 * Math.PI);
      paintLineGlyph(painting, frame, {
        line,
        x: still ? target.x : lerp(x, target.x, way),
        y: still ? target.y : lerp(y, target.y, way),
        rotation: still ? 0 : turned * (1 - way),
        length: 20 + 20 * way,
        thickness: 5 + way,
        gap: 3.5 + 1.5 * way,
        opacity: visible * frame.emphasisScale * (still ? way : 1),
        boost: 1 + 0.15 * way,
      });
    }
  }
  if (pass === 'stacked') paintFigureName(painting, frame, visible);
}

/** Each line sets out a little after the one below it. */
const gatheredShare = ({ gather, reducedMotion }: CastFrame, line: number): number =>
  share(reducedMotion ? gather : (520 * gather - 50 * line) / 270);

function paintFigureName(
  { pen, place, look, plate }: PlatePainting,
  frame: CastFrame,
  visible: number,
) {
  const name = castHexagramName(frame, plate.language);
  const opacity = 0.95 * frame.nameReveal * visible * frame.emphasisScale;
  if (name === undefined || opacity <= 0) return;
  pen.save();
  pen.translate(place.centre.x, place.centre.y + 59.5 * place.unit);
  paintCentredText(pen, name, faded(look.skin.accentBright, opacity), 40 * place.unit);
  pen.restore();
}

/**
 * The position is in the pen's coordinates, while the sizes are in plate units and are scaled when
 * the glyph is drawn.
 */
interface LineGlyph {
  readonly line: number;
  readonly x: number;
  readonly y: number;
  readonly rotation: number;
  /** Half the line's length, its thickness and half the gap of a broken one, in plate units. */
  readonly length: number;
  readonly thickness: number;
  readonly gap: number;
  readonly opacity: number;
  readonly boost: number;
}

/** One line of a hexagram; the newest grows from its middle and then gets its mark. */
function paintLineGlyph(
  { pen, place: { unit }, look }: PlatePainting,
  frame: CastFrame,
  { line, x, y, rotation, length, thickness, gap, opacity, boost }: LineGlyph,
): void {
  if (opacity <= 0) return;
  const value = frame.lines[line]!;
  const isNewest = Math.min(frame.lines.length, 6) === line + 1;
  const growth = isNewest ? share(frame.newestProgress) : 1;
  // Reduced motion swaps growing for fading: the line has its full length at once and its opacity
  // follows the progress.
  const grown = frame.reducedMotion ? 1 : growth;
  const shown = frame.reducedMotion ? growth : 1;

  pen.save();
  pen.translate(x, y);
  pen.rotate(rotation);
  pen.scale(unit, unit);
  pen.fillStyle = cssColor(atOpacity(look.skin.accent, share(0.85 * boost * opacity * shown)));
  if (isYang(value)) {
    pen.fillRect(-length * grown, -thickness / 2, 2 * length * grown, thickness);
  } else {
    // Each half grows outwards from the gap, which keeps its width. With length 20, gap 3.5 and
    // half the growth, a half is 8.25 long and ends at 11.75.
    const half = (length - gap) * grown;
    pen.fillRect(-gap - half, -thickness / 2, half, thickness);
    pen.fillRect(gap, -thickness / 2, half, thickness);
  }
  // Older moving lines keep their full mark; only the newest waits for `markProgress`.
  const mark = lineIsMoving(value) ? (isNewest ? share(frame.markProgress) : 1) : 0;
  if (mark > 0) {
    const radius = 3.6 * (frame.reducedMotion ? 1 : 0.4 * mark + 0.6);
    const colour = cssColor(atOpacity(movingMark, opacity * mark));
    fillCircle(pen, { x: length + 8.6, y: 0 }, radius, colour);
  }
  pen.restore();
}

/** Three lines make a trigram, and it lights up on its ring. */
export function paintTrigramEmphasis(
  { pen, place, look, plate }: PlatePainting,
  frame: CastFrame,
  { veiled }: { readonly veiled?: number } = {},
): void {
  const visible = share(frame.visibility);
  const lower = trigramForLines(frame.lines.slice(0, 3));
  const upper = trigramForLines(frame.lines.slice(3, 6));
  // Without a lower trigram there can be no upper one, as the lines fill from the bottom. An
  // undefined `upper` matches no number below.
  if (!lower || visible <= 0) return;
  const { centre, unit } = place;
  const { skin } = look;
  const { labelRadius, labelSize } = plateRing(1);

  plateTrigramOrder.forEach(({ number, symbol }, index) => {
    // When both halves are the same trigram, its symbol is painted once, at the stronger of the
    // two.
    const strength = Math.max(
      number === lower.number ? frame.lowerEmphasis : 0,
      number === upper?.number ? frame.upperEmphasis : 0,
    );
    const light = share(strength * visible * frame.emphasisScale);
    if (light <= 0) return;
    const angle = plate.ringRadians[4] + top + (index * Math.PI) / 4;
    const at = {
      x: centre.x + labelRadius * unit * Math.cos(angle),
      y: centre.y + labelRadius * unit * Math.sin(angle),
    };
    // Above the veil only the symbol is repeated, without its halo.
    if (veiled === undefined) {
      const glow = cachedRadialGradient(at, 34 * unit, [
        [0, atOpacity(skin.accent, 0.16 * light)],
        [1, atOpacity(skin.accent, 0)],
      ]);
      fillCircle(pen, at, 34 * unit, glow);
    }
    pen.save();
    pen.translate(at.x, at.y);
    const colour = faded(skin.accentBright, light * (veiled ?? 1));
    paintCentredText(pen, symbol, colour, labelSize * unit, true);
    pen.restore();
  });
}

/** Darkens everything but the middle; the lit trigrams stay above it. */
export function paintVeil(
  painting: PlatePainting,
  frame: CastFrame,
  region: Region | undefined,
): void {
  const opacity = share(frame.veil) * share(frame.visibility);
  if (opacity <= 0) return;
  const { pen, place, look } = painting;
  const { centre, unit } = place;
  pen.beginPath();
  if (region) {
    const { left, top: above, right, bottom } = region;
    pen.rect(left - 2, above - 2, right - left + 4, bottom - above + 4);
  } else {
    pen.arc(centre.x, centre.y, plateUnits * unit, 0, 2 * Math.PI);
  }
  const inner = plateRing(1).closing! * unit;
  // Starts a new subpath; otherwise a straight edge would join the outer shape to the circle. The
  // even-odd fill then leaves the inner circle open.
  pen.moveTo(centre.x + inner, centre.y);
  pen.arc(centre.x, centre.y, inner, 0, 2 * Math.PI);
  pen.fillStyle = cssColor(atOpacity(look.skin.deep, 0.7 * opacity));
  pen.fill('evenodd');
  paintTrigramEmphasis(painting, frame, { veiled: 0.9 * opacity });
}

/** Light in the hub when something lands there, and a darker edge while the lines gather. */
export function paintCentreGlow({ pen, place, look }: PlatePainting, frame: CastFrame): void {
  const visible = share(frame.visibility);
  if (visible <= 0) return;
  const { centre, unit } = place;
  const { accent } = look.skin;
  const radius = hubRadius * unit;
  if (frame.glow > 0) {
    const glow = cachedRadialGradient(centre, radius, [
      [5 / 28, atOpacity(accent, 0.16 * frame.glow * visible)],
      [1, atOpacity(accent, 0)],
    ]);
    fillCircle(pen, centre, radius, glow);
  }
  const shade = share(frame.shade) * visible;
  if (shade <= 0) return;
  // Clear up to 23/28 of the radius, so only a narrow band at the rim darkens.
  const vignette = cachedRadialGradient(centre, radius, [
    [23 / 28, atOpacity(black, 0)],
    [1, atOpacity(black, 0.35 * shade)],
  ]);
  fillCircle(pen, centre, radius, vignette);
  strokeCircle(pen, place, plateRing(1).closing!, 0.55, cssColor(atOpacity(accent, 0.5 * shade)));
}
