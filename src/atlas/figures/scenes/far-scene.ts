/*
 * Paints what lies behind a trigram's landscape, mostly soft glows, with speckles, lines, a cloud
 * or distant peaks added for some trigrams when the brush is full. Heights shift with the place of
 * the trigram, upper or lower, as the brush reports it. Groups painted through drawAsOne must use
 * the pen handed to the callback, which is why the brush is rebound with brush.with.
 */
import type { Trigram } from '#signs/tables/trigrams.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { drawAsOne } from '../figure-brush.ts';
import { curvePath } from '../paths.ts';
import { drawCloud, drawPeak } from './landforms.ts';
import { SceneBrush, type SceneOptions } from './scene-brush.ts';

/** Apex, height above the foot, height, reach to the left and to the right, as shares of the scene. */
const distantPeaks = [
  [0.2, 0.06, 0.34, 0.14, 0.17],
  [0.78, 0.04, 0.28, 0.13, 0.14],
] as const;

/**
 * The foot is a share of the box height, and the raise is subtracted because y grows downwards: a
 * foot of 0.98 puts the first peak's base at 0.92.
 */
function drawDistantPeaks(brush: SceneBrush, foot: number): void {
  const { width, height } = brush.box;
  for (const [apex, raised, peak, left, right] of distantPeaks)
    drawPeak(brush, {
      isFront: false,
      apex: brush.x(apex),
      base: brush.y(foot - raised),
      height: peak * height,
      left: left * width,
      right: right * width,
    });
}

const scenes: Readonly<Record<Trigram, (brush: SceneBrush) => void>> = {
  qian(brush) {
    brush.inkGlow(brush.at(0.5, brush.isLower ? 0.72 : 0.28), [0.6, 0.5], 1.1);
    if (brush.isFull)
      brush.speckles(brush.part(0.15, brush.isLower ? 0.5 : 0, 0.7, 0.5), 70, 11, 0.18);
  },

  kun(brush) {
    brush.inkGlow(brush.at(0.5, 0.62), [0.56, 0.44], 1.1);
    if (brush.isFull) brush.speckles(brush.part(0.1, 0.45, 0.8, 0.45), 100, 21, 0.2);
  },

  zhen(brush) {
    // Asked first, so a lower trigram gets this glow whether the scene is full or not; the cloud
    // is left for a full scene that is not lower.
    if (brush.isLower) brush.inkGlow(brush.at(0.5, 0.18), [0.5, 0.5], 1);
    else if (!brush.isFull) brush.inkGlow(brush.at(0.5, 0.22), [0.5, 0.4], 1);
    else
      drawAsOne(
        brush.pen,
        brush.part(0.1, 0, 0.4, 0.3),
        (pen) => drawCloud(brush.with(pen), brush.at(0.28, 0.2), 0.16 * brush.box.height),
        0.549,
      );
  },

  xun(brush) {
    brush.inkGlow(brush.at(0.62, 0.5), [0.46, 0.46], 1.1);
    if (!brush.isFull) return;
    const { left, width, height } = brush.box;
    for (const y of [brush.y(0.16), brush.y(0.71)]) {
      // Starts and ends 6 units outside the box, so that the line's ends do not show within it.
      const line = curvePath(
        [left - 6, y],
        [
          [brush.x(0.5), y - 0.1 * height],
          [left + width + 6, y + 0.06 * height],
        ],
      );
      brush.stroke(line, 0.8, brush.ink(0.28));
    }
  },

  kan(brush) {
    brush.inkGlow(brush.at(0.5, brush.isUpper ? 0.68 : 0.42), [0.58, 0.5], 1.3);
  },

  li(brush) {
    brush.lightGlow(brush.at(0.5, 0.58), [0.48, 0.62], 0.6);
  },

  gen(brush) {
    const foot = brush.isUpper ? 0.98 : 0.94;
    if (brush.isFull)
      drawAsOne(
        brush.pen,
        brush.part(0, 0.5, 1, 0.5),
        (pen) => drawDistantPeaks(brush.with(pen), foot),
        0.702,
      );
    // Comes after the peaks, so the haze lies over their feet.
    brush.inkGlow(brush.at(0.5, foot - 0.08), [0.5, 0.18], 1.4);
  },

  dui(brush) {
    const water = brush.waterLine;
    brush.inkGlow(brush.at(0.5, water + 0.14), [0.52, 0.24], 1.4);
    if (!brush.isFull) return;
    const below = brush.part(0.15, water, 0.7, 0.14);
    // Moves the speckles 2 units down from the water line; the height stays, so their lower edge
    // moves as well.
    brush.speckles({ ...below, top: below.top + 2 }, 50, 44, 0.22);
  },
};

/** The washes and the haze behind a trigram's landscape. */
export function drawFarScene(pen: Pen, trigram: Trigram, options: SceneOptions): void {
  scenes[trigram](new SceneBrush(pen, options));
}
