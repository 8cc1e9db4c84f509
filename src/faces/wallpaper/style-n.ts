/*
 * Lays out one day from top to bottom: date and clock, a chart of the sun's altitude, a bar of the
 * year's solar terms and the moon of that evening. With `isHome` set there is only a large sun
 * curve. An unknown hour takes away the clock, the double-hour and the mark of the sun, while the
 * parts that describe the whole day stay. `showsYear` likewise decides whether the year is written
 * out.
 */
import { clamp } from '#base/numbers.ts';
import { msPerDay } from '#calendar/clock-reading.ts';
import { dayIndexOf, daysInYear, twoDigits } from '#calendar/gregorian.ts';
import { julianDayOf } from '#calendar/julian-day.ts';
import { moonPhaseAt } from '#calendar/moon.ts';
import { lichunYearOf, solarTermOccurrence, solarTermsOfYear } from '#calendar/solar-terms.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { clockText } from '#l10n/names/date-words.ts';
import { inDateOrder, lunarDateText } from '#l10n/words/lunar-dates.ts';
import { atOpacity, cssColor } from '#ui/color/color.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import { kaitiTextStyle, serifNumeralStyle } from '#ui/text/styles.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { moonColorsOn, paintMoonDisc } from '../painting/moon-disc.ts';
import { fillBetween, fillDot } from '../painting/paint-shapes.ts';
import {
  mixedWidth,
  paintMixedRun,
  paintRow,
  paintTextAt,
  sansTextStyle,
  widthLimit,
} from '../painting/paint-words.ts';
import { midnightOf } from '../painting/sun-of-day.ts';
import { paintBadge } from './paint-badge.ts';
import { paintSunChart, paintSunCurve, type SunScene, sunNow } from './sun-chart.ts';
import type { WallpaperScene } from './wallpaper-scene.ts';
import {
  doubleHourName,
  lunarDateLine,
  moonPhaseLabel,
  termDayText,
  yearLabel,
} from './wallpaper-words.ts';

export interface BirthInfographicScene extends SunScene {
  readonly hasBadge: boolean;
}

/** One day at one place: its date, the way of the sun, its place in the year and its moon. */
export function paintStyleN(pen: Pen, size: Size, scene: BirthInfographicScene): void {
  pen.fillStyle = cssColor(scene.skin.paper);
  pen.fillRect(0, 0, size.width, size.height);
  if (scene.isHome) {
    paintHome(pen, size, scene);
    return;
  }
  const { width } = size;
  paintHeading(pen, width, scene);
  // A sun right overhead stands beside it.
  const caption = { x: margin, y: 372, anchor: 0, maxWidth: width / 2 - margin - 16 };
  paintTextAt(pen, scene.text('natalSolarAltitudeThatDay'), captionStyle(scene), caption);
  // With this unit a sun at 90° stands at 486 − 112.5 = 373.5, level with the caption. The
  // caption's width limit ends it 16 short of the middle, where the noon sun would be.
  paintSunChart(pen, { left: margin, width: width - 2 * margin, horizon: 486, unit: 1.25 }, scene);
  paintTermBar(pen, width, scene);
  paintMoonFacts(pen, width, scene);
}

const margin = 24;

function paintHome(pen: Pen, { width, height }: Size, scene: BirthInfographicScene): void {
  const { skin, isHourKnown } = scene;
  const horizon = 0.66 * height;
  const plot = { left: 0, width, horizon, unit: 4.2 };
  paintSunCurve(pen, plot, scene, { daylight: 0.1, curve: 0.32, lineWidth: 1.4 });
  fillBetween(pen, [0, horizon, width, horizon + 0.8], skin.ink, 0.22);
  // Without an hour the moment says nothing about where the sun stood, so the curve is left
  // unmarked.
  if (!isHourKnown) return;
  const { x, y } = sunNow(plot, scene);
  // A sun above the horizon has the smaller y, one below it the larger, so the ends are sorted to
  // let the line run from horizon to sun by night as well.
  const [top, bottom] = [Math.min(y, horizon), Math.max(y, horizon)];
  fillBetween(pen, [x - 0.5, top, x + 0.5, bottom], skin.accent, 0.6);
  fillDot(pen, x, y, 4, atOpacity(skin.accentBright, 0.85));
}

function paintHeading(pen: Pen, width: number, scene: BirthInfographicScene): void {
  const { time, skin, text, place, isHourKnown, hasBadge, showsYear } = scene;
  const { year, month, day } = time.local;
  const right = width - margin;
  const numbers = { month: twoDigits(month), day: twoDigits(day) };
  // After a year nobody takes the month for the day.
  const date = showsYear
    ? [year, numbers.month, numbers.day].join('.')
    : inDateOrder(text, numbers).join('.');
  const dateStyle = serifNumeralStyle(skin.ink, 34, 0.5);
  paintTextAt(pen, date, dateStyle, { x: margin, y: 304, anchor: 0 });
  if (isHourKnown) {
    const clockStyle = serifNumeralStyle(skin.accent, 34, 0.5);
    paintTextAt(pen, clockText(text, time.local), clockStyle, { x: right, y: 304, anchor: 1 });
  } else {
    // A date with its year takes more of the shared line, which leaves this label 130 instead of
    // 200.
    const maxWidth = widthLimit(text, showsYear ? 130 : 200);
    const style = kaitiTextStyle(skin.accent, 20, 2);
    const label = text('hourUnrecordedLabel');
    paintTextAt(pen, label, style, { x: right, y: 304, anchor: 1, maxWidth });
  }
  // Painted before the facts because its width, plus a gap of 8, is taken off the room they may
  // fill.
  const badge = hasBadge ? paintBadge(pen, text, skin, { right, top: 328 }) + 8 : 0;
  const lunar = lunarDateLine(text, time);
  const facts = joinTexts(text, [
    joinTexts(text, [showsYear && yearLabel(text, time), lunar], ' '),
    isHourKnown && doubleHourName(text, time),
    place.name,
  ]);
  paintMixedRun(
    pen,
    facts,
    { color: atOpacity(skin.ink, 0.6), size: 13, letterSpacing: 1 },
    { x: margin, y: 336, anchor: 0, maxWidth: right - margin - badge, maxHeight: 30 },
  );
}

const captionStyle = ({ text, skin }: WallpaperScene) =>
  sansTextStyle(text, atOpacity(skin.ink, 0.42), 9.5, 1.6);

function paintTermBar(pen: Pen, width: number, scene: BirthInfographicScene): void {
  const { time, skin, text } = scene;
  const { instantMs, offsetMinutes, term } = time;
  // This year begins at lichun, in early February, so a moment in January is shown on the bar of
  // the year before.
  const year = lichunYearOf(instantMs);
  const terms = solarTermsOfYear(year, offsetMinutes);
  const start = terms[0]!.julianDay;
  // Terms of a year count from 0, so number 24 is the one that opens the next year and closes the
  // bar.
  const end = solarTermOccurrence(year, 24, offsetMinutes).julianDay;
  // Linear in time rather than one equal step per term: a moment halfway between `start` and `end`
  // comes out at the middle of the picture, and the terms keep their slightly unequal distances.
  const xOf = (julianDay: number) =>
    margin + ((julianDay - start) / (end - start)) * (width - 2 * margin);

  const caption = text('natalTermsThatYear');
  paintTextAt(pen, caption, captionStyle(scene), { x: margin, y: 558, anchor: 0 });
  fillBetween(pen, [margin, 604, width - margin, 604.75], skin.ink, 0.35);
  const nameStyle = kaitiTextStyle(atOpacity(skin.ink, 0.5), 10);
  for (const { index, name, julianDay } of terms) {
    const x = xOf(julianDay);
    // True for terms 0, 6, 12 and 18; these get the longer tick and are the only ones named.
    const opensSeason = index % 6 === 0;
    const [length, opacity] = opensSeason ? [7, 0.55] : [4, 0.35];
    fillBetween(pen, [x - 0.4, 604 - length, x + 0.4, 604], skin.ink, opacity);
    // The first name starts at its tick, since centred there it would reach out over the left
    // margin.
    if (opensSeason)
      paintTextAt(pen, name, nameStyle, { x, y: 619, anchor: index === 0 ? 0 : 0.5 });
  }
  const termEnd = time.nextTerm.julianDay;
  fillBetween(pen, [xOf(term.julianDay), 603, xOf(termEnd), 605.4], skin.accent);

  const x = xOf(julianDayOf(instantMs));
  // A small triangle pointing down at the bar. `fill` closes the open path by itself.
  pen.beginPath();
  pen.moveTo(x, 600);
  pen.lineTo(x - 4, 593);
  pen.lineTo(x + 4, 593);
  pen.fillStyle = cssColor(skin.accentBright);
  pen.fill();
  const words = termDayText(text, time);
  const style = { color: skin.accent, size: 11 };
  const half = Math.min(150, mixedWidth(words, style)) / 2;
  // Keeps the centred words inside the margins even when the pointer is near an end. At a width of
  // 390, words 120 wide with x at 40 are centred on 84 and so begin at the margin, 24.
  const middle = clamp(x, margin + half, width - margin - half);
  paintMixedRun(pen, words, style, { x: middle, y: 582, maxWidth: 150 });
}

function paintMoonFacts(pen: Pen, width: number, scene: BirthInfographicScene): void {
  const { time, skin, text, showsYear } = scene;
  const { year, month, day } = time.local;
  const right = width - margin;
  const caption = text('natalMoonThatNight');
  paintTextAt(pen, caption, captionStyle(scene), { x: margin, y: 664, anchor: 0 });
  // Counted from midnight rather than from the moment, so the moon is the same whether or not the
  // hour is known.
  const evening = julianDayOf(midnightOf(time) + (21 / 24) * msPerDay);
  const { elongation, illuminatedFraction } = moonPhaseAt(evening);
  paintMoonDisc(pen, {
    ...{ x: 44, y: 698, radius: 20, elongationDegrees: elongation },
    ...moonColorsOn(skin, { dark: atOpacity(skin.ink, 0.08), lit: atOpacity(skin.ink, 0.88) }),
  });
  const days = daysInYear(year);
  const ofYear = showsYear ? text('yearDayCount', { year, days }) : text('daysInYear', { days });
  // `dayIndexOf` counts from 0, so 1 January becomes day 1.
  const dayOfYear = text('dayOrdinal', { day: dayIndexOf(year, month, day) + 1 });
  const lit = `${Math.round(100 * illuminatedFraction)}%`;
  const phase = joinTexts(text, [moonPhaseLabel(text, elongation), lit]);
  const first = { color: skin.ink, size: 15, letterSpacing: 0.8 };
  const second = { color: atOpacity(skin.ink, 0.55), size: 11.5, letterSpacing: 0.7 };
  // The disc reaches from 24 to 64, which leaves 16 before the words.
  const row = { from: 80, to: right };
  paintRow(pen, [phase, first], [dayOfYear, first], { ...row, y: 690 });
  paintRow(pen, [lunarDateText(text, time.lunar), second], [ofYear, second], { ...row, y: 711 });
}
