/*
 * Checks the pixel arithmetic on pictures small enough to read: each letter becomes a pixel with
 * its character code as red, and the result is turned back into letters.
 */
import { expect, test } from 'vitest';
import { type Pixels, shrink, sizeWithin, turnUpright } from './pixels.ts';

/** One letter a pixel, rows divided by a slash. */
function picture(rows: string): Pixels {
  const lines = rows.split('/');
  const letters = lines.join('');
  const data = Uint8ClampedArray.from(
    [...letters].flatMap((letter) => [letter.charCodeAt(0), 0, 0, 255]),
  );
  return { data, width: lines[0]!.length, height: lines.length };
}

function rowsOf({ data, width }: Pixels): string {
  const letters = Array.from({ length: data.length / 4 }, (_, index) =>
    String.fromCharCode(data[index * 4]!),
  ).join('');
  return letters.match(new RegExp(`.{${width}}`, 'g'))!.join('/');
}

// With orientation 6, upright pixel (0, 0) is read from [y, bottom - x] = (0, 1) of BDF/ACE, which
// is A. No place is listed for 1 or 9, so those pictures come back as they were.
test.each([
  [1, 'AB/CD/EF'],
  [2, 'BA/DC/FE'],
  [3, 'FE/DC/BA'],
  [4, 'EF/CD/AB'],
  [5, 'ACE/BDF'],
  [6, 'BDF/ACE'],
  [7, 'FDB/ECA'],
  [8, 'ECA/FDB'],
  [9, 'AB/CD/EF'],
])('a picture stored with orientation %i is turned upright', (orientation, stored) => {
  expect(rowsOf(turnUpright(picture(stored), orientation))).toBe('AB/CD/EF');
});

test('a shrunk picture averages what each of its pixels covers', () => {
  const reds = ({ data }: Pixels) => [...data].filter((_, index) => index % 4 === 0);
  const source: Pixels = {
    data: Uint8ClampedArray.from([0, 30, 90, 60, 0, 30].flatMap((red) => [red, 0, 0, 255])),
    width: 3,
    height: 2,
  };
  // All six pixels add up to 210, and 210 / 6 = 35. In halves, the left one gets (0 + 30 / 2 + 60
  // + 0) / 3 = 25.
  expect(reds(shrink(source, 1, 1))).toEqual([35]);
  // The middle column belongs to both halves.
  expect(reds(shrink(source, 2, 1))).toEqual([25, 45]);
});

// A height of 1 scaled by 2048 / 9000 would round to 0, so it is held at 1.
test.each([
  [4000, 3000, 2048, 1536],
  [3000, 4000, 1536, 2048],
  [2048, 1000, 2048, 1000],
  [2049, 1000, 2048, 1000],
  [9000, 1, 2048, 1],
])('%i by %i pixels become %i by %i', (width, height, smallWidth, smallHeight) => {
  expect(sizeWithin({ width, height }, 2048)).toEqual({ width: smallWidth, height: smallHeight });
});
