import { clamp, floorMod } from '#base/numbers.ts';
import { atOpacity, type Color, cssColor } from '#ui/color/color.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import type { DialScene } from './birth-dial-frame.ts';
import type { MonthLabelBox, WheelName } from './dial-gesture.ts';
import type { LetterColor, Letters, PlateLetters } from './plate-letters.ts';
import { grooves, pointOn, type Spoke, spokeAt } from './plate-point.ts';
import { nearest, wrapAngle } from './ring-math.ts';
import { RingPen } from './ring-pen.ts';
import { TickBatch, type TickLook } from './tick-batch.ts';
import type { LunarSpan } from './year-calendar.ts';

const brown: Color = 0xff3c3024;

type TickName = 'plain' | 'first' | 'chosen';

/** What both rings are painted with. */
class RingPainter {
  readonly pen: Pen;
  readonly scene: DialScene;
  readonly letters: PlateLetters;
  readonly ticks = new TickBatch();
  readonly labels: MonthLabelBox[] = [];
  readonly #ringPen: RingPen;
  readonly #dayAngle: number;
  readonly #looks: Readonly<Record<TickName, TickLook>>;

  constructor(pen: Pen, scene: DialScene, letters: PlateLetters) {
    this.pen = pen;
    this.scene = scene;
    this.letters = letters;
    this.#ringPen = new RingPen(pen, scene);
    this.#dayAngle = (2 * Math.PI) / scene.calendar.days;
    const { dark, accent, highlight } = scene.palette;
    this.#looks = {
      plain: { color: dark ? atOpacity(accent, 0.42) : atOpacity(brown, 0.42), width: 0.6 },
      first: { color: dark ? atOpacity(accent, 0.75) : atOpacity(brown, 0.72), width: 1 },
      chosen: { color: highlight, width: 1.4 },
    };
  }

  angleOf(days: number, rotation: number): number {
    return wrapAngle((days - rotation) * this.#dayAngle);
  }

  spokeOf(days: number, rotation: number): Spoke {
    return spokeAt(this.scene, this.angleOf(days, rotation));
  }

  /** Fades what is far around the plate, and what comes near the edges of the picture. */
  opacityAt(radius: number, spoke: Spoke): number {
    const { layout, edges } = this.scene;
    if (layout.isWhole) return 1;
    const x = layout.centre.x + spoke.x * radius;
    const degrees = (Math.abs(spoke.angle) * 180) / Math.PI;
    const depth = clamp(1 - (degrees * 0.12) / 15, 0.4, 1);
    return depth * (0.25 + 0.75 * clamp(Math.min(x - edges.left, edges.right - x) / 34, 0, 1));
  }

  isSeen(radius: number, spoke: Spoke, widest: number, margin: number): boolean {
    const { layout, edges } = this.scene;
    if (layout.isWhole) return true;
    // Where there is more room beside the dial, more of its rings is seen.
    const reach = edges.left < 0 ? Math.PI / 2 : widest;
    if (Math.abs(spoke.angle) > reach) return false;
    const x = layout.centre.x + spoke.x * radius;
    return x > edges.left - margin && x < edges.right + margin;
  }

  tick(name: TickName, { x, y }: Spoke, from: number, to: number, opacity: number): void {
    const { centre } = this.scene.layout;
    this.ticks.add(
      this.#looks[name],
      opacity,
      centre.x + x * from,
      centre.y + y * from,
      centre.x + x * to,
      centre.y + y * to,
    );
  }

  /** Lays a word on the plate, along its ring. */
  lay(words: Letters, radius: number, spoke: Spoke, opacity: number, color?: LetterColor): void {
    this.#ringPen.turnTo(spoke, radius, opacity);
    words.stamp(this.pen, color);
    this.#ringPen.turnBack();
  }

  /** The same with the name of a month, which can be tapped. */
  layMonth(
    name: string,
    { radius, spoke, opacity }: { radius: number; spoke: Spoke; opacity: number },
    { wheel, day }: { wheel: WheelName; day: number },
    color?: LetterColor,
  ): void {
    const words = this.letters.get(name);
    this.lay(words, radius, spoke, opacity, color);
    const { x, y } = pointOn(spoke, radius, this.scene);
    const half = words.width / 2 + 6;
    this.labels.push({ left: x - half, right: x + half, top: y - 12, bottom: y + 12, wheel, day });
  }

  /** The part of a groove that belongs to some days. */
  fillDays(name: WheelName, from: number, to: number, color: Color): void {
    const [outer, inner] = grooves[name];
    const spokes = Array.from({ length: 7 }, (_, step) =>
      spokeAt(this.scene, from + ((to - from) * step) / 6),
    );
    this.pen.beginPath();
    for (const spoke of spokes) this.#lineTo(outer, spoke);
    for (const spoke of spokes.reverse()) this.#lineTo(inner, spoke);
    this.pen.fillStyle = cssColor(color);
    this.pen.fill();
  }

  #lineTo(radius: number, spoke: Spoke): void {
    const { x, y } = pointOn(spoke, radius, this.scene);
    this.pen.lineTo(x, y);
  }

  /** Shows the day at the reading line. */
  fillChosenDay(name: WheelName, day: number, rotation: number): void {
    const { emphasis, palette } = this.scene;
    const angle = this.angleOf(day, rotation);
    const half = this.#dayAngle / 2;
    this.fillDays(name, angle - half, angle + half, atOpacity(palette.accent, 0.3 * emphasis));
  }
}

/** The days of the year: Gregorian ones in the outer groove, lunar ones in the inner groove. */
export function paintPlateRings(
  pen: Pen,
  scene: DialScene,
  letters: PlateLetters,
): MonthLabelBox[] {
  const painter = new RingPainter(pen, scene, letters);
  paintSolarDays(painter);
  paintLunarDays(painter);
  const { dark } = scene.palette;
  const edge = dark ? atOpacity(0xffffeec4, 0.1) : atOpacity(0xffffffff, 0.9);
  painter.ticks.stroke(pen, { color: edge, width: 0.5 });
  return painter.labels;
}

function paintSolarDays(painter: RingPainter): void {
  const { scene, letters } = painter;
  const { solarRotation: rotation, emphasis, calendar, palette } = scene;
  const chosen = emphasis > 0.01 ? floorMod(nearest(rotation), calendar.days) : undefined;
  if (chosen !== undefined) painter.fillChosenDay('outer', chosen, rotation);
  const inkShare = palette.dark ? 0.55 : 0.6;
  for (const { month, firstDay, days } of calendar.solarMonths) {
    for (let number = 1; number <= days; number++) {
      const day = firstDay + number - 1;
      const spoke = painter.spokeOf(day, rotation);
      if (!painter.isSeen(0.915, spoke, 1.05, 10)) continue;
      const opacity = painter.opacityAt(0.915, spoke);
      const isChosen = day === chosen;
      const end = number === 1 ? 0.804 : number % 5 === 0 ? 0.866 : 0.886;
      const look = isChosen ? 'chosen' : number === 1 ? 'first' : 'plain';
      painter.tick(look, spoke, 0.912, end, opacity);
      if (number !== 1 && (number % 5 !== 0 || number === 30)) continue;
      const share = isChosen ? 1 : inkShare;
      const color = isChosen ? 'highlight' : 'text';
      painter.lay(letters.get(`day${number}`), 0.832, spoke, share * opacity, color);
    }
    const spoke = painter.spokeOf(firstDay + (days - 1) / 2, rotation);
    if (!painter.isSeen(0.957, spoke, 1, 30)) continue;
    const opacity = 0.86 * painter.opacityAt(0.957, spoke);
    painter.layMonth(
      `solar${month}`,
      { radius: 0.957, spoke, opacity },
      { wheel: 'outer', day: firstDay },
    );
  }
}

function paintLunarDays(painter: RingPainter): void {
  const { scene } = painter;
  const { lunarRotation: rotation, emphasis, calendar } = scene;
  const today = floorMod(nearest(rotation), calendar.days);
  const chosen = emphasis > 0.01 && calendar.lunarDates[today] ? today : undefined;
  if (chosen !== undefined) painter.fillChosenDay('inner', chosen, rotation);
  for (const span of scene.spans) {
    if (span.first) paintLunarMonth(painter, span, span.first, chosen);
    else if (span.length > 0.01) coverDays(painter, span);
  }
}

/** Where no lunar date is known there is no groove. */
function coverDays(painter: RingPainter, { start, length }: LunarSpan): void {
  const { scene } = painter;
  const from = painter.angleOf(start - 0.5, scene.lunarRotation);
  const to = from + (length * 2 * Math.PI) / scene.calendar.days;
  if (scene.layout.isWhole) painter.fillDays('inner', from, to, scene.palette.deep);
  else if (to > -1.2 && from < 1.2)
    painter.fillDays('inner', Math.max(from, -1.2), Math.min(to, 1.2), scene.palette.deep);
}

function paintLunarMonth(
  painter: RingPainter,
  span: LunarSpan,
  first: NonNullable<LunarSpan['first']>,
  chosen: number | undefined,
): void {
  const { start, length, days, opacity: shown = 1 } = span;
  if (length < 0.05) return;
  const { scene, letters, pen } = painter;
  const { lunarRotation: rotation, palette, layout } = scene;
  const cell = length / Math.max(days, 1);
  for (let index = 0; index < days; index++) {
    const place = start + index * cell;
    const spoke = painter.spokeOf(place, rotation);
    if (!painter.isSeen(0.645, spoke, 1.25, 10)) continue;
    const number = first.day + index;
    const opacity = painter.opacityAt(0.645, spoke) * shown;
    const isChosen = chosen !== undefined && Math.abs(place - chosen) < 0.01;
    const end = number === 1 ? 0.761 : number % 5 === 0 ? 0.692 : 0.672;
    painter.tick(
      isChosen ? 'chosen' : number === 1 ? 'first' : 'plain',
      spoke,
      end,
      0.648,
      opacity,
    );
    const color = isChosen ? 'highlight' : 'text';
    const strength = (isChosen ? 1 : palette.dark ? 0.5 : 0.58) * opacity;
    if (number === 10) painter.lay(letters.get('tenth'), 0.727, spoke, strength, color);
    else if (number === 20) painter.lay(letters.get('twentieth'), 0.727, spoke, strength, color);
    else if (number === 15 || (number === 1 && first.month === 1 && !first.isLeapMonth)) {
      const { x, y } = pointOn(spoke, 0.727, scene);
      const isFull = number === 15;
      const [width, height] = isFull ? [2.4, 1.8] : [2.2, 1.7];
      pen.beginPath();
      pen.ellipse(x, y, width * layout.scale, height * layout.scale, 0, 0, 2 * Math.PI);
      pen.lineWidth = 0.9;
      pen.strokeStyle = cssColor(atOpacity(palette[color], strength));
      pen.fillStyle = cssColor(atOpacity(palette.seal, opacity));
      if (isFull) pen.stroke();
      else pen.fill();
    }
  }
  const spoke = painter.spokeOf(start + (length - cell) / 2, rotation);
  if (length <= 6 || !painter.isSeen(0.594, spoke, 1.15, 30)) return;
  const opacity = 0.83 * painter.opacityAt(0.594, spoke) * shown * clamp(length / 18, 0, 1);
  const name = `lunar${first.month}${first.isLeapMonth}`;
  const day = nearest(start - (first.day - 1));
  const color = first.isLeapMonth ? 'seal' : 'text';
  painter.layMonth(name, { radius: 0.594, spoke, opacity }, { wheel: 'inner', day }, color);
}
