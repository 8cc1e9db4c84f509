/*
 * Paints a ready strip of the year's sky over the canvas and marks the day of the picture on it.
 * The strip's dayShare sets the height of the day, and the rest follows from that: a home picture
 * magnifies the strip around it, while otherwise rowsBeside picks two text rows near the line,
 * paintVeil darkens behind them, and paintFacts writes date, sun hours and place there. The veil
 * goes on before line and dot so that they stay bright.
 */
import { clamp } from '#base/numbers.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { clockText, tightDay } from '#l10n/names/date-words.ts';
import { solarTermNameOf } from '#l10n/names/solar-terms.ts';
import type { Text } from '#l10n/text.ts';
import { atOpacity, type Color, cssColor } from '#ui/color/color.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import { serifNumeralStyle } from '#ui/text/styles.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { fillBetween, fillDot } from '../painting/paint-shapes.ts';
import { paintMixedRun, paintTextAt, widthLimit } from '../painting/paint-words.ts';
import { clockAt, hourOfDay, type WallpaperSceneTime } from '../painting/scene-time.ts';
import { sunriseSunset } from '../painting/sun-of-day.ts';
import type { WallpaperPlace } from './wallpaper-request.ts';
import { placeLine } from './wallpaper-words.ts';
import type { YearSkyStrip } from './year-sky-strip.ts';

const warmWhite: Color = 0xfff3eee2;
const magnified = 1.7;

interface YearSkyScene {
  readonly time: WallpaperSceneTime;
  readonly strip: YearSkyStrip;
  readonly place: WallpaperPlace;
  readonly text: Text;
  readonly isHome: boolean;
}

/** The sky over a place from January at the top to December, with the day of the picture. */
export function paintStyleG(pen: Pen, { width, height }: Size, scene: YearSkyScene): void {
  const { strip, isHome } = scene;
  const dayY = strip.dayShare * height;
  pen.imageSmoothingQuality = 'high';
  if (isHome) {
    // The limits between which y keeps the magnified strip covering the canvas from top to bottom.
    // On a height of 800 with dayY = 80 they are −424 and 136, so the wished 440 becomes 136 and
    // the strip starts exactly at 0.
    const covering = [height - magnified * (height - dayY), magnified * dayY] as const;
    const y = clamp(0.55 * height, ...covering);
    pen.drawImage(strip.image, 0, y - magnified * dayY, width, magnified * height);
    fillBetween(pen, [0, 0, width, height], 0xff000000, 0.22);
    fillBetween(pen, [0, y - 0.4, width, y + 0.4], warmWhite, 0.5);
    return;
  }
  pen.drawImage(strip.image, 0, 0, width, height);
  const rows = rowsBeside(dayY, height);
  paintVeil(pen, width, (rows[0] + rows[1]) / 2);
  fillBetween(pen, [0, dayY - 0.4, width, dayY + 0.4], warmWhite, 0.9);
  fillDot(pen, (hourOfDay(scene.time) / 24) * width, dayY, 2.6, warmWhite);
  paintFacts(pen, width, rows, scene);
}

/** Where a word at the edge is still whole, also in the round corner of a screen. */
const edge = 26;

/** One row of words above the line and one below it; both on its inner side near an edge. */
function rowsBeside(dayY: number, height: number): readonly [upper: number, lower: number] {
  const [above, below] = [dayY - 13, dayY + 14];
  const first = Math.max(below, edge);
  const last = Math.min(above, height - edge);
  // On a height of 800, dayY = 20 gives rows at 34 and 53, both below the line; dayY = 790 gives
  // 755 and 774, both above it. Away from the edges the rows are 27 apart, with the line between
  // them.
  if (above < edge) return [first, first + 19];
  return below > height - edge ? [last - 19, last] : [above, below];
}

/** Light days are as light as the letters on them. */
function paintVeil(pen: Pen, width: number, middle: number): void {
  // The veil is 112 high and at full strength within about 20 of the middle, which takes in both
  // rows.
  const [top, bottom] = [middle - 56, middle + 56];
  const veil = pen.createLinearGradient(0, top, 0, bottom);
  for (const [stop, opacity] of [
    [0, 0],
    [0.32, 0.34],
    [0.68, 0.34],
    [1, 0],
  ] as const)
    veil.addColorStop(stop, cssColor(atOpacity(0xff07070a, opacity)));
  pen.fillStyle = veil;
  pen.fillRect(0, top, width, bottom - top);
}

const margin = 18;

function paintFacts(
  pen: Pen,
  width: number,
  [upper, lower]: readonly [number, number],
  scene: YearSkyScene,
): void {
  const { time, place, text } = scene;
  const date = [tightDay(text, time.local), solarTermNameOf(text, time.term.name)];
  // The date shares its row with the sun hours, which start at the left margin, so it may take 58%
  // of the width less the margin, about 208 of 390.
  paintMixedRun(
    pen,
    joinTexts(text, date),
    { color: warmWhite, size: 13, letterSpacing: 1 },
    { x: width - margin, y: upper, anchor: 1, maxWidth: widthLimit(text, 0.58 * width - margin) },
  );
  const { rise, set } = sunriseSunset(time, place);
  // Without both a rise and a set the hours are left out, and the date stands alone in its row.
  if (rise && set) {
    const hours = [rise, set].map((at) => clockText(text, clockAt(time, at))).join('  —  ');
    const style = serifNumeralStyle(atOpacity(warmWhite, 0.75), 11, 0.6);
    paintTextAt(pen, hours, style, { x: margin, y: upper, anchor: 0 });
  }
  paintMixedRun(
    pen,
    placeLine(text, place),
    { color: atOpacity(warmWhite, 0.6), size: 11, letterSpacing: 0.6 },
    { x: margin, y: lower, anchor: 0, maxWidth: widthLimit(text, width - 2 * margin) },
  );
}
