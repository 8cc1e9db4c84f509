import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import encodeJpeg, { init } from '@jsquash/jpeg/encode.js';
import { chromium } from 'playwright';
import { withSegments } from '../../src/store/photos/jpeg-segments.ts';
import { browserArguments, ensureBrowser } from '../run/browser.ts';

type Colour = readonly [number, number, number];

/** An evening by the hills, upright: x and y run from 0 to 1, y downwards. */
export function eveningColour(x: number, y: number): Colour {
  const ridge = 0.62 + 0.05 * Math.sin(x * 7) + 0.02 * Math.sin(x * 23);
  if (y > ridge + 0.18) return [24, 38, 30];
  if (y > ridge) return [46, 74, 58];
  if (Math.hypot(x - 0.7, (y - 0.3) * 1.33) < 0.09) return [255, 236, 190];
  return [250 - 120 * (1 - y), 150 + 30 * y, 120 + 90 * (1 - y)];
}

function sidewaysPixels(width: number, height: number): Uint8ClampedArray<ArrayBuffer> {
  const data = new Uint8ClampedArray(width * height * 4);
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      const [uprightX, uprightY] = [1 - y / height, x / width];
      data.set([...eveningColour(uprightX, uprightY), 255], (y * width + x) * 4);
    }
  return data;
}

/** The photo as a phone stores it when held upright: on its side, with a note which way is up. */
export async function sidewaysPhoto(width: number, height: number): Promise<Uint8Array> {
  const data = sidewaysPixels(width, height);
  const codec = createRequire(import.meta.url).resolve('@jsquash/jpeg/codec/enc/mozjpeg_enc.wasm');
  await init(await WebAssembly.compile(readFileSync(codec)));
  const plain = new Uint8Array(await encodeJpeg({ data, width, height } as ImageData, {}));
  return withSegments(plain, [
    { marker: 0xe1, content: Buffer.concat([Buffer.from('Exif\0\0'), cameraNotes()]) },
    { marker: 0xe2, content: Buffer.concat([Buffer.from('ICC_PROFILE\0\x01\x01'), wideColours()]) },
  ]);
}

/** The same as a WebP file, encoded by a browser. */
export async function sidewaysWebp(width: number, height: number): Promise<Uint8Array> {
  const browser = await chromium.launch({
    executablePath: ensureBrowser(),
    args: [...browserArguments],
  });
  const page = await browser.newPage();
  const encoded = await page.evaluate(
    async ([pixels, side]) => {
      const canvas = new OffscreenCanvas(side, pixels.length / 4 / side);
      const picture = new ImageData(new Uint8ClampedArray(pixels), side);
      canvas.getContext('2d')!.putImageData(picture, 0, 0);
      const blob = await canvas.convertToBlob({ type: 'image/webp', quality: 0.8 });
      return [...new Uint8Array(await blob.arrayBuffer())];
    },
    [[...sidewaysPixels(width, height)], width] as const,
  );
  await browser.close();

  const chunk = (name: string, content: Buffer) => {
    const size = Buffer.alloc(4);
    size.writeUInt32LE(content.length);
    return Buffer.concat([Buffer.from(name), size, content, Buffer.alloc(content.length % 2)]);
  };
  const content = Buffer.from(encoded).subarray(8);
  // In the list of what the file holds: notes.
  content[12]! |= 0x08;
  return chunk('RIFF', Buffer.concat([content, chunk('EXIF', cameraNotes())]));
}

/** A TIFF block that names a camera, the orientation 6, and a place at sea. */
function cameraNotes(): Buffer {
  const ascii = 2;
  const short = 3;
  const long = 4;
  const rational = 5;
  const entry = (tag: number, type: number, count: number, value: number) => {
    const bytes = Buffer.alloc(12);
    bytes.writeUInt16LE(tag, 0);
    bytes.writeUInt16LE(type, 2);
    bytes.writeUInt32LE(count, 4);
    bytes.writeUInt32LE(value, 8);
    return bytes;
  };
  const directory = (entries: readonly Buffer[]) => {
    const count = Buffer.alloc(2);
    count.writeUInt16LE(entries.length);
    return Buffer.concat([count, ...entries, Buffer.alloc(4)]);
  };
  const degrees = (...parts: readonly number[]) => {
    const bytes = Buffer.alloc(24);
    parts.forEach((part, index) => {
      bytes.writeUInt32LE(part, index * 8);
      bytes.writeUInt32LE(1, index * 8 + 4);
    });
    return bytes;
  };
  const letter = (text: string) => text.charCodeAt(0);

  const camera = Buffer.from('Made-up camera\0\0');
  const mainSize = 2 + 3 * 12 + 4;
  const placeSize = 2 + 4 * 12 + 4;
  const cameraAt = 8 + mainSize;
  const placeAt = cameraAt + camera.length;
  const latitudeAt = placeAt + placeSize;
  return Buffer.concat([
    Buffer.from([0x49, 0x49, 42, 0, 8, 0, 0, 0]),
    directory([
      entry(0x010f, ascii, camera.length, cameraAt),
      entry(0x0112, short, 1, 6),
      entry(0x8825, long, 1, placeAt),
    ]),
    camera,
    directory([
      entry(1, ascii, 2, letter('N')),
      entry(2, rational, 3, latitudeAt),
      entry(3, ascii, 2, letter('W')),
      entry(4, rational, 3, latitudeAt + 24),
    ]),
    degrees(45, 30, 0),
    degrees(30, 15, 0),
  ]);
}

/** A colour profile with the wide primaries of phone screens and a plain curve. */
function wideColours(): Buffer {
  const fixed = (values: readonly number[]) => {
    const bytes = Buffer.alloc(values.length * 4);
    values.forEach((value, index) => {
      bytes.writeInt32BE(Math.round(value * 65_536), index * 4);
    });
    return bytes;
  };
  const element = (type: string, content: Buffer) =>
    Buffer.concat([Buffer.from(type), Buffer.alloc(4), content]);
  const padded = (bytes: Buffer) => Buffer.concat([bytes, Buffer.alloc(-bytes.length & 3)]);
  const name = Buffer.from('Wide\0');
  const nameLength = Buffer.alloc(4);
  nameLength.writeUInt32BE(name.length);
  const curve = element('curv', Buffer.from([0, 0, 0, 1, 2, 0x33]));
  const elements: readonly (readonly [string, Buffer])[] = [
    ['desc', element('desc', Buffer.concat([nameLength, name, Buffer.alloc(78)]))],
    ['cprt', element('text', Buffer.from('No rights reserved\0'))],
    ['wtpt', element('XYZ ', fixed([0.9642, 1, 0.8249]))],
    ['rXYZ', element('XYZ ', fixed([0.5151, 0.2412, -0.0011]))],
    ['gXYZ', element('XYZ ', fixed([0.292, 0.6922, 0.0419]))],
    ['bXYZ', element('XYZ ', fixed([0.1571, 0.0666, 0.7841]))],
    ['rTRC', curve],
    ['gTRC', curve],
    ['bTRC', curve],
  ];
  const headerSize = 128;
  const table = Buffer.alloc(4 + elements.length * 12);
  table.writeUInt32BE(elements.length);
  let offset = headerSize + table.length;
  elements.forEach(([tag, content], index) => {
    const at = 4 + index * 12;
    table.write(tag, at, 'latin1');
    table.writeUInt32BE(offset, at + 4);
    table.writeUInt32BE(content.length, at + 8);
    offset += padded(content).length;
  });
  const header = Buffer.alloc(headerSize);
  header.writeUInt32BE(offset, 0);
  header.writeUInt32BE(0x02100000, 8);
  header.write('mntrRGB XYZ ', 12, 'latin1');
  header.write('acsp', 36, 'latin1');
  fixed([0.9642, 1, 0.8249]).copy(header, 68);
  return Buffer.concat([header, table, ...elements.map(([, content]) => padded(content))]);
}
