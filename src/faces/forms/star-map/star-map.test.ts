/*
 * Checks the star map's geometry, label placing and month phrases with numbers small enough to
 * follow by hand, without painting anything.
 */
import { expect, test } from 'vitest';
import { backgroundStars } from './background-stars.ts';
import { culminationOf } from './culminations.ts';
import { boxAround, isFree, placeLabels, StarStrip } from './star-map-layout.ts';

const size = { width: 800, height: 300 };

test('the full moon stands on the meridian, and the new one at the side', () => {
  const strip = new StarStrip(size, 30);
  // At 800 wide a degree is 5 across. Elongation 1 lies 179 degrees aside, 626.5 to the left after
  // the factor 0.7, and is held at 40.
  expect(strip.moon(180).x).toBe(400);
  expect(strip.moon(1).x).toBe(40);
  expect(strip.point(35, 10)).toEqual({ x: 425, y: 126 });
});

test('names keep clear of each other, beginning with the lodge on the meridian', () => {
  const lodges = [0, 1, 2].map((rightAscension) => ({ rightAscension, declination: 0 }));
  const labels = placeLabels({
    ...{ strip: new StarStrip(size, 0), lodges, currentLodge: 1, taken: [] },
    sizeOf: () => ({ width: 14, height: 14 }),
  });
  // Boxes are 22 wide but their middles 5 apart, so each row holds one name and the third lodge
  // finds no room.
  expect([...labels.keys()]).toEqual([1, 0]);
  expect([...labels.values()].map(({ top }) => top)).toEqual([57, 81]);
});

test('no star is cut by the card or lies under words', () => {
  const words = [boxAround({ x: 100, y: 100 }, 20)];
  const places = [
    { x: 400, y: 150 },
    { x: 3, y: 3 },
    { x: 100, y: 108 },
  ];
  expect(places.map((place) => isFree(place, 2, size, words))).toEqual([true, false, false]);
  expect(backgroundStars.length).toBe(150);
});

test('the stars of dusk and dawn follow the month', () => {
  const at = (termIndex: number, hour: number, isTraditional = false) =>
    culminationOf({ termIndex, hour, isTraditional });
  // Term 3 halves to row 1, term 17 to row 8; hour 12 already counts as dusk.
  expect([at(3, 11), at(3, 12), at(17, 12, true)]).toEqual(['旦建星中', '昏弧中', '昏虛中']);
});
