import { exifOrientation } from './exif-orientation.ts';

/** A part of a JPEG file before the picture itself. */
export interface JpegSegment {
  readonly marker: number;
  /** What follows marker and length. */
  readonly content: Uint8Array;
}

const startOfImage = 0xd8;
const endOfImage = 0xd9;
const startOfScan = 0xda;
const app1 = 0xe1;
const app2 = 0xe2;

export function isJpeg(file: Uint8Array): boolean {
  return file.length >= 4 && file[0] === 0xff && file[1] === startOfImage;
}

function jpegSegments(file: Uint8Array): JpegSegment[] {
  const segments: JpegSegment[] = [];
  if (!isJpeg(file)) return segments;
  for (let offset = 2; offset + 3 < file.length; ) {
    if (file[offset] !== 0xff) break;
    const marker = file[offset + 1]!;
    if (marker === endOfImage || marker === startOfScan) break;
    if (marker === 0xff) offset += 1;
    else if (marker === 0x01 || (marker >= 0xd0 && marker <= startOfImage)) offset += 2;
    else {
      const length = (file[offset + 2]! << 8) | file[offset + 3]!;
      segments.push({ marker, content: file.subarray(offset + 4, offset + 2 + length) });
      offset += 2 + length;
    }
  }
  return segments;
}

/** Markers of frames hold the size; these three of the row are something else. */
const notFrames: ReadonlySet<number> = new Set([0xc4, 0xc8, 0xcc]);

/** How many pixels the file says it has; 0 when it doesn't say. */
export function jpegPixelCount(file: Uint8Array): number {
  const frame = jpegSegments(file).find(
    ({ marker }) => marker >= 0xc0 && marker <= 0xcf && !notFrames.has(marker),
  );
  if (!frame || frame.content.length < 5) return 0;
  const [, high = 0, low = 0, wide = 0, narrow = 0] = frame.content;
  return ((high << 8) | low) * ((wide << 8) | narrow);
}

const latin = new TextDecoder('latin1');

function startsWith({ content }: JpegSegment, text: string): boolean {
  return latin.decode(content.subarray(0, text.length)) === text;
}

/** Whether the file may tell of camera, time or place. The server takes no such pictures. */
export function jpegHasMetadata(file: Uint8Array): boolean {
  return jpegSegments(file).some(
    (segment) =>
      segment.marker === app1 &&
      (startsWith(segment, 'Exif') || startsWith(segment, 'http://ns.adobe.com/xap/')),
  );
}

const profileName = 'ICC_PROFILE\0';

/**
 * The segments that hold the profile of the file's red, green and blue, as they stand there. A
 * profile of greys says nothing about the picture once it has been decoded.
 */
export function colourProfileSegments(file: Uint8Array): readonly JpegSegment[] {
  const segments = jpegSegments(file).filter(
    (segment) => segment.marker === app2 && startsWith(segment, profileName),
  );
  // The number of the segment and their count, then the profile, which names its colours at 16.
  const colours = segments[0]?.content.subarray(profileName.length + 2 + 16);
  return colours && latin.decode(colours.subarray(0, 4)) === 'RGB ' ? segments : [];
}

/** The file with further segments, behind the one that says it is a JPEG. */
export function withSegments(
  file: Uint8Array,
  segments: readonly JpegSegment[],
): Uint8Array<ArrayBuffer> {
  const [first] = jpegSegments(file);
  const isHeader = first !== undefined && startsWith(first, 'JFIF');
  const headerEnd = isHeader ? 2 + 4 + first.content.length : 2;
  const added = segments.flatMap(({ marker, content }) => {
    const length = content.length + 2;
    return [Uint8Array.of(0xff, marker, length >> 8, length & 0xff), content];
  });
  const parts = [file.subarray(0, headerEnd), ...added, file.subarray(headerEnd)];
  const whole = new Uint8Array(parts.reduce((sum, part) => sum + part.length, 0));
  let offset = 0;
  for (const part of parts) {
    whole.set(part, offset);
    offset += part.length;
  }
  return whole;
}

export function jpegOrientation(file: Uint8Array): number {
  const exif = jpegSegments(file).find(
    (segment) => segment.marker === app1 && startsWith(segment, 'Exif\0\0'),
  );
  return exif ? exifOrientation(exif.content.subarray(6)) : 1;
}
