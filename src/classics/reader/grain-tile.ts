const side = 160;
const cell = 2;
const cells = side / cell;
const levels = 15;

/** From 0 to 1, always the same for the same place. */
function chanceAt(x: number, y: number, key: number): number {
  let hash = Math.imul(x, 0x27d4eb2d) ^ Math.imul(y, 0x165667b1) ^ Math.imul(key, 0x9e3779b9);
  hash ^= hash >>> 16;
  hash = Math.imul(hash, 0x7feb352d);
  hash ^= hash >>> 15;
  hash = Math.imul(hash, 0x846ca68b);
  return ((hash ^ (hash >>> 16)) >>> 8) / 0xffffff;
}

/** Soft spots that go on beyond the tile's edges. */
function spotAt(x: number, y: number): number {
  const [column, row] = [Math.floor(x / cell), Math.floor(y / cell)];
  const [right, down] = [(x % cell) / cell, (y % cell) / cell];
  const corner = (i: number, j: number) => chanceAt((column + i) % cells, (row + j) % cells, 7);
  const along = (j: number) => corner(0, j) + (corner(1, j) - corner(0, j)) * right;
  return along(0) + (along(1) - along(0)) * down;
}

function grainAt(x: number, y: number): number {
  const share = 0.45 * spotAt(x, y) + 0.55 * chanceAt(x, y, 3);
  return Math.round(levels * share ** 1.6) / levels;
}

async function makeTile(): Promise<string> {
  const canvas = new OffscreenCanvas(side, side);
  const pen = canvas.getContext('2d')!;
  const pixels = pen.createImageData(side, side);
  pixels.data.fill(255);
  for (let at = 0; at < side * side; at++)
    pixels.data[4 * at + 3] = 255 * grainAt(at % side, Math.floor(at / side));
  pen.putImageData(pixels, 0, 0);
  return URL.createObjectURL(await canvas.convertToBlob());
}

let tile: Promise<string> | undefined;

/** The address of a picture of white grain that can be laid side by side; made once. */
export function grainTile(): Promise<string> {
  tile ??= makeTile();
  return tile;
}
