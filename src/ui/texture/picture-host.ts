import type { Size } from '../layout/device-layout.ts';

export type PicturePen = OffscreenCanvasRenderingContext2D;

/** A pen for a picture of its own. Sharpness is in pixels to a unit of size. */
export function picturePen({ width, height }: Size, sharpness: number): PicturePen {
  const canvas = new OffscreenCanvas(
    Math.max(1, Math.ceil(width * sharpness)),
    Math.max(1, Math.ceil(height * sharpness)),
  );
  const pen = canvas.getContext('2d')!;
  pen.scale(sharpness, sharpness);
  return pen;
}

/** Draws something once that is needed on many frames. */
export function drawPicture(
  size: Size,
  sharpness: number,
  paint: (pen: PicturePen) => void,
): ImageBitmap {
  const pen = picturePen(size, sharpness);
  paint(pen);
  return pen.canvas.transferToImageBitmap();
}

/**
 * Keeps a settled scene as a picture, or several, until anything that it was made from is
 * different. Pictures are large, so the old ones are let go at once.
 */
export class ScenePictureHost<Picture extends { close(): void } = ImageBitmap> {
  #madeFrom: readonly unknown[] = [];
  #picture: Picture | undefined;

  picture(madeFrom: readonly unknown[], make: () => Picture): Picture {
    const known = this.#picture;
    if (known && this.has(madeFrom)) return known;
    known?.close();
    this.#madeFrom = madeFrom;
    this.#picture = make();
    return this.#picture;
  }

  has(madeFrom: readonly unknown[]): boolean {
    return (
      this.#picture !== undefined &&
      madeFrom.every((part, place) => Object.is(part, this.#madeFrom[place]))
    );
  }

  drop(): void {
    this.#picture?.close();
    this.#picture = undefined;
  }
}
