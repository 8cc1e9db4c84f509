import decodeJpeg from '@jsquash/jpeg/decode.js';
import encodeJpeg from '@jsquash/jpeg/encode.js';
import {
  colourProfileSegments,
  isJpeg,
  type JpegSegment,
  jpegOrientation,
  jpegPixelCount,
  withSegments,
} from './jpeg-segments.ts';
import { type Pixels, shrink, sizeWithin, turnUpright } from './pixels.ts';
import { webpOrientation } from './webp-orientation.ts';

export interface PreparedPhoto {
  /** A JPEG file that tells nothing but its colours. */
  readonly bytes: Uint8Array<ArrayBuffer>;
  readonly width: number;
  readonly height: number;
}

const sideLimit = 2048;
/** Decoded in code, larger pictures would take more memory than a phone gives. */
const decodedPixelLimit = 50_000_000;

export interface UprightPicture {
  readonly pixels: Pixels;
  readonly colourProfile: readonly JpegSegment[];
}

/**
 * The picture as it is kept: upright, of bounded size, opaque, without metadata. The same file gives
 * the same bytes in every browser, so that a photo chosen twice is one. Nothing for a file that is
 * no picture.
 */
export async function prepareSignPhoto(
  file: Uint8Array<ArrayBuffer>,
): Promise<PreparedPhoto | undefined> {
  const picture = await readUpright(file);
  if (!picture) return undefined;
  const { width, height } = picture.pixels;
  return { bytes: await writeJpeg(picture, 88), width, height };
}

/** The picture in a file, of bounded size and opaque; nothing when there is none. */
export const readUpright = async (
  file: Uint8Array<ArrayBuffer>,
): Promise<UprightPicture | undefined> =>
  (await decodeInCode(file)) ?? (await decodeByBrowser(file));

/** A file that tells nothing but its colours. */
export async function writeJpeg(
  { pixels: { data, width }, colourProfile }: UprightPicture,
  quality: number,
): Promise<Uint8Array<ArrayBuffer>> {
  const encoded = await encodeJpeg(new ImageData(data as Uint8ClampedArray<ArrayBuffer>, width), {
    quality,
    quant_table: 0,
    // Twice as quick to write, for a file a tenth larger.
    progressive: false,
  });
  return withSegments(new Uint8Array(encoded), colourProfile);
}

async function decodeInCode(file: Uint8Array<ArrayBuffer>): Promise<UprightPicture | undefined> {
  if (!isJpeg(file) || jpegPixelCount(file) > decodedPixelLimit) return undefined;
  try {
    const decoded = await decodeJpeg(file.buffer);
    const { width, height } = sizeWithin(decoded, sideLimit);
    const small = width === decoded.width ? decoded : shrink(decoded, width, height);
    return {
      pixels: turnUpright(small, jpegOrientation(file)),
      colourProfile: colourProfileSegments(file),
    };
  } catch {
    // Colours for print, for instance; the browser may know them.
    return undefined;
  }
}

/** Brought to the colours of the screen and put on white by the browser. */
async function decodeByBrowser(file: Uint8Array<ArrayBuffer>): Promise<UprightPicture | undefined> {
  // Browsers turn pictures upright by themselves, but not those in WebP files. Some refuse any picture
  // when they are told to.
  const orientation = webpOrientation(file);
  const options: ImageBitmapOptions = orientation === undefined ? {} : { imageOrientation: 'none' };
  const bitmap = await createImageBitmap(new Blob([file]), options).catch(() => undefined);
  if (!bitmap) return undefined;
  const { width, height } = sizeWithin(bitmap, sideLimit);
  const context = new OffscreenCanvas(width, height).getContext('2d')!;
  context.fillStyle = 'white';
  context.fillRect(0, 0, width, height);
  context.imageSmoothingQuality = 'high';
  context.drawImage(bitmap, 0, 0, width, height);
  bitmap.close();
  const pixels = context.getImageData(0, 0, width, height);
  return { pixels: turnUpright(pixels, orientation ?? 1), colourProfile: [] };
}
