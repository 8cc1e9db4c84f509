import { roundHalfAwayFromZero } from '#base/numbers.ts';
import { shrink, sizeWithin } from './pixels.ts';
import { readUpright, writeJpeg } from './prepare-photo.ts';

const mostBytes = 1_433_600;
/** Nothing is left to be seen in smaller ones. */
const smallestSide = 400;

/** A picture as it goes along with a message: small, and without a word of where it was taken. */
export async function processFeedbackImage(
  file: Uint8Array<ArrayBuffer>,
): Promise<Uint8Array<ArrayBuffer> | undefined> {
  const picture = await readUpright(file);
  if (!picture) return undefined;
  let [side, quality] = [1600, 82];
  while (true) {
    const { pixels } = picture;
    const { width, height } = sizeWithin(pixels, side);
    const small = width === pixels.width ? pixels : shrink(pixels, width, height);
    const bytes = await writeJpeg({ ...picture, pixels: small }, quality);
    if (bytes.length <= mostBytes || side <= smallestSide) return bytes;
    side = roundHalfAwayFromZero(side * 0.75);
    quality = 75;
  }
}
