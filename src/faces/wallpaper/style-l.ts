/*
 * Draws a solar and a lunar day scale that slide under a fixed needle as the hour passes.
 * `paintScale` places the midnights from the time of day, and `paintDay` fills in each day and
 * notes where month names landed. The captions come last because they give way to those names.
 * With `isHome` set, the same scale is drawn enlarged and faint, without captions.
 */
import { clamp } from '#base/numbers.ts';
import { addDays } from '#calendar/gregorian.ts';
import { lunarDateFromGregorian } from '#calendar/lunar-date.ts';
import { hanVariant } from '#l10n/names/han-script.ts';
import { languageOfText } from '#l10n/words/calendar-names.ts';
import { lunarMonthWord } from '#l10n/words/lunar-dates.ts';
import { atOpacity, type Color, cssColor } from '#ui/color/color.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import { kaitiTextStyle, serifNumeralStyle } from '#ui/text/styles.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { fillBetween } from '../painting/paint-shapes.ts';
import {
  paintMixedRun,
  paintTextAt,
  sansTextStyle,
  textWidth,
  widthLimit,
} from '../painting/paint-words.ts';
import { doubleHourIndex, hourOfDay, type WallpaperSceneTime } from '../painting/scene-time.ts';
import { paintApart } from './paint-apart.ts';
import type { WallpaperScene } from './wallpaper-scene.ts';

interface FineScaleScene extends WallpaperScene {
  readonly caption: string | undefined;
}

const dayWidth = 66;
/**
 * Whatever the hour, five days either way cover at least 5 × 66 = 330 on both sides of the needle,
 * enough for a width of 660.
 */
const nearDays = 5;
/**
 * Halfway down the needle, which runs from 390 to 674, and in the gap between the two rules.
 */
const middle = 532;

/** The days around the moment on two rules, which lie under a needle that never moves. */
export function paintStyleL(pen: Pen, size: Size, scene: FineScaleScene, sharpness: number): void {
  const { skin, text, caption, isHome } = scene;
  const { width, height } = size;
  pen.fillStyle = cssColor(skin.paper);
  pen.fillRect(0, 0, width, height);
  if (isHome) {
    pen.save();
    pen.globalAlpha = 0.451;
    paintApart(pen, size, sharpness, (layer) => {
      // Read from the last step to the first: the middle of the needle goes to the origin, grows
      // by 1.6 there and is set down at 0.66 of the height. In another order the scale would also
      // shift its place.
      layer.translate(width / 2, 0.66 * height);
      layer.scale(1.6, 1.6);
      layer.translate(-width / 2, -middle);
      paintScale(layer, width, scene);
    });
    pen.restore();
    return;
  }
  if (caption) {
    const style = { color: atOpacity(skin.ink, 0.86), size: 15, letterSpacing: 1.2 };
    const maxWidth = widthLimit(text, width - 36);
    paintMixedRun(pen, caption, style, { x: 18, y: 346, anchor: 0, maxWidth });
  }
  const months = paintScale(pen, width, scene);
  paintCaption(pen, scene, text('gregorianLabel'), months.solar, { y: 406, aside: -18 });
  paintCaption(pen, scene, text('calendarLunisolar'), months.lunar, { y: 658, aside: 18 });
}

interface Span {
  readonly from: number;
  readonly to: number;
}

/** Names a rule, a line further out where a month begins in its place. */
function paintCaption(
  pen: Pen,
  { skin, text }: WallpaperScene,
  words: string,
  months: readonly Span[],
  { y, aside }: { readonly y: number; readonly aside: number },
): void {
  const style = sansTextStyle(text, atOpacity(skin.ink, 0.42), 9.5, 1.6);
  const right = 18 + textWidth(words, style);
  // An overlap test with 8 to spare on either side of the caption, which starts at 18. If the
  // caption ends at 68, a name starting at 75 pushes it aside, while one ending at 10 does not.
  const isTaken = months.some(({ from, to }) => from < right + 8 && to > 10);
  paintTextAt(pen, words, style, { x: 18, y: isTaken ? y + aside : y, anchor: 0 });
}

interface MonthNames {
  readonly solar: Span[];
  readonly lunar: Span[];
}

/** Gives the places of the names of months. */
function paintScale(pen: Pen, width: number, scene: WallpaperScene): MonthNames {
  const { time, skin } = scene;
  const centre = width / 2;
  const months: MonthNames = { solar: [], lunar: [] };
  for (const top of [420, 548]) fillBetween(pen, [0, top, width, top + 96], skin.ink, 0.035);
  for (let day = -nearDays; day <= nearDays; day++) {
    // The moment itself always falls on the centre. At 18:00 today's midnight lies 0.75 × 66 =
    // 49.5 to the left and the next one 16.5 to the right.
    const x = centre + (day - hourOfDay(time) / 24) * dayWidth;
    if (x <= width + 40 && x + dayWidth >= -40) paintDay(pen, { day, x, width }, scene, months);
  }
  // Painted after the days so that it lies over their marks.
  const needle = skin.accentBright;
  fillBetween(pen, [centre - 0.5, 390, centre + 0.5, 674], needle);
  fillBetween(pen, [centre - 4, 390, centre + 4, 391], needle);
  fillBetween(pen, [centre - 4, 673, centre + 4, 674], needle);
  return months;
}

interface DayPlace {
  /** From that of the picture. */
  readonly day: number;
  /** Of its midnight. */
  readonly x: number;
  readonly width: number;
}

function paintDay(pen: Pen, place: DayPlace, scene: WallpaperScene, months: MonthNames): void {
  const { day, x, width } = place;
  const { time, skin, text } = scene;
  const language = languageOfText(text);
  const date = addDays(time.local, day);
  const lunar = lunarDateFromGregorian(date.year, date.month, date.day);
  const isToday = day === 0;
  // Full strength at the needle, about 0.19 at the edges of the picture, and never below 0.12.
  const fade = (at: number) => clamp(1 - Math.abs(at - width / 2) / (0.62 * width), 0.12, 1);

  // Double-hours change at the odd hours, so midnight falls inside one and gets its own, longer
  // tick below.
  for (let hour = 1; hour < 24; hour += 2) {
    const at = x + (hour / 24) * dayWidth;
    for (const top of [420, 637])
      fillBetween(pen, [at - 0.35, top, at + 0.35, top + 7], skin.accent, 0.32 * fade(at));
  }
  if (isToday) {
    // Double-hour index 7 gives 13, so the bar runs from x + 35.75 to x + 41.25, two hours wide.
    // Index 0 gives −1, and the bar then starts left of midnight.
    const start = x + (startOfDoubleHour(time) / 24) * dayWidth;
    fillBetween(pen, [start, 420, start + dayWidth / 12, 422], skin.accentBright);
  }
  const paintTick = (isFirst: boolean, from: number, direction: 1 | -1) => {
    const ends = [from, from + direction * (isFirst ? 96 : 26)];
    // The lower tick grows upwards, from 644 to 618, so its ends are sorted to put the top first.
    // On the first of a month the tick crosses the whole rule of 96.
    const corners = [x - 0.6, Math.min(...ends), x + 0.6, Math.max(...ends)] as const;
    fillBetween(pen, corners, skin.accent, (isFirst ? 0.9 : 0.55) * fade(x));
  };
  paintTick(date.day === 1, 420, 1);
  paintTick(lunar.day === 1, 644, -1);

  const noon = x + dayWidth / 2;
  const dayColor = (opacity: number): Color =>
    isToday ? atOpacity(skin.accentBright, fade(noon)) : atOpacity(skin.ink, opacity * fade(noon));
  const dayOfMonth = serifNumeralStyle(dayColor(0.78), 34);
  paintTextAt(pen, String(date.day), dayOfMonth, { x: noon, y: 486 });
  const lunarDay = hanVariant(language, lunar.dayLabel);
  paintTextAt(pen, lunarDay, kaitiTextStyle(dayColor(0.72), 20), { x: noon, y: 578 });

  const paintMonth = (spans: Span[], name: string, y: number) => {
    const style = kaitiTextStyle(atOpacity(skin.ink, 0.8 * fade(x)), 13);
    paintTextAt(pen, name, style, { x: x + 6, y, anchor: 0 });
    // Has to match the place where the name was painted, since `paintCaption` tests against it.
    spans.push({ from: x + 6, to: x + 6 + textWidth(name, style) });
  };
  const monthName = () => text('monthName', { month: String(date.month) });
  if (date.day === 1) paintMonth(months.solar, monthName(), 406);
  if (lunar.day === 1) paintMonth(months.lunar, lunarMonthWord(text, lunar), 658);
}

/** In hours of the day; after 23:00 that is 子 of the coming midnight. */
const startOfDoubleHour = (time: WallpaperSceneTime): number =>
  time.local.hour === 23 ? 23 : 2 * doubleHourIndex(time) - 1;
