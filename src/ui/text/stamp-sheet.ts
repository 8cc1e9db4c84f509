import type { Color } from '../color/color.ts';
import { drawPicture } from '../texture/picture-host.ts';
import { sharedGlyphLayout } from './glyph-cache.ts';
import type { Pen } from './text-layout.ts';

/** Something small that looks the same on many frames. */
export interface StampDrawing {
  /** The room that it needs around the origin, in logical pixels. */
  readonly width: number;
  readonly height: number;
  readonly draw: (pen: Pen) => void;
}

interface Stamp {
  readonly x: number;
  readonly y: number;
  /** In pixels of the sheet. */
  readonly width: number;
  readonly height: number;
}

const sheetWidth = 1024;
const margin = 2;

/**
 * Small drawings, mostly letters, side by side on one picture. Letters that turn are stamped from
 * here, since setting type on every frame would be too slow.
 */
export class StampSheet<Name> {
  readonly #pixelRatio: number;
  readonly #stamps = new Map<Name, Stamp>();
  readonly #sheet: ImageBitmap;

  constructor(drawings: ReadonlyMap<Name, StampDrawing>, pixelRatio: number) {
    this.#pixelRatio = pixelRatio;
    let [x, y, rowHeight] = [0, 0, 0];
    for (const [name, drawing] of drawings) {
      const width = Math.ceil(drawing.width * pixelRatio) + 2 * margin;
      const height = Math.ceil(drawing.height * pixelRatio) + 2 * margin;
      if (x + width > sheetWidth) {
        x = 0;
        y += rowHeight;
        rowHeight = 0;
      }
      this.#stamps.set(name, { x, y, width, height });
      x += width;
      rowHeight = Math.max(rowHeight, height);
    }
    this.#sheet = drawPicture({ width: sheetWidth, height: y + rowHeight }, 1, (pen) => {
      for (const [name, { x, y, width, height }] of this.#stamps) {
        pen.setTransform(pixelRatio, 0, 0, pixelRatio, x + width / 2, y + height / 2);
        drawings.get(name)!.draw(pen);
      }
    });
  }

  /** Draws it around the origin. */
  stamp(pen: Pen, name: Name): void {
    const { x, y, width, height } = this.#stamps.get(name)!;
    const [w, h] = [width / this.#pixelRatio, height / this.#pixelRatio];
    pen.drawImage(this.#sheet, x, y, width, height, -w / 2, -h / 2, w, h);
  }

  close(): void {
    this.#sheet.close();
  }
}

/** Letters of some faces reach out of their line. */
const lineReach = 1.3;

/** A letter or a short word, its middle on the origin. */
export function letterDrawing(
  text: string,
  color: Color,
  size: number,
  options: { readonly weight?: number } = {},
): StampDrawing {
  const layout = sharedGlyphLayout(text, color, size, options);
  return {
    width: layout.width,
    height: lineReach * layout.height,
    draw: (pen) => layout.paint(pen, -layout.width / 2, -layout.height / 2),
  };
}
