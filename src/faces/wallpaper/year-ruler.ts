/*
 * Paints a thin line with ticks, lays the accent colour over the part of the year reached so far,
 * and names both ends if asked to. Later strokes cover earlier ones, so the order matters.
 */
import { atOpacity } from '#ui/color/color.ts';
import type { Skin } from '#ui/skin/skins.ts';
import { kaitiTextStyle } from '#ui/text/styles.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { fillBetween } from '../painting/paint-shapes.ts';
import { paintTextAt } from '../painting/paint-words.ts';
import type { WallpaperSceneTime } from '../painting/scene-time.ts';

interface RulerPlace {
  readonly left: number;
  readonly right: number;
  readonly y: number;
  readonly hasLabels: boolean;
}

/** Where a term stands in the year, from 小寒 in January (0) to 冬至 (23). */
export const termOfYear = ({ term }: WallpaperSceneTime): number => (term.index + 2) % 24;

/** The year as a rule of its 24 terms, with the present one marked. */
export function paintYearRuler(
  pen: Pen,
  time: WallpaperSceneTime,
  { ink, accent }: Skin,
  { left, right, y, hasLabels }: RulerPlace,
): void {
  const step = (right - left) / 24;
  fillBetween(pen, [left, y, right, y + 0.75], ink, 0.3);
  // 24 terms have 25 borders, hence the tick at 24 too. Every sixth one is long, which splits the
  // year into quarters.
  for (let tick = 0; tick <= 24; tick++) {
    const x = left + tick * step;
    const isLong = tick % 6 === 0;
    fillBetween(pen, [x - 0.4, y - (isLong ? 6 : 3), x + 0.4, y], ink, isLong ? 0.5 : 0.32);
  }
  // From 0 to 240 a step is 10; term index 0 is third in the year, so its stretch runs from 20 to
  // 30.
  const start = left + termOfYear(time) * step;
  // Pale up to the end of the present term, then full and thicker over that term alone.
  fillBetween(pen, [left, y - 1, start + step, y + 0.5], accent, 0.35);
  fillBetween(pen, [start, y - 1, start + step, y + 1.4], accent);
  if (!hasLabels) return;
  const style = kaitiTextStyle(atOpacity(ink, 0.42), 10);
  paintTextAt(pen, '小寒', style, { x: left, y: y + 14, anchor: 0 });
  paintTextAt(pen, '冬至', style, { x: right, y: y + 14, anchor: 1 });
}
