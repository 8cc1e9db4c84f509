/*
 * Compares two ways of painting the wheels in a real browser: afresh with paintPlateRings, and
 * from turned pictures with TurnedWheels. Both get the same scene and letters, and must agree in
 * the month boxes they return and, nearly, in their pixels.
 */
import { expect, test } from 'vitest';
import { loadText } from '#l10n/load-text.ts';
import { CaptionComposer } from '#l10n/words/date-captions.ts';
import { skinScenePalette } from '#ui/skin/scene-palette.ts';
import { skinNamed } from '#ui/skin/skins.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { BirthDialState } from './birth-dial-state.ts';
import { buildFrame } from './build-frame.ts';
import { pageDialLayout } from './dial-layout.ts';
import { paintPlateRings } from './paint-plate-rings.ts';
import { PlateLetters } from './plate-letters.ts';
import { TurnedWheels } from './turned-wheels.ts';

const side = 540;
const text = await loadText('en');
const look = {
  palette: skinScenePalette(skinNamed('paper')),
  composer: new CaptionComposer(text),
  isStill: true,
};
/**
 * A round plate, with 10 pixels left free on every side of the picture. As it counts as whole,
 * nothing on it fades or is left out for its place.
 */
const plate = {
  ...pageDialLayout.plate,
  ...{ centre: { x: side / 2, y: side / 2 }, radiusX: 260, radiusY: 260, isWhole: true },
};

/** How dark it is in each of 36 by 36 squares: a hair's breadth doesn't matter. */
function painted<Result>(paint: (pen: Pen) => Result) {
  const pen = new OffscreenCanvas(side, side).getContext('2d')!;
  pen.fillStyle = 'white';
  pen.fillRect(0, 0, side, side);
  const result = paint(pen);
  // Each small square averages about 15 by 15 pixels, so slight differences in smoothing along the
  // lines almost vanish, while a missing or misplaced word still shows.
  const small = new OffscreenCanvas(36, 36).getContext('2d')!;
  small.imageSmoothingQuality = 'high';
  small.drawImage(pen.canvas, 0, 0, 36, 36);
  return { result, squares: small.getImageData(0, 0, 36, 36).data };
}

test.each([
  [1900, 1, 20],
  [1990, 8, 15],
  [2024, 2, 29],
])('turned pictures of the wheels show %i as painting it anew does', (year, month, day) => {
  const dial = new BirthDialState({
    layout: { ...pageDialLayout, plate },
    lastYear: 2026,
    look,
  });
  dial.setBirthMoment({ year, month, day });
  const scene = buildFrame(dial).plate;
  const letters = new PlateLetters(text, look.palette, 1, 1);
  const wheels = new TurnedWheels(letters, 1);
  expect(wheels.canPaint(scene)).toBe(true);
  const anew = painted((pen) => paintPlateRings(pen, scene, letters));
  const turned = painted((pen) => wheels.paint(pen, scene));
  // Two decimals hide rounding errors from the different order of sums. The order of the boxes
  // counts as well.
  const rounded = (boxes: typeof anew.result) =>
    boxes.map(({ left, top, wheel, day: of }) => [wheel, of, left.toFixed(2), top.toFixed(2)]);
  expect(rounded(turned.result)).toEqual(rounded(anew.result));
  const apart = turned.squares.map((value, place) => Math.abs(value - anew.squares[place]!));
  // The largest difference is checked, not the mean, so that one wrong square can't hide among the
  // many that match. Channels run from 0 to 255.
  expect(Math.max(...apart)).toBeLessThan(8);
});
