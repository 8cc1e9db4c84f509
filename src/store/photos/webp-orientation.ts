import { exifOrientation } from './exif-orientation.ts';

const latin = new TextDecoder('latin1');
const headerSize = 8;

/** How a WebP picture stands, as in EXIF; nothing for other files. */
export function webpOrientation(file: Uint8Array): number | undefined {
  const nameAt = (offset: number) => latin.decode(file.subarray(offset, offset + 4));
  if (nameAt(0) !== 'RIFF' || nameAt(8) !== 'WEBP') return undefined;
  const view = new DataView(file.buffer, file.byteOffset, file.byteLength);
  for (let offset = 12; offset + headerSize <= file.length; ) {
    const size = view.getUint32(offset + 4, true);
    const start = offset + headerSize;
    if (nameAt(offset) === 'EXIF') {
      const block = file.subarray(start, start + size);
      // Some programs write the name that the block has in other files.
      return exifOrientation(nameAt(start) === 'Exif' ? block.subarray(6) : block);
    }
    offset = start + size + (size % 2);
  }
  return 1;
}
