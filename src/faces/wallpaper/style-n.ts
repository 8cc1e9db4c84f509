import { clamp } from '#base/numbers.ts';
import { msPerDay } from '#calendar/clock-reading.ts';
import { dayIndexOf, daysInYear, twoDigits } from '#calendar/gregorian.ts';
import { julianDayOf } from '#calendar/julian-day.ts';
import { moonPhaseAt } from '#calendar/moon.ts';
import { lichunYearOf, solarTermOccurrence, solarTermsOfYear } from '#calendar/solar-terms.ts';
import { sunPositionAt } from '#calendar/sun.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { clockText } from '#l10n/names/date-words.ts';
import { lunarDateText } from '#l10n/words/lunar-dates.ts';
import { atOpacity, cssColor } from '#ui/color/color.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import type { Skin } from '#ui/skin/skins.ts';
import { kaitiTextStyle, serifNumeralStyle } from '#ui/text/styles.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { moonColorsOn, paintMoonDisc } from '../painting/moon-disc.ts';
import { fillBetween, fillDot } from '../painting/paint-shapes.ts';
import {
  mixedWidth,
  paintMixedRun,
  paintTextAt,
  sansTextStyle,
  widthLimit,
} from '../painting/paint-words.ts';
import { clockAt, hourOfDay } from '../painting/scene-time.ts';
import { midnightOf, sunriseSunset, sunThroughDay } from '../painting/sun-of-day.ts';
import { paintBadge } from './paint-badge.ts';
import type { WallpaperPlace } from './wallpaper-request.ts';
import type { WallpaperScene } from './wallpaper-scene.ts';
import {
  doubleHourName,
  lunarDateLine,
  moonPhaseLabel,
  termDayText,
  yearLabel,
} from './wallpaper-words.ts';

export interface BirthInfographicScene extends WallpaperScene {
  readonly place: WallpaperPlace;
  readonly isHourKnown: boolean;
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
  paintSunChart(pen, width, scene);
  paintTermBar(pen, width, scene);
  paintMoonFacts(pen, width, scene);
}

const margin = 24;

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
}

function paintSunCurve(pen: Pen, plot: SunPlot, scene: BirthInfographicScene, look: SunLook) {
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
  pen.beginPath();
  for (const { x, y } of points) pen.lineTo(x, y);
  pen.lineWidth = look.lineWidth;
  pen.strokeStyle = cssColor(atOpacity(skin.ink, look.curve));
  pen.stroke();
}

/** Where the sun stands at the moment of the picture. */
function sunNow(plot: SunPlot, { time, place }: BirthInfographicScene) {
  const { altitude } = sunPositionAt(time.instantMs, place.latitude, place.longitude);
  const x = plot.left + (hourOfDay(time) / 24) * plot.width;
  return { altitude, x, y: yOfAltitude(plot, altitude) };
}

function paintHome(pen: Pen, { width, height }: Size, scene: BirthInfographicScene): void {
  const { skin, isHourKnown } = scene;
  const horizon = 0.66 * height;
  const plot = { left: 0, width, horizon, unit: 4.2 };
  paintSunCurve(pen, plot, scene, { daylight: 0.1, curve: 0.32, lineWidth: 1.4 });
  fillBetween(pen, [0, horizon, width, horizon + 0.8], skin.ink, 0.22);
  if (!isHourKnown) return;
  const { x, y } = sunNow(plot, scene);
  const [top, bottom] = [Math.min(y, horizon), Math.max(y, horizon)];
  fillBetween(pen, [x - 0.5, top, x + 0.5, bottom], skin.accent, 0.6);
  fillDot(pen, x, y, 4, atOpacity(skin.accentBright, 0.85));
}

function paintHeading(pen: Pen, width: number, scene: BirthInfographicScene): void {
  const { time, skin, text, place, isHourKnown, hasBadge, showsYear } = scene;
  const { year, month, day } = time.local;
  const right = width - margin;
  const date = [...(showsYear ? [year] : []), twoDigits(month), twoDigits(day)].join('.');
  const dateStyle = serifNumeralStyle(skin.ink, 34, 0.5);
  paintTextAt(pen, date, dateStyle, { x: margin, y: 304, anchor: 0 });
  if (isHourKnown) {
    const clockStyle = serifNumeralStyle(skin.accent, 34, 0.5);
    paintTextAt(pen, clockText(text, time.local), clockStyle, { x: right, y: 304, anchor: 1 });
  } else {
    const maxWidth = widthLimit(text, showsYear ? 130 : 200);
    const style = kaitiTextStyle(skin.accent, 20, 2);
    const label = text('hourUnrecordedLabel');
    paintTextAt(pen, label, style, { x: right, y: 304, anchor: 1, maxWidth });
  }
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

function paintSunChart(pen: Pen, width: number, scene: BirthInfographicScene): void {
  const { skin, text, isHourKnown } = scene;
  const plot = { left: margin, width: width - 2 * margin, horizon: 486, unit: 1.25 };
  const right = width - margin;
  fillBetween(pen, [margin, 486, right, 486.75], skin.ink, 0.4);
  paintSunCurve(pen, plot, scene, { daylight: 0.12, curve: 0.75, lineWidth: 1.1 });
  const hourStyle = serifNumeralStyle(atOpacity(skin.ink, 0.45), 9);
  for (let hour = 0; hour <= 24; hour += 3) {
    const x = margin + (hour / 24) * plot.width;
    fillBetween(pen, [x - 0.4, 486, x + 0.4, 490], skin.ink, 0.4);
    paintTextAt(pen, String(hour), hourStyle, { x, y: 528 });
  }
  const caption = text('natalSolarAltitudeThatDay');
  paintTextAt(pen, caption, captionStyle(scene), { x: margin, y: 372, anchor: 0 });
  if (isHourKnown) paintSunNow(pen, plot, scene);
}

/** Right above the hours. */
const lowestLabel = 516;

/** Beside the sun of a deep night the curve is in the way: there is room once it has risen. */
function belowCurve(
  plot: SunPlot,
  { time, place }: BirthInfographicScene,
  { x, isOnRight }: { readonly x: number; readonly isOnRight: boolean },
): number {
  const free = sunThroughDay(time, place)
    .filter(({ altitude }) => yOfAltitude(plot, altitude) + 12 <= lowestLabel)
    .map(({ share }) => plot.left + share * plot.width)
    .filter((freeX) => (isOnRight ? freeX >= x : freeX <= x));
  return (isOnRight ? free[0] : free.at(-1)) ?? x;
}

function paintSunNow(pen: Pen, plot: SunPlot, scene: BirthInfographicScene): void {
  const { time, place, skin, text } = scene;
  const { horizon, left, width } = plot;
  const { altitude, x, y } = sunNow(plot, scene);
  fillBetween(pen, [x - 0.5, Math.min(y, horizon), x + 0.5, Math.max(y, horizon)], skin.accent);
  fillDot(pen, x, y, 3.4, skin.accentBright);
  const degrees = Math.round(altitude);
  const label = text('solarAltitudeDegrees', {
    altitude: degrees < 0 ? `\u2212${-degrees}` : String(degrees),
  });
  // Outside the curve of the day, and below that of the night; inside only where there is no room.
  const isMorning = x < left + width / 2;
  const isNearEdge = Math.min(x - left, left + width - x) <= 70;
  const isOnRight = altitude < 0 ? isMorning : isMorning === isNearEdge;
  const besideX = y + 12 > lowestLabel ? belowCurve(plot, scene, { x, isOnRight }) : x;
  paintMixedRun(
    pen,
    label,
    { color: skin.accent, size: 11 },
    {
      x: isOnRight ? besideX + 9 : besideX - 9,
      y: altitude >= 0 ? y - 4 : Math.min(y + 12, lowestLabel),
      anchor: isOnRight ? 0 : 1,
      maxWidth: widthLimit(text, isOnRight ? left + width - besideX - 9 : besideX - left - 9),
    },
  );
  const { rise, set } = sunriseSunset(time, place);
  const paintEvent = (instantMs: number | undefined, key: 'sunriseAt' | 'sunsetAt') => {
    if (instantMs === undefined) return;
    const eventX = left + ((instantMs - midnightOf(time)) / msPerDay) * width;
    if (Math.abs(eventX - x) <= 70) return;
    const words = text(key, { time: clockText(text, clockAt(time, instantMs)) });
    const style = { color: atOpacity(skin.ink, 0.55), size: 10 };
    const isRise = key === 'sunriseAt';
    const maxWidth = isRise ? eventX - 4 : 2 * margin + width - eventX - 4;
    paintMixedRun(pen, words, style, { x: eventX, y: 474, anchor: isRise ? 1 : 0, maxWidth });
  };
  paintEvent(rise, 'sunriseAt');
  paintEvent(set, 'sunsetAt');
}

function paintTermBar(pen: Pen, width: number, scene: BirthInfographicScene): void {
  const { time, skin, text } = scene;
  const { instantMs, offsetMinutes, term } = time;
  const year = lichunYearOf(instantMs);
  const terms = solarTermsOfYear(year, offsetMinutes);
  const start = terms[0]!.julianDay;
  const end = solarTermOccurrence(year, 24, offsetMinutes).julianDay;
  const xOf = (julianDay: number) =>
    margin + ((julianDay - start) / (end - start)) * (width - 2 * margin);

  const caption = text('natalTermsThatYear');
  paintTextAt(pen, caption, captionStyle(scene), { x: margin, y: 558, anchor: 0 });
  fillBetween(pen, [margin, 604, width - margin, 604.75], skin.ink, 0.35);
  const nameStyle = kaitiTextStyle(atOpacity(skin.ink, 0.5), 10);
  for (const { index, name, julianDay } of terms) {
    const x = xOf(julianDay);
    const opensSeason = index % 6 === 0;
    const [length, opacity] = opensSeason ? [7, 0.55] : [4, 0.35];
    fillBetween(pen, [x - 0.4, 604 - length, x + 0.4, 604], skin.ink, opacity);
    if (opensSeason)
      paintTextAt(pen, name, nameStyle, { x, y: 619, anchor: index === 0 ? 0 : 0.5 });
  }
  const termEnd = time.nextTerm.julianDay;
  fillBetween(pen, [xOf(term.julianDay), 603, xOf(termEnd), 605.4], skin.accent);

  const x = xOf(julianDayOf(instantMs));
  pen.beginPath();
  pen.moveTo(x, 600);
  pen.lineTo(x - 4, 593);
  pen.lineTo(x + 4, 593);
  pen.fillStyle = cssColor(skin.accentBright);
  pen.fill();
  const words = termDayText(text, time);
  const style = { color: skin.accent, size: 11 };
  const half = Math.min(150, mixedWidth(words, style)) / 2;
  const middle = clamp(x, margin + half, width - margin - half);
  paintMixedRun(pen, words, style, { x: middle, y: 582, maxWidth: 150 });
}

function paintMoonFacts(pen: Pen, width: number, scene: BirthInfographicScene): void {
  const { time, skin, text, showsYear } = scene;
  const { year, month, day } = time.local;
  const right = width - margin;
  const caption = text('natalMoonThatNight');
  paintTextAt(pen, caption, captionStyle(scene), { x: margin, y: 664, anchor: 0 });
  const evening = julianDayOf(midnightOf(time) + (21 / 24) * msPerDay);
  const { elongation, illuminatedFraction } = moonPhaseAt(evening);
  paintMoonDisc(pen, {
    ...{ x: 44, y: 698, radius: 20, elongationDegrees: elongation },
    ...moonColorsOn(skin, { dark: atOpacity(skin.ink, 0.08), lit: atOpacity(skin.ink, 0.88) }),
  });
  const rows = factRows(skin);
  const days = daysInYear(year);
  const ofYear = showsYear ? text('yearDayCount', { year, days }) : text('daysInYear', { days });
  const dayOfYear = text('dayOrdinal', { day: dayIndexOf(year, month, day) + 1 });
  const lit = `${Math.round(100 * illuminatedFraction)}%`;
  const atLeft = { x: 80, anchor: 0, maxWidth: widthLimit(text, width - 2 * margin - 140) };
  const atRight = { x: right, anchor: 1, maxWidth: widthLimit(text, 110) };
  const phase = joinTexts(text, [moonPhaseLabel(text, elongation), lit]);
  paintMixedRun(pen, phase, rows.first, { ...atLeft, y: 690 });
  const lunarDate = lunarDateText(text, time.lunar);
  paintMixedRun(pen, lunarDate, rows.second, { ...atLeft, y: 711 });
  paintMixedRun(pen, dayOfYear, rows.first, { ...atRight, y: 690 });
  paintMixedRun(pen, ofYear, rows.second, { ...atRight, y: 711 });
}

const factRows = ({ ink }: Skin) => ({
  first: { color: ink, size: 15, letterSpacing: 0.8 },
  second: { color: atOpacity(ink, 0.55), size: 11.5, letterSpacing: 0.7 },
});
