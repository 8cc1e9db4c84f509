import { transfer, wrap } from 'comlink';
import { pause } from '#base/pause.ts';
import { breakOf } from '#platform/with-worker.ts';
import type { PngEncoder } from './png.worker.ts';

type Picture = HTMLCanvasElement | ImageBitmap;

function startEncoder() {
  const worker = new Worker(new URL('./png.worker.ts', import.meta.url), { type: 'module' });
  return { encode: wrap<PngEncoder>(worker), broken: breakOf(worker) };
}

/** Stays once it is there: who shares one picture tries its other choices, too. */
let encoder: ReturnType<typeof startEncoder> | undefined;

async function encodeBeside(picture: Picture): Promise<Blob> {
  encoder ??= startEncoder();
  const { encode, broken } = encoder;
  const copy = await createImageBitmap(picture);
  return Promise.race([encode(transfer(copy, [copy])), broken]);
}

function canvasOf(bitmap: ImageBitmap): HTMLCanvasElement {
  const canvas = document.createElement('canvas');
  canvas.width = bitmap.width;
  canvas.height = bitmap.height;
  canvas.getContext('2d')!.drawImage(bitmap, 0, 0);
  return canvas;
}

const encodeOnPage = (picture: Picture): Promise<Blob> =>
  new Promise((resolve, reject) => {
    const canvas = picture instanceof ImageBitmap ? canvasOf(picture) : picture;
    const take = (blob: Blob | null) =>
      blob ? resolve(blob) : reject(new Error('The picture could not be encoded'));
    canvas.toBlob(take, 'image/png');
  });

/**
 * Encodes a picture as it is seen. The canvas could do it by itself, but waits until the page rests:
 * beside anything that moves that takes seconds.
 */
export async function encodePng(picture: Picture): Promise<Blob> {
  // Who waits for the picture sees it first.
  await pause();
  try {
    return await encodeBeside(picture);
  } catch {
    encoder = undefined;
    return encodeOnPage(picture);
  }
}
