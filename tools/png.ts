/*
 * Encodes raw pixels as a PNG in memory: a header, the deflated rows and an empty end mark, each
 * framed as a chunk with its length and checksum.
 */
import { crc32, deflateSync } from 'node:zlib';

export interface Picture {
  readonly width: number;
  readonly height: number;
  /** Red, green and blue of each pixel, or of all of them alpha too. */
  readonly rgb: Uint8Array;
}

function chunk(type: string, data: Buffer): Buffer {
  const body = Buffer.concat([Buffer.from(type, 'latin1'), data]);
  const framed = Buffer.alloc(body.length + 8);
  framed.writeUInt32BE(data.length, 0);
  body.copy(framed, 4);
  // The checksum covers type and data, while the length counts the data alone.
  framed.writeUInt32BE(crc32(body), body.length + 4);
  return framed;
}

export function pngOf({ width, height, rgb }: Picture): Buffer {
  const channels = rgb.length / (width * height);
  const header = Buffer.alloc(13);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  header.set([8, channels === 4 ? 6 : 2, 0, 0, 0], 8);
  const rows = Buffer.alloc(height * (width * channels + 1));
  for (let y = 0; y < height; y++) {
    const start = y * width * channels;
    // Each row begins with a zero filter byte: at width 2 with 3 channels, row 1 moves from byte 6
    // to 8.
    rows.set(rgb.subarray(start, start + width * channels), start + y + 1);
  }
  return Buffer.concat([
    Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]),
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(rows, { level: 9 })),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}
