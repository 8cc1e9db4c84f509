import { atOpacity } from '#ui/color/color.ts';
import { sharedGlyphLayout } from '#ui/text/glyph-cache.ts';
import { drawPicture } from '#ui/texture/picture-host.ts';
import { labelsOf } from './cast-dial-plate.ts';
import { type DrawLabel, drawLabelText, type PlateLabel } from './plate-labels.ts';
import type { PlateLook, PlatePlace } from './plate-look.ts';
import type { CastDialPlate } from './plate-painting.ts';
import { type PlateRing, plateRings } from './plate-rings.ts';

interface Stamp {
  readonly x: number;
  readonly y: number;
  /** In pixels of the sheet. */
  readonly width: number;
  readonly height: number;
}

interface StampPair {
  readonly coat: Stamp;
  /** The letter alone in its full colour, to be laid over the coat. */
  readonly glint: Stamp | undefined;
}

export interface PlateStamps {
  readonly sheet: ImageBitmap;
  readonly labels: (ring: PlateRing) => readonly PlateLabel[];
  readonly draw: DrawLabel;
}

const sheetWidth = 1024;
const margin = 2;

/**
 * Every letter of the plate on one sheet, with its shadow. Letters that turn are stamped from here,
 * since setting type on every frame would be too slow.
 */
export function plateStamps(
  plate: CastDialPlate,
  look: PlateLook,
  place: PlatePlace,
  pixelRatio: number,
): PlateStamps {
  const labels = new Map(plateRings.map((ring) => [ring, labelsOf(look, plate, ring)] as const));
  const stamps = new Map<PlateLabel, StampPair>();
  let [x, y, rowHeight] = [0, 0, 0];
  const reserve = ({ text, colour, size, bold }: PlateLabel): Stamp => {
    const layout = sharedGlyphLayout(text, colour, size * place.unit, { weight: bold ? 600 : 400 });
    const width = Math.ceil(layout.width * pixelRatio) + 2 * margin;
    // Letters of some faces reach out of their line.
    const height = Math.ceil(1.3 * layout.height * pixelRatio) + 2 * margin;
    if (x + width > sheetWidth) {
      x = 0;
      y += rowHeight;
      rowHeight = 0;
    }
    const stamp = { x, y, width, height };
    x += width;
    rowHeight = Math.max(rowHeight, height);
    return stamp;
  };
  for (const label of [...labels.values()].flat())
    stamps.set(label, { coat: reserve(label), glint: label.glints ? reserve(label) : undefined });

  const sheet = drawPicture({ width: sheetWidth, height: y + rowHeight }, 1, (pen) => {
    const print = ({ x, y, width, height }: Stamp, label: PlateLabel) => {
      pen.setTransform(pixelRatio, 0, 0, pixelRatio, x + width / 2, y + height / 2);
      drawLabelText(pen, label, place, 0);
    };
    for (const [label, { coat, glint }] of stamps) {
      print(coat, label);
      if (glint) print(glint, { ...label, shadow: false, colour: atOpacity(label.colour, 1) });
    }
  });

  const draw: DrawLabel = (target, label, _place, strength) => {
    const { coat, glint } = stamps.get(label)!;
    const press = ({ x, y, width, height }: Stamp) => {
      const [w, h] = [width / pixelRatio, height / pixelRatio];
      target.drawImage(sheet, x, y, width, height, -w / 2, -h / 2, w, h);
    };
    press(coat);
    if (!glint || strength <= 0) return;
    const opacity = target.globalAlpha;
    target.globalAlpha = opacity * strength;
    press(glint);
    target.globalAlpha = opacity;
  };
  return { sheet, labels: (ring) => labels.get(ring)!, draw };
}
