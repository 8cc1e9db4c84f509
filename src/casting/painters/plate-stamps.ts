/*
 * Prepares the letters of the plate as stamps, so that drawing a label later is a copy from a
 * sheet. Labels are laid out for all rings first, then their drawings are collected, and the sheet
 * is made from the full collection. Look, place and pixel ratio are fixed by then; a change in
 * them needs new stamps, and the old ones closed.
 */
import { atOpacity } from '#ui/color/color.ts';
import { letterDrawing, type StampDrawing, StampSheet } from '#ui/text/stamp-sheet.ts';
import { labelsOf } from './cast-dial-plate.ts';
import { type DrawLabel, drawLabelText, type PlateLabel } from './plate-labels.ts';
import type { PlateLook, PlatePlace } from './plate-look.ts';
import type { CastDialPlate } from './plate-painting.ts';
import { type PlateRing, plateRings } from './plate-rings.ts';

export interface PlateStamps {
  readonly labels: (ring: PlateRing) => readonly PlateLabel[];
  readonly draw: DrawLabel;
  close(): void;
}

/** Every letter of the plate with its shadow, ready for stamping. */
export function plateStamps(
  plate: CastDialPlate,
  look: PlateLook,
  place: PlatePlace,
  pixelRatio: number,
): PlateStamps {
  const labels = new Map(plateRings.map((ring) => [ring, labelsOf(look, plate, ring)] as const));
  // Keyed by the label object itself, so draw must be given the very objects that labels returned.
  const drawings = new Map<PlateLabel, StampDrawing>();
  /** Labels that glint, alone and in their full colour, to be laid over their first coat. */
  const glints = new Map<PlateLabel, PlateLabel>();
  const add = (label: PlateLabel) => {
    const { text, colour, size, bold } = label;
    drawings.set(label, {
      ...letterDrawing(text, colour, size * place.unit, { weight: bold ? 600 : 400 }),
      draw: (pen) => drawLabelText(pen, label, place, 0),
    });
  };
  for (const label of [...labels.values()].flat()) {
    add(label);
    if (!label.glints) continue;
    // No shadow here, or the second coat would darken the first one's.
    const glint = { ...label, shadow: false, colour: atOpacity(label.colour, 1) };
    glints.set(label, glint);
    add(glint);
  }
  const sheet = new StampSheet(drawings, pixelRatio);

  const draw: DrawLabel = (target, label, _place, strength) => {
    sheet.stamp(target, label);
    const glint = glints.get(label);
    if (!glint || strength <= 0) return;
    const opacity = target.globalAlpha;
    // Multiplies what the caller has set: 0.5 at strength 0.4 stamps at 0.2.
    target.globalAlpha = opacity * strength;
    sheet.stamp(target, glint);
    target.globalAlpha = opacity;
  };
  return { labels: (ring) => labels.get(ring)!, draw, close: () => sheet.close() };
}
