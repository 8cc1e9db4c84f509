/*
 * Draws the two rings of day ticks, numerals and month names, and returns the boxes of the month
 * names so that a tap can find them. One RingPainter serves both wheels in a call: it tells where
 * a day lies and whether it is seen, and it gathers ticks and labels. The chosen days are worked
 * out first, because each wheel lays their fill under its own ticks and letters. The ticks are
 * stroked together at the end, once both wheels have handed theirs in.
 */
import { clamp, floorMod } from '#base/numbers.ts';
import { atOpacity, cssColor } from '#ui/color/color.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import type { DialScene } from './birth-dial-frame.ts';
import type { MonthLabelBox, WheelName } from './dial-gesture.ts';
import { lunarNameOf, type PlateWords } from './plate-letters.ts';
import { markRadii } from './plate-marks.ts';
import { pointOn } from './plate-point.ts';
import { nearest } from './ring-math.ts';
import { RingPainter } from './ring-painter.ts';
import type { TickLook } from './tick-batch.ts';
import type { DayLunarDate, LunarSpan } from './year-calendar.ts';

/** The days of the year: Gregorian ones in the outer groove, lunar ones in the inner groove. */
export function paintPlateRings(pen: Pen, scene: DialScene, words: PlateWords): MonthLabelBox[] {
  const painter = new RingPainter(pen, scene, words);
  const chosen = chosenDays(scene);
  paintSolarDays(painter, chosen.outer);
  paintLunarDays(painter, chosen.inner);
  painter.ticks.stroke(pen, tickGlint(scene));
  return painter.labels;
}

/** What catches the light under each tick. */
export const tickGlint = ({ palette }: DialScene): TickLook => ({
  color: palette.dark ? atOpacity(0xffffeec4, 0.1) : atOpacity(0xffffffff, 0.9),
  width: 0.5,
});

/** The days at the reading line, if a date is chosen. */
export function chosenDays(scene: DialScene): Readonly<Partial<Record<WheelName, number>>> {
  // Rotations count in days and can run past the year, so they are wrapped: with 365 days, 366
  // becomes day 1 and -1 becomes day 364. The inner day is dropped where the calendar has no lunar
  // date for it.
  const { emphasis, calendar, solarRotation, lunarRotation } = scene;
  if (emphasis <= 0.01) return {};
  const [outer, inner] = [solarRotation, lunarRotation].map((rotation) =>
    floorMod(nearest(rotation), calendar.days),
  );
  return { outer, inner: calendar.lunarDates[inner!] ? inner : undefined };
}

export function paintSolarDays(painter: RingPainter, chosen: number | undefined): void {
  const { scene, marks } = painter;
  const { solarRotation: rotation, calendar } = scene;
  if (chosen !== undefined) painter.fillChosenDay('outer', chosen, rotation);
  for (const { month, firstDay, days } of calendar.solarMonths) {
    for (let number = 1; number <= days; number++) {
      const day = firstDay + number - 1;
      paintSolarDay(painter, day, number, day === chosen);
    }
    // The name stands at the middle of its days: 28 days from day 31 on give 44.5, between two
    // ticks. A month whose name is skipped has its ticks already.
    const spoke = painter.spokeOf(firstDay + (days - 1) / 2, rotation);
    if (!marks.solarNames.has(month) || !painter.isSeen(markRadii.solarName, spoke, 1, 30))
      continue;
    const opacity = 0.86 * painter.opacityAt(markRadii.solarName, spoke);
    painter.layMonth(
      `solar${month}`,
      { radius: markRadii.solarName, spoke, opacity },
      { wheel: 'outer', day: firstDay },
    );
  }
}

export function paintSolarDay(
  painter: RingPainter,
  day: number,
  number: number,
  isChosen: boolean,
): void {
  const { scene, words, marks } = painter;
  const spoke = painter.spokeOf(day, scene.solarRotation);
  if (!painter.isSeen(0.915, spoke, 1.05, 10)) return;
  const opacity = painter.opacityAt(0.915, spoke);
  // Ticks run inwards from 0.912, longest on the first of the month, shorter on every fifth day
  // and shortest on the rest.
  const end = number === 1 ? 0.804 : number % 5 === 0 ? 0.866 : 0.886;
  const look = isChosen ? 'chosen' : number === 1 ? 'first' : 'plain';
  painter.tick(look, spoke, 0.912, end, opacity);
  // A day in this set needs a word of its own: PlateLetters knows day1, day5, day10, day15, day20
  // and day25, and throws for another.
  if (!marks.solarDays.has(number)) return;
  const share = isChosen ? 1 : scene.palette.dark ? 0.55 : 0.6;
  const color = isChosen ? 'highlight' : 'text';
  painter.lay(words.get(`day${number}`), markRadii.solarDay, spoke, share * opacity, color);
}

export function paintLunarDays(painter: RingPainter, chosen: number | undefined): void {
  const { scene } = painter;
  if (chosen !== undefined) painter.fillChosenDay('inner', chosen, scene.lunarRotation);
  for (const span of scene.spans) {
    if (span.first) paintLunarMonth(painter, span, span.first, chosen);
    else if (span.length > 0.01) coverDays(painter, span);
  }
}

/** Where no lunar date is known there is no groove. */
function coverDays(painter: RingPainter, { start, length }: LunarSpan): void {
  const { scene } = painter;
  // A day's cell reaches half a day to each side of its tick, so the cover starts at start - 0.5.
  const from = painter.radiansOf(start - 0.5, scene.lunarRotation);
  const to = from + (length * 2 * Math.PI) / scene.calendar.days;
  if (scene.layout.isWhole) painter.fillDays('inner', from, to, scene.palette.deep);
  else if (to > -1.2 && from < 1.2)
    painter.fillDays('inner', Math.max(from, -1.2), Math.min(to, 1.2), scene.palette.deep);
}

function paintLunarMonth(
  painter: RingPainter,
  span: LunarSpan,
  first: DayLunarDate,
  chosen: number | undefined,
): void {
  const { start, length, days, opacity: shown = 1 } = span;
  if (length < 0.05) return;
  // While a span grows or shrinks its days share what length there is: 30 days on a length of 15
  // stand 0.5 apart.
  const cell = length / Math.max(days, 1);
  for (let index = 0; index < days; index++) {
    const place = start + index * cell;
    // Places are fractions during a morph, so the chosen day is matched with a tolerance instead
    // of by equality.
    const isChosen = chosen !== undefined && Math.abs(place - chosen) < 0.01;
    // A month that is already running when its span starts has first.day above 1, and counting
    // goes on from there.
    paintLunarDay(painter, place, { ...first, day: first.day + index }, isChosen, shown);
  }
  const spoke = painter.spokeOf(start + (length - cell) / 2, painter.scene.lunarRotation);
  if (!painter.marks.lunarNames.has(span)) return;
  if (!painter.isSeen(markRadii.lunarName, spoke, 1.15, 30)) return;
  // The name fades with its month: a length of 9 gives it half its strength, 18 or more all of it.
  const opacity =
    0.83 * painter.opacityAt(markRadii.lunarName, spoke) * shown * clamp(length / 18, 0, 1);
  // The label leads to the month's first day, which can lie before the span: start 0 with
  // first.day 12 gives -11.
  const day = nearest(start - (first.day - 1));
  const color = first.isLeapMonth ? 'seal' : 'text';
  const place = { radius: markRadii.lunarName, spoke, opacity };
  painter.layMonth(lunarNameOf(first), place, { wheel: 'inner', day }, color);
}

export function paintLunarDay(
  painter: RingPainter,
  place: number,
  { month, day: number, isLeapMonth }: DayLunarDate,
  isChosen: boolean,
  shown = 1,
): void {
  const { scene, words, marks, pen } = painter;
  const { palette, layout } = scene;
  const spoke = painter.spokeOf(place, scene.lunarRotation);
  if (!painter.isSeen(0.645, spoke, 1.25, 10)) return;
  const opacity = painter.opacityAt(0.645, spoke) * shown;
  const end = number === 1 ? 0.761 : number % 5 === 0 ? 0.692 : 0.672;
  const look = isChosen ? 'chosen' : number === 1 ? 'first' : 'plain';
  painter.tick(look, spoke, end, 0.648, opacity);
  const color = isChosen ? 'highlight' : 'text';
  const strength = (isChosen ? 1 : palette.dark ? 0.5 : 0.58) * opacity;
  if (!marks.lunarDays.has(number)) return;
  // The 10th and 20th get words, the 15th an outlined ellipse, and the first day of a first month
  // that isn't a leap month a filled one. Other marked days keep just their tick.
  if (number === 10) painter.lay(words.get('tenth'), markRadii.lunarDay, spoke, strength, color);
  else if (number === 20)
    painter.lay(words.get('twentieth'), markRadii.lunarDay, spoke, strength, color);
  else if (number === 15 || (number === 1 && month === 1 && !isLeapMonth)) {
    const { x, y } = pointOn(spoke, markRadii.lunarDay, scene);
    const isFull = number === 15;
    const [width, height] = isFull ? [2.4, 1.8] : [2.2, 1.7];
    const turn = layout.isWhole ? spoke.radians : 0;
    pen.beginPath();
    pen.ellipse(x, y, width * layout.scale, height * layout.scale, turn, 0, 2 * Math.PI);
    pen.lineWidth = 0.9;
    pen.strokeStyle = cssColor(atOpacity(palette[color], strength));
    pen.fillStyle = cssColor(atOpacity(palette.seal, opacity));
    if (isFull) pen.stroke();
    else pen.fill();
  }
}
