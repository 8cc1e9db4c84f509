/**
 * Draws `assets/shaders/ink_noise.png`, by which ink finds its way through wet paper: clouds of
 * noise that repeat at the edges, one in red and another one in green. Run: `npx tsx tools/card/ink-noise.ts`
 */
import { writeFileSync } from 'node:fs';
import { crc32, deflateSync } from 'node:zlib';

const side = 128;
const octaves = [3, 6, 12, 24];

/** A small generator, so that the picture comes out the same every time. */
function randomNumbers(seed: number): () => number {
  let state = seed;
  return () => {
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0;
    return state / 2 ** 32;
  };
}

const smooth = (share: number): number => share * share * (3 - 2 * share);

function clouds(seed: number): Float64Array {
  const random = randomNumbers(seed);
  const values = new Float64Array(side * side);
  octaves.forEach((cells, octave) => {
    const corners = Float64Array.from({ length: cells * cells }, random);
    const corner = (x: number, y: number) => corners[(y % cells) * cells + (x % cells)]!;
    const strength = 0.5 ** (octave + 1);
    for (let place = 0; place < values.length; place++) {
      const x = ((place % side) / side) * cells;
      const y = (Math.floor(place / side) / side) * cells;
      const [left, top] = [Math.floor(x), Math.floor(y)];
      const [across, down] = [smooth(x - left), smooth(y - top)];
      const upper = corner(left, top) * (1 - across) + corner(left + 1, top) * across;
      const lower = corner(left, top + 1) * (1 - across) + corner(left + 1, top + 1) * across;
      values[place]! += strength * (upper * (1 - down) + lower * down);
    }
  });
  const lowest = values.reduce((a, b) => Math.min(a, b));
  const highest = values.reduce((a, b) => Math.max(a, b));
  return values.map((value) => (value - lowest) / (highest - lowest));
}

function chunk(name: string, data: Buffer): Buffer {
  const body = Buffer.concat([Buffer.from(name, 'latin1'), data]);
  const [length, check] = [Buffer.alloc(4), Buffer.alloc(4)];
  length.writeUInt32BE(data.length);
  check.writeUInt32BE(crc32(body));
  return Buffer.concat([length, body, check]);
}

const channels = [7, 11].map(clouds);
const rows = Buffer.alloc(side * (1 + 3 * side));
for (let y = 0; y < side; y++)
  for (let x = 0; x < side; x++)
    channels.forEach((channel, color) => {
      rows[y * (1 + 3 * side) + 1 + 3 * x + color] = Math.round(255 * channel[y * side + x]!);
    });

const header = Buffer.alloc(13);
header.writeUInt32BE(side, 0);
header.writeUInt32BE(side, 4);
header.set([8, 2, 0, 0, 0], 8);
const signature = Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]);
const file = [
  chunk('IHDR', header),
  chunk('IDAT', deflateSync(rows, { level: 9 })),
  chunk('IEND', Buffer.alloc(0)),
];
writeFileSync(
  new URL('../../assets/shaders/ink_noise.png', import.meta.url),
  Buffer.concat([signature, ...file]),
);
