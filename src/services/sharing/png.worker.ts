/*
 * Turns a bitmap into a PNG blob off the page's thread; comlink carries call and answer.
 */
import { expose } from 'comlink';

function encodePng(picture: ImageBitmap): Promise<Blob> {
  const canvas = new OffscreenCanvas(picture.width, picture.height);
  canvas.getContext('bitmaprenderer')!.transferFromImageBitmap(picture);
  return canvas.convertToBlob({ type: 'image/png' });
}

export type PngEncoder = typeof encodePng;

expose(encodePng);
