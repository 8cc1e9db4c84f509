import type { ContentLanguage } from '#l10n/content-language.ts';
import { hanVariant } from '#l10n/names/han-script.ts';
import { alphaOf, atOpacity, type Color } from '#ui/color/color.ts';
import type { Skin } from '#ui/skin/skins.ts';
import { sharedGlyphLayout } from '#ui/text/glyph-cache.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { lightFactor, type PlateLook, type PlatePlace } from './plate-look.ts';
import { type PlateRing, plateRings } from './plate-rings.ts';

const top = -Math.PI / 2;

export interface Region {
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
}

/** One of the letters of a ring, ready to be drawn around the origin. */
export interface PlateLabel {
  readonly text: string;
  readonly colour: Color;
  /** In plate units. */
  readonly size: number;
  readonly bold: boolean;
  readonly shadow: boolean;
  /** Pale letters shine up when they pass the light. */
  readonly glints: boolean;
}

export interface LabelMarks {
  readonly skin: Skin;
  readonly dark: boolean;
  readonly language: ContentLanguage | undefined;
  /** The text or the place of the label that counts now. */
  readonly marked: string | number | undefined;
}

export function ringLabels(
  ring: PlateRing,
  { skin, dark, language, marked }: LabelMarks,
): readonly PlateLabel[] {
  return ring.labels.map((text, place) => {
    const bold = marked === text || marked === place;
    const colour = bold
      ? skin[ring.markColour]
      : atOpacity(skin[ring.labelColour], ring.labelOpacity);
    return {
      text: hanVariant(language, text),
      colour,
      size: ring.labelSize,
      bold,
      shadow: dark,
      glints: !bold && alphaOf(colour) < 1,
    };
  });
}

const letters = new Map<ContentLanguage | undefined, string>();

/** All that is written on the rings. */
export function ringLetters(language?: ContentLanguage): string {
  const known =
    letters.get(language) ??
    plateRings.flatMap(({ labels }) => labels.map((text) => hanVariant(language, text))).join('');
  letters.set(language, known);
  return known;
}

export function paintCentredText(
  pen: Pen,
  text: string,
  colour: Color,
  size: number,
  bold = false,
): void {
  const layout = sharedGlyphLayout(text, colour, size, { weight: bold ? 600 : 400 });
  layout.paint(pen, -layout.width / 2, -layout.height / 2);
}

/** Draws a label around the origin; the glint is its second, brighter coat. */
export type DrawLabel = (pen: Pen, label: PlateLabel, place: PlatePlace, glint: number) => void;

export const drawLabelText: DrawLabel = (pen, label, { unit, stroke }, glint) => {
  const { text, colour, bold, shadow } = label;
  const size = label.size * unit;
  if (shadow) {
    pen.translate(0, 0.6 * stroke);
    paintCentredText(pen, text, atOpacity(0xff000000, 0.5 * alphaOf(colour)), size, bold);
    pen.translate(0, -0.6 * stroke);
  }
  paintCentredText(pen, text, colour, size, bold);
  if (glint > 0) paintCentredText(pen, text, atOpacity(colour, glint), size);
};

const glintSteps = 20;

export interface PaintLabelsOptions {
  readonly region?: Region | undefined;
  readonly draw?: DrawLabel | undefined;
}

/** The letters of a ring that is turned by an angle; those below stay readable. */
export function paintLabels(
  pen: Pen,
  place: PlatePlace,
  look: PlateLook,
  ring: PlateRing,
  labels: readonly PlateLabel[],
  angle: number,
  { region, draw = drawLabelText }: PaintLabelsOptions = {},
): void {
  const { centre, unit } = place;
  const radius = ring.labelRadius * unit;
  const margin = 1.5 * ring.labelSize * unit;
  const strength = look.light?.glint ?? 0;
  const { a, b, c, d, e, f } = pen.getTransform();
  for (let index = 0; index < labels.length; index++) {
    const label = labels[index]!;
    const towards = angle + top + (index * 2 * Math.PI) / labels.length;
    const [cosine, sine] = [Math.cos(towards), Math.sin(towards)];
    const [x, y] = [centre.x + radius * cosine, centre.y + radius * sine];
    if (region && !isNear(region, x, y, margin)) continue;

    // A letter's foot points to the middle; below the middle, where it would hang, to the rim.
    // At nine o'clock the sine of π is not quite 0.
    const isBelow = sine > 1e-9;
    const [across, down] = ring.upright ? [1, 0] : isBelow ? [sine, -cosine] : [-sine, cosine];
    pen.setTransform(
      a * across + c * down,
      b * across + d * down,
      c * across - a * down,
      d * across - b * down,
      a * x + c * y + e,
      b * x + d * y + f,
    );
    const shine = label.glints && strength > 0 ? lightFactor(look, towards) ** 1.5 * strength : 0;
    draw(pen, label, place, Math.round(shine * glintSteps) / glintSteps);
  }
  pen.setTransform(a, b, c, d, e, f);
}

const isNear = ({ left, top, right, bottom }: Region, x: number, y: number, margin: number) =>
  left - margin <= x && x < right + margin && top - margin <= y && y < bottom + margin;
