import { roundHalfAwayFromZero } from '#base/numbers.ts';

/** Rows of red, green, blue and alpha. */
export interface Pixels {
  readonly data: Uint8ClampedArray;
  readonly width: number;
  readonly height: number;
}

/** The size whose longer side is the limit, if it was longer. */
export function sizeWithin(
  { width, height }: Pick<Pixels, 'width' | 'height'>,
  limit: number,
): Pick<Pixels, 'width' | 'height'> {
  const longer = Math.max(width, height);
  if (longer <= limit) return { width, height };
  const scaled = (side: number) => Math.max(1, roundHalfAwayFromZero((side * limit) / longer));
  return { width: scaled(width), height: scaled(height) };
}

/** A smaller picture; each of its pixels is the average of the area that it covers. */
export function shrink(source: Pixels, width: number, height: number): Pixels {
  const data = new Uint8ClampedArray(width * height * 4).fill(255);
  const columnSpans = spansOf(source.width, width);
  const narrowed = new Float64Array(width * 3);
  const sums = new Float64Array(width * 3);
  let narrowedRow = -1;

  function narrowRow(row: number): void {
    if (row === narrowedRow) return;
    narrowedRow = row;
    const start = row * source.width * 4;
    columnSpans.forEach(({ first, last, firstShare, lastShare }, column) => {
      let [red, green, blue] = [0, 0, 0];
      for (let x = first; x <= last; x++) {
        const share = x === first ? firstShare : x === last ? lastShare : 1;
        const pixel = start + x * 4;
        red += source.data[pixel]! * share;
        green += source.data[pixel + 1]! * share;
        blue += source.data[pixel + 2]! * share;
      }
      narrowed[column * 3] = red;
      narrowed[column * 3 + 1] = green;
      narrowed[column * 3 + 2] = blue;
    });
  }

  const covered = (source.width / width) * (source.height / height);
  spansOf(source.height, height).forEach(({ first, last, firstShare, lastShare }, row) => {
    sums.fill(0);
    for (let y = first; y <= last; y++) {
      narrowRow(y);
      const share = y === first ? firstShare : y === last ? lastShare : 1;
      for (let index = 0; index < sums.length; index++) sums[index]! += narrowed[index]! * share;
    }
    for (let column = 0; column < width; column++) {
      const pixel = (row * width + column) * 4;
      for (let channel = 0; channel < 3; channel++)
        data[pixel + channel] = sums[column * 3 + channel]! / covered;
    }
  });
  return { data, width, height };
}

/** Which pixels of a longer side fall into one of a shorter side, and how much of the outer two. */
interface Span {
  readonly first: number;
  readonly last: number;
  readonly firstShare: number;
  readonly lastShare: number;
}

function spansOf(from: number, to: number): Span[] {
  const step = from / to;
  return Array.from({ length: to }, (_, index) => {
    const [start, end] = [index * step, Math.min((index + 1) * step, from)];
    const first = Math.floor(start);
    const last = Math.max(first, Math.ceil(end) - 1);
    const firstShare = Math.min(end, first + 1) - start;
    return { first, last, firstShare, lastShare: end - last };
  });
}

/** Where a pixel of the upright picture stands in one that is stored otherwise. */
type Place = (x: number, y: number, right: number, bottom: number) => readonly [number, number];

/** By the orientation that EXIF gives; 5 to 8 lie on their side. */
const places: Readonly<Record<number, Place>> = {
  2: (x, y, right) => [right - x, y],
  3: (x, y, right, bottom) => [right - x, bottom - y],
  4: (x, y, _, bottom) => [x, bottom - y],
  5: (x, y) => [y, x],
  6: (x, y, _, bottom) => [y, bottom - x],
  7: (x, y, right, bottom) => [right - y, bottom - x],
  8: (x, y, right) => [right - y, x],
};

export function turnUpright(source: Pixels, orientation: number): Pixels {
  const place = places[orientation];
  if (!place) return source;
  const [width, height] =
    orientation < 5 ? [source.width, source.height] : [source.height, source.width];
  const from = wordsOf(source);
  const data = new Uint8ClampedArray(width * height * 4);
  const to = new Uint32Array(data.buffer);
  const [right, bottom] = [source.width - 1, source.height - 1];
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const [sourceX, sourceY] = place(x, y, right, bottom);
      to[y * width + x] = from[sourceY * source.width + sourceX]!;
    }
  }
  return { data, width, height };
}

/** One number a pixel. */
function wordsOf({ data }: Pixels): Uint32Array {
  return new Uint32Array(data.buffer, data.byteOffset, data.byteLength / 4);
}
