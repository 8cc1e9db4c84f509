/*
 * Paints the moon at 21:00 of each day in a lunar year, a column to a month and a row to a day,
 * or, where `isHome` is set, the current month alone in rows of five. Both pictures draw on one
 * table of elongations, held under lunar year and clock offset. The year picture finds today by
 * day number; the month picture and the line of words go by the lunar day.
 */
import { RecentMap } from '#base/recent-map.ts';
import { instantOfReading, readingOn } from '#calendar/clock-reading.ts';
import { addDays, dayNumberOf, type GregorianDate } from '#calendar/gregorian.ts';
import { julianDayOf } from '#calendar/julian-day.ts';
import {
  gregorianFromLunarDate,
  type LunarMonth,
  lunarMonthLabel,
  lunarMonthsOfYear,
} from '#calendar/lunar-date.ts';
import { moonPhaseAt } from '#calendar/moon.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { atOpacity, type Color, cssColor } from '#ui/color/color.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import { isLightSkin } from '#ui/skin/skin-tones.ts';
import { kaitiTextStyle } from '#ui/text/styles.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { paintMoonDisc } from '../painting/moon-disc.ts';
import { paintRow, paintTextAt } from '../painting/paint-words.ts';
import type { WallpaperSceneTime } from '../painting/scene-time.ts';
import type { WallpaperScene } from './wallpaper-scene.ts';
import { lunarDateLine, moonPhaseLabel, yearLabel } from './wallpaper-words.ts';

interface MoonMonth extends LunarMonth {
  readonly firstDay: number;
  /** How far the moon is ahead of the sun on each evening, in degrees. */
  readonly elongations: readonly number[];
}

/**
 * The offset belongs in the key because it shifts the instant of 21:00 and with it the
 * elongations.
 */
const tables = new RecentMap<string, readonly MoonMonth[]>(12);

/** The moon of every evening of a lunar year, month by month. */
const lunarYearMoonTable = (year: number, offsetMinutes: number): readonly MoonMonth[] =>
  tables.get(`${year} ${offsetMinutes}`, () => {
    // Moves on by a month's length at each step of the `map`, so the months must come in calendar
    // order with a leap month in its place; otherwise the first days after it would be wrong.
    let date: GregorianDate = gregorianFromLunarDate(year, 1, 1);
    return lunarMonthsOfYear(year).map((month) => {
      const first = date;
      date = addDays(first, month.days);
      const elongations = Array.from({ length: month.days }, (_, day) => {
        const evening = readingOn(addDays(first, day), 21);
        return moonPhaseAt(julianDayOf(instantOfReading(evening, offsetMinutes))).elongation;
      });
      return { ...month, firstDay: dayNumberOf(first), elongations };
    });
  });

/** Every night's moon in a lunar year; behind icons that of one month. */
export function paintStyleI(pen: Pen, size: Size, scene: WallpaperScene): void {
  const { time, skin, isHome } = scene;
  pen.fillStyle = cssColor(skin.paper);
  pen.fillRect(0, 0, size.width, size.height);
  const months = lunarYearMoonTable(time.lunar.year, time.offsetMinutes);
  // The table is that of `time.lunar.year`, so the current month has to be in it; without a match
  // `paintMonth` would fail on undefined.
  if (isHome) paintMonth(pen, size, scene, months.find((month) => isPresent(month, time))!);
  else paintYear(pen, size, scene, months);
}

/**
 * A leap month shares its number with the month before it, so the number alone would match two
 * columns.
 */
const isPresent = ({ month, isLeap }: LunarMonth, { lunar }: WallpaperSceneTime): boolean =>
  month === lunar.month && isLeap === lunar.isLeapMonth;

interface Ring {
  readonly x: number;
  readonly y: number;
  readonly radius: number;
}

function paintRing(pen: Pen, { x, y, radius }: Ring, color: Color): void {
  pen.beginPath();
  pen.arc(x, y, radius, 0, 2 * Math.PI);
  pen.lineWidth = 1;
  pen.strokeStyle = cssColor(color);
  pen.stroke();
}

function paintMonth(pen: Pen, { width, height }: Size, scene: WallpaperScene, month: MoonMonth) {
  const { time, skin } = scene;
  const columnWidth = (width - 60) / 5;
  const rowHeight = 1.06 * columnWidth;
  const dark = atOpacity(skin.ink, isLightSkin(skin) ? 0.06 : 0.05);
  month.elongations.forEach((elongationDegrees, day) => {
    const x = 30 + columnWidth * ((day % 5) + 0.5);
    // Centres six rows on the height: row 0 lies 2.5 row heights above the middle, row 5 as far
    // below. At a width of 390, day index 7 falls in column 2 of row 1, at x 195 and about 105
    // above the middle.
    const y = height / 2 + rowHeight * (Math.floor(day / 5) - 2.5);
    const isToday = day === time.lunar.day - 1;
    const lit = isToday ? atOpacity(skin.accentBright, 0.75) : atOpacity(skin.ink, 0.22);
    paintMoonDisc(pen, { x, y, radius: 21, elongationDegrees, dark, lit });
    if (isToday) paintRing(pen, { x, y, radius: 26 }, atOpacity(skin.accent, 0.6));
  });
}

/**
 * Thirty rows reach down to 330 + 29 × 13.4 = 718.6, above the words at 746. Today's ring of
 * radius 7.6 just clears the discs above and below, whose edges are 13.4 − 4.6 = 8.8 away.
 */
const matrix = { left: 62, right: 22, top: 330, rowHeight: 13.4 };

function paintYear(
  pen: Pen,
  { width }: Size,
  scene: WallpaperScene,
  months: readonly MoonMonth[],
): void {
  const { time, skin, text, showsYear } = scene;
  const { left, right, top, rowHeight } = matrix;
  const columnWidth = (width - left - right) / months.length;
  const today = dayNumberOf(time.local);
  const dark = atOpacity(skin.ink, isLightSkin(skin) ? 0.08 : 0.07);
  const rowStyle = kaitiTextStyle(atOpacity(skin.ink, 0.45), 10);
  for (const [row, label] of [
    [0, '初一'],
    [14, '十五'],
    [29, '三十'],
  ] as const)
    paintTextAt(pen, label, rowStyle, { x: right, y: top + row * rowHeight, anchor: 0 });

  months.forEach((month, column) => {
    const x = left + columnWidth * (column + 0.5);
    const color = isPresent(month, time) ? skin.accent : atOpacity(skin.ink, 0.5);
    const name = lunarMonthLabel(month.month, month.isLeap).replace('月', '');
    paintTextAt(pen, name, kaitiTextStyle(color, month.isLeap ? 8.5 : 11), { x, y: 312 });
    month.elongations.forEach((elongationDegrees, row) => {
      const y = top + row * rowHeight;
      // Days from today, negative for evenings gone by, whose moons get the stronger ink. If a
      // month begins on day number 1000 and today is 1004, row 4 gives 0.
      const ahead = month.firstDay + row - today;
      const lit = ahead === 0 ? skin.accentBright : atOpacity(skin.ink, ahead < 0 ? 0.78 : 0.3);
      paintMoonDisc(pen, { x, y, radius: 4.6, elongationDegrees, dark, lit });
      if (ahead === 0) paintRing(pen, { x, y, radius: 7.6 }, skin.accent);
    });
  });

  // The phase put into words is that of 21:00, as in the discs, not that of the current moment.
  const elongation = months.find((month) => isPresent(month, time))!.elongations[
    time.lunar.day - 1
  ]!;
  const letters = { size: 13, letterSpacing: 1 };
  paintRow(
    pen,
    [showsYear ? yearLabel(text, time) : '', { ...letters, color: atOpacity(skin.ink, 0.5) }],
    [
      joinTexts(text, [lunarDateLine(text, time), moonPhaseLabel(text, elongation)]),
      { ...letters, color: atOpacity(skin.ink, 0.86) },
    ],
    { from: right, to: width - right, y: 746 },
  );
}
