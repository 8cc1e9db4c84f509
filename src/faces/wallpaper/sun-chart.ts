import { clamp } from '#base/numbers.ts';
import { msPerDay } from '#calendar/clock-reading.ts';
import { sunPositionAt } from '#calendar/sun.ts';
import { clockText } from '#l10n/names/date-words.ts';
import { atOpacity, cssColor } from '#ui/color/color.ts';
import { serifNumeralStyle } from '#ui/text/styles.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { fillBetween, fillDot } from '../painting/paint-shapes.ts';
import {
  type MixedStyle,
  mixedWidth,
  paintMixedRun,
  paintTextAt,
} from '../painting/paint-words.ts';
import { clockAt, hourOfDay } from '../painting/scene-time.ts';
import { midnightOf, sunriseSunset, sunThroughDay } from '../painting/sun-of-day.ts';
import type { WallpaperPlace } from './wallpaper-request.ts';
import type { WallpaperScene } from './wallpaper-scene.ts';

export interface SunScene extends WallpaperScene {
  readonly place: WallpaperPlace;
  readonly isHourKnown: boolean;
}

/** From left to right through the day, and up with the sun. */
interface SunPlot {
  readonly left: number;
  readonly width: number;
  readonly horizon: number;
  /** Of a degree above the horizon; nights are drawn lower. */
  readonly unit: number;
}

const nightShare = 0.35;

const yOfAltitude = ({ horizon, unit }: SunPlot, altitude: number): number =>
  horizon - altitude * unit * (altitude > 0 ? 1 : nightShare);

interface SunLook {
  readonly daylight: number;
  readonly curve: number;
  readonly lineWidth: number;
  /** Words that the curve makes way for. */
  readonly words?: readonly CurveWords[];
}

export function paintSunCurve(pen: Pen, plot: SunPlot, scene: SunScene, look: SunLook): void {
  const { left, width, horizon } = plot;
  const { time, place, skin } = scene;
  const points = sunThroughDay(time, place).map(({ share, altitude }) => ({
    x: left + share * width,
    y: yOfAltitude(plot, altitude),
  }));
  pen.beginPath();
  pen.moveTo(left, horizon);
  for (const { x, y } of points) pen.lineTo(x, Math.min(y, horizon));
  pen.lineTo(left + width, horizon);
  pen.closePath();
  pen.fillStyle = cssColor(atOpacity(skin.accent, look.daylight));
  pen.fill();
  pen.save();
  for (const words of look.words ?? []) keepOff(pen, words);
  pen.beginPath();
  for (const { x, y } of points) pen.lineTo(x, y);
  pen.lineWidth = look.lineWidth;
  pen.strokeStyle = cssColor(atOpacity(skin.ink, look.curve));
  pen.stroke();
  pen.restore();
}

function keepOff(pen: Pen, { start, width, y }: CurveWords): void {
  pen.beginPath();
  pen.rect(-1e4, -1e4, 2e4, 2e4);
  pen.rect(start - 3, y - 7, width + 6, 14);
  pen.clip('evenodd');
}

/** Where the sun stands at the moment of the picture. */
export function sunNow(plot: SunPlot, { time, place }: SunScene) {
  const { altitude } = sunPositionAt(time.instantMs, place.latitude, place.longitude);
  const x = plot.left + (hourOfDay(time) / 24) * plot.width;
  return { altitude, x, y: yOfAltitude(plot, altitude) };
}

/** The way of the sun through a day, with its hours, and with its height at the moment. */
export function paintSunChart(pen: Pen, plot: SunPlot, scene: SunScene): void {
  const { skin, isHourKnown } = scene;
  const { left, width, horizon } = plot;
  fillBetween(pen, [left, horizon, left + width, horizon + 0.75], skin.ink, 0.4);
  const words = isHourKnown ? wordsOnCurve(plot, scene) : [];
  paintSunCurve(pen, plot, scene, { daylight: 0.12, curve: 0.75, lineWidth: 1.1, words });
  const hourStyle = serifNumeralStyle(atOpacity(skin.ink, 0.45), 9);
  for (let hour = 0; hour <= 24; hour += 3) {
    const x = left + (hour / 24) * width;
    fillBetween(pen, [x - 0.4, horizon, x + 0.4, horizon + 4], skin.ink, 0.4);
    paintTextAt(pen, String(hour), hourStyle, { x, y: horizon + 42 });
  }
  if (!isHourKnown) return;
  const { x, y } = sunNow(plot, scene);
  fillBetween(pen, [x - 0.5, Math.min(y, horizon), x + 0.5, Math.max(y, horizon)], skin.accent);
  fillDot(pen, x, y, 3.4, skin.accentBright);
  for (const { text, style, start, ...place } of words)
    paintMixedRun(pen, text, style, { x: start, y: place.y, anchor: 0, maxWidth: place.width });
}

interface CurveWords {
  readonly text: string;
  readonly style: MixedStyle;
  readonly start: number;
  readonly width: number;
  readonly y: number;
}

type Room = readonly [from: number, to: number];

/** Words that begin at x, or end there where the anchor is 1. */
interface WantedWords extends Pick<CurveWords, 'text' | 'style' | 'y'> {
  readonly x: number;
  readonly anchor: 0 | 1;
}

const gap = 8;

/** From left to right. Words that would meet move apart, and shrink only where they fill the room. */
function placedIn([from, to]: Room, words: readonly WantedWords[]): readonly CurveWords[] {
  const lengths = words.map(({ text, style }) => mixedWidth(text, style));
  const length = lengths.reduce((sum, one) => sum + one, 0);
  const scale = Math.min(1, (to - from - (words.length - 1) * gap) / length);
  let free = from;
  let rest = scale * length + (words.length - 1) * gap;
  return words.map(({ text, style, x, y, anchor }, place) => {
    const width = scale * lengths[place]!;
    const start = clamp(x - anchor * width, free, to - rest);
    free = start + width + gap;
    rest -= width + gap;
    return { text, style, start, width, y };
  });
}

const rowHeight = 12;

/** The height of the sun, and when it rises and sets, unless that is close by. */
export function wordsOnCurve(plot: SunPlot, scene: SunScene): readonly CurveWords[] {
  const { left, width, horizon } = plot;
  const { x } = sunNow(plot, scene);
  const height = heightOfSun(plot, scene);
  const events = eventsOfSun(plot, scene).filter((event) => Math.abs(event.x - x) > 70);
  const isInRow = Math.abs(height.y - (horizon - 12)) < rowHeight;
  const row = [...events, ...(isInRow ? [height] : [])].sort((one, other) => one.x - other.x);
  const besideHeight: Room = height.anchor === 0 ? [height.x, left + width] : [left, height.x];
  return [
    ...(isInRow ? [] : placedIn(besideHeight, [height])),
    ...placedIn(
      [left, x - 9],
      row.filter((words) => words.x < x),
    ),
    ...placedIn(
      [x + 9, left + width],
      row.filter((words) => words.x > x),
    ),
  ];
}

function eventsOfSun({ left, width, horizon }: SunPlot, scene: SunScene): readonly WantedWords[] {
  const { time, place, skin, text } = scene;
  const style = { color: atOpacity(skin.ink, 0.55), size: 10 };
  const { rise, set } = sunriseSunset(time, place);
  const events = [
    ['sunriseAt', rise, 1],
    ['sunsetAt', set, 0],
  ] as const;
  return events.flatMap(([key, instantMs, anchor]) => {
    if (instantMs === undefined) return [];
    const x = left + ((instantMs - midnightOf(time)) / msPerDay) * width;
    const words = text(key, { time: clockText(text, clockAt(time, instantMs)) });
    return [{ text: words, style, x, y: horizon - 12, anchor }];
  });
}

const highestOnLeft = 97;

function heightOfSun(plot: SunPlot, scene: SunScene): WantedWords {
  const { text, skin } = scene;
  const { left, width, horizon } = plot;
  const { altitude, x, y } = sunNow(plot, scene);
  const degrees = Math.round(altitude);
  const words = text('solarAltitudeDegrees', {
    altitude: degrees < 0 ? `\u2212${-degrees}` : String(degrees),
  });
  // Outside the curve of the day, and below that of the night; inside only where there is no room.
  const isMorning = x < left + width / 2;
  const isNearEdge = Math.min(x - left, left + width - x) <= 70;
  const isOnRight = altitude < 0 ? isMorning : isMorning === isNearEdge;
  // Right above the hours.
  const lowest = horizon + 30;
  const besideX = y + 12 > lowest ? belowCurve(plot, scene, { x, isOnRight, lowest }) : x;
  // The chart's caption stands in the left corner, as high as a sun right overhead.
  const drop = isOnRight ? 0 : Math.max(0, horizon - highestOnLeft - (y - 4));
  return {
    text: words,
    style: { color: skin.accent, size: 11 },
    x: isOnRight ? besideX + 9 : besideX - 9 - drop,
    y: altitude >= 0 ? y - 4 + drop : Math.min(y + 12, lowest),
    anchor: isOnRight ? 0 : 1,
  };
}

interface BesideSun {
  readonly x: number;
  readonly isOnRight: boolean;
  readonly lowest: number;
}

/** Beside the sun of a deep night the curve is in the way: there is room once it has risen. */
function belowCurve(
  plot: SunPlot,
  { time, place }: SunScene,
  { x, isOnRight, lowest }: BesideSun,
): number {
  const free = sunThroughDay(time, place)
    .filter(({ altitude }) => yOfAltitude(plot, altitude) + 12 <= lowest)
    .map(({ share }) => plot.left + share * plot.width)
    .filter((freeX) => (isOnRight ? freeX >= x : freeX <= x));
  return (isOnRight ? free[0] : free.at(-1)) ?? x;
}
