/**
 * Draws `assets/shaders/ink_noise.png`, by which ink finds its way through wet paper: clouds of
 * noise that repeat at the edges, one in red and another one in green. Run: `npx tsx tools/card/ink-noise.ts`
 */
import { writeFileSync } from 'node:fs';
import { pngOf } from '../png.ts';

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

const channels = [7, 11].map(clouds);
const rgb = new Uint8Array(3 * side * side);
channels.forEach((channel, color) => {
  channel.forEach((strength, place) => {
    rgb[3 * place + color] = Math.round(255 * strength);
  });
});
writeFileSync(
  new URL('../../assets/shaders/ink_noise.png', import.meta.url),
  pngOf({ width: side, height: side, rgb }),
);
