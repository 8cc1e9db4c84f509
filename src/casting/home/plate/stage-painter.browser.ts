/*
 * Draws real scenes on a canvas in the browser, through `StagePainter`, and judges the pixels or
 * merely that nothing throws. `sceneAt` gives a fixed scene in which only the opacity varies.
 */
import { expect, test } from 'vitest';
import { skinNamed } from '#ui/skin/skins.ts';
import { ringsAtRest } from '../../painters/ring-radians.ts';
import { sceneLightingFor } from '../../painters/scene-lighting.ts';
import { StagePainter, type StageScene } from './stage-painter.ts';

const size = { width: 300, height: 300 };
const skin = skinNamed('ink');
const lighting = sceneLightingFor(undefined, skin);

const sceneAt = (opacity: number): StageScene => ({
  size,
  pixelRatio: 1,
  skin,
  lighting,
  disc: { centre: { x: 150, y: 150 }, scale: 1, boxSide: 300, opacity, hidden: false },
  plate: { hourBranch: '子', termName: '冬至', ringRadians: ringsAtRest },
  captions: { left: '', leftColour: skin.ink, right: '', moonElongation: 0 },
  captionsOpacity: 1,
  flash: { colour: skin.ink, shown: 0 },
  flashRadius: 0,
  formerOpacity: 0,
});

/** The mean brightness of the plate's pixels. */
function brightness(opacity: number, comesIn: boolean): number {
  const canvas = Object.assign(document.createElement('canvas'), size);
  const painter = new StagePainter(canvas);
  painter.draw(sceneAt(opacity), { moving: opacity < 1, comesIn });
  const { data } = canvas.getContext('2d')!.getImageData(0, 0, 300, 300);
  painter.clear();
  // Every fourth byte is alpha and is left out, so 300 × 300 pixels with three colours each make
  // 270,000 values.
  return data.reduce((sum, value, place) => (place % 4 === 3 ? sum : sum + value), 0) / 270_000;
}

test('a plate that comes in is as far there as it says', () => {
  const [ground, half, full] = [0, 0.5, 1].map((opacity) => brightness(opacity, true));
  // Blending is linear, so half opacity must lie midway between bare ground and full plate, to
  // within half a brightness level.
  expect(half).toBeCloseTo((ground! + full!) / 2, 0);
  // Without this, a plate that was not drawn at all would pass the line above.
  expect(full).toBeGreaterThan(ground! + 4);
  // At full opacity both calls take the path for a plate at rest, hence exact equality.
  expect(full).toBe(brightness(1, false));
});

test('a plate can be set in motion after the phone was turned on its side and back', () => {
  const painter = new StagePainter(Object.assign(document.createElement('canvas'), size));
  const upright = sceneAt(1);
  const sideways = { ...upright, disc: { ...upright.disc, boxSide: 200 } };
  // Only asks for the preparations and runs none, so the last drawing finds pictures begun for
  // side 300 after side 200 was drawn in between.
  painter.motionPreparations(upright);
  painter.draw(sideways, { moving: false });
  expect(() => painter.draw(upright, { moving: true })).not.toThrow();
  painter.clear();
});
