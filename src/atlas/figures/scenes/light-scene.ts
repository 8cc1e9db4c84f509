/*
 * Adds the bright touches to a trigram's landscape: the sun, flashes, glints, sparks. The trigram
 * picks a function from a table, which works on a new brush in shares of the box. Several
 * positions repeat numbers used for the main scene, so a change to the landscape there needs the
 * same change here.
 */
import { Mulberry32Random } from '#base/mulberry32-random.ts';
import type { Trigram } from '#signs/tables/trigrams.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { circlePath, curvePath, linePath, type Point } from '../paths.ts';
import { SceneBrush, type SceneOptions } from './scene-brush.ts';

/** A short line of light on water. */
function drawGlint(brush: SceneBrush, [x, y]: Point, half: number, opacity: number): void {
  brush.stroke(linePath([x - half, y], [x + half, y]), 1, brush.light(opacity));
}

const scenes: Readonly<Record<Trigram, (brush: SceneBrush) => void>> = {
  qian(brush) {
    const sun = brush.at(0.5, brush.isLower ? 0.42 : 0.62);
    const radius = 0.11 * brush.box.height;
    // The glow takes 3.2 times the 0.11 that also sets the radius of the sun; change both
    // together.
    brush.lightDot(sun, 3.2 * 0.11, 1);
    brush.stroke(circlePath(sun, radius), brush.unit, brush.light(0.95));
    brush.dot(sun, 0.55 * radius, brush.light(0.9));
  },

  kun(brush) {
    if (!brush.isUpper) brush.lightGlow(brush.at(0.5, 0.06), [0.5, 0.3], 0.35);
  },

  zhen(brush) {
    // These follow the upper ends of the bolts in the main scene. A double scene has two bolts,
    // but only the left one gets a flash.
    const flash = { upper: [0.62, 0.36], lower: [0.6, 0.02], double: [0.4, 0.02] } as const;
    const [x, y] = flash[brush.placement];
    brush.lightDot(brush.at(x, y), 0.35, 1.1);
  },

  xun(brush) {
    if (!brush.isFull) return;
    const random = new Mulberry32Random(5);
    for (let mote = 0; mote < 7; mote++) {
      const centre = brush.at(0.7 * random.next() + 0.2, 0.7 * random.next() + 0.12);
      const radius = 0.8 * random.next() + 0.9;
      brush.dot(centre, radius, brush.light(0.4 * random.next() + 0.35));
    }
  },

  kan(brush) {
    // Starts from the height of the first row of waves, 0.4 or 0.12, and goes up a little, so the
    // glints lie on the humps.
    const crest = (brush.isUpper ? 0.4 : 0.12) - 0.06;
    [0.3, 0.48, 0.62, 0.8].forEach((x, place) => {
      const isHigh = place % 2 === 1;
      const glint = brush.at(x, crest - (isHigh ? 0.05 : 0));
      drawGlint(brush, glint, 4, 0.8);
      if (isHigh) brush.dot(glint, 1.2, brush.light(0.9));
    });
  },

  li(brush) {
    const size = 0.88;
    brush.lightDot(brush.at(0.5, 0.96 - 0.3 * size), 0.32 * size, 1.2);
    brush.dot(brush.at(0.51, 0.96 - 0.36 * size), 1.8 * brush.unit, brush.light(0.95));
    if (!brush.isFull) return;
    const random = new Mulberry32Random(30);
    for (let spark = 0; spark < 6; spark++) {
      const x = 0.5 + (random.next() - 0.5) * 0.34;
      // Sparks spread from 0.3 of the box height up to 0.14 above its top, round and over the tip
      // of the tallest flame.
      const centre = brush.at(x, 0.96 - size * (0.5 * random.next() + 0.75));
      const radius = 0.9 * random.next() + 0.8;
      brush.dot(centre, radius, brush.light(0.5 * random.next() + 0.3));
    }
  },

  gen(brush) {
    const foot = brush.isUpper ? 0.98 : 0.94;
    // Apex, height and right reach of the front peak in the main scene. The light follows that
    // peak's right slope and stops at 0.82 of the reach, before the foot.
    const [x, height, reach] = brush.isDouble ? [0.49, 0.92, 0.3] : [0.46, 0.9, 0.32];
    const ridge = curvePath(brush.at(x, foot - height), [
      brush.at(x + 0.4 * reach, foot - 0.5 * height),
      brush.at(x + 0.82 * reach, foot - 0.12 * height),
    ]);
    brush.stroke(ridge, 0.8 * brush.unit, brush.light(0.55));
    brush.lightGlow(brush.at(x, foot - 0.04), [0.4, 0.12], 0.35);
  },

  dui(brush) {
    const water = brush.y(brush.waterLine);
    [0.2, 0.55, 0.62, 0.85].forEach((x, place) => {
      drawGlint(brush, [brush.x(x), water + (place % 2 === 1 ? 10 : 4)], 5, 0.7);
    });
  },
};

/** What shines in a trigram's landscape, drawn last. */
export function drawLightScene(pen: Pen, trigram: Trigram, options: SceneOptions): void {
  scenes[trigram](new SceneBrush(pen, options));
}
