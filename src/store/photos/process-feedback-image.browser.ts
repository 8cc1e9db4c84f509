/*
 * Sends real and generated pictures through the worker's feedback preparation and decodes what
 * comes back, to check its direction, background, metadata and weight.
 */
import { expect, test } from 'vitest';
import sidewaysPhoto from '../samples/sideways-photo.jpg?url';
import transparentPicture from '../samples/transparent.png?url';
import { jpegHasMetadata } from './jpeg-segments.ts';
import { withPhotoPreparer } from './photo-preparer.ts';

const load = async (url: string) => (await fetch(url)).blob();

const prepare = (picture: Blob) =>
  withPhotoPreparer((preparer) => preparer.prepareForFeedback(picture));

async function read(image: Uint8Array<ArrayBuffer> | undefined) {
  const bitmap = await createImageBitmap(new Blob([image!]));
  const context = new OffscreenCanvas(1, 1).getContext('2d')!;
  context.drawImage(bitmap, 0, 0);
  const { width, height } = bitmap;
  return { size: [width, height], corner: [...context.getImageData(0, 0, 1, 1).data] };
}

/** Nothing of it can be left out, so its file is as large as one gets. */
async function noise(side: number): Promise<Blob> {
  const canvas = new OffscreenCanvas(side, side);
  const context = canvas.getContext('2d')!;
  const pixels = context.createImageData(side, side);
  // Every fourth byte is alpha and stays at 255, so the noise is opaque and no colour is mixed
  // with the background.
  for (let at = 0; at < pixels.data.length; at++)
    pixels.data[at] = at % 4 === 3 ? 255 : Math.random() * 256;
  context.putImageData(pixels, 0, 0);
  return canvas.convertToBlob({ type: 'image/png' });
}

test('a picture goes along upright, on white, and tells of no place', async () => {
  const photo = await prepare(await load(sidewaysPhoto));
  expect(jpegHasMetadata(photo!)).toBe(false);
  expect((await read(photo)).size).toEqual([1200, 1600]);
  const { corner } = await read(await prepare(await load(transparentPicture)));
  // The smallest of the four values is compared, alpha included, so the corner must be both nearly
  // white and opaque. The margin allows for JPEG losses.
  expect(Math.min(...corner)).toBeGreaterThan(250);
  expect(await prepare(new Blob(['no picture']))).toBeUndefined();
});

test('a picture that would be too heavy becomes smaller', async () => {
  const picture = await prepare(await noise(1600));
  expect(picture!.length).toBeLessThanOrEqual(1_433_600);
  // The first attempt has a side of 1600, so a smaller result shows that the loop went round
  // again, next with 1600 * 0.75 = 1200.
  expect(Math.max(...(await read(picture)).size)).toBeLessThan(1600);
});
