import type { Size } from '../layout/device-layout.ts';

export type PicturePen = OffscreenCanvasRenderingContext2D;

/** Draws something once that is needed on many frames. Sharpness is in pixels to a unit of size. */
export function drawPicture(
  { width, height }: Size,
  sharpness: number,
  paint: (pen: PicturePen) => void,
): ImageBitmap {
  const canvas = new OffscreenCanvas(
    Math.max(1, Math.ceil(width * sharpness)),
    Math.max(1, Math.ceil(height * sharpness)),
  );
  const pen = canvas.getContext('2d')!;
  pen.scale(sharpness, sharpness);
  paint(pen);
  return canvas.transferToImageBitmap();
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
    if (known && madeFrom.every((part, place) => Object.is(part, this.#madeFrom[place])))
      return known;
    known?.close();
    this.#madeFrom = madeFrom;
    this.#picture = make();
    return this.#picture;
  }

  drop(): void {
    this.#picture?.close();
    this.#picture = undefined;
  }
}
