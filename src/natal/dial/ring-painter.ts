/*
 * Turns days into places on the plate and paints ticks, words and filled days there. A day and the
 * ring's rotation give a spoke, and a spoke with a radius gives a point, from which opacity and
 * visibility follow. Words and fills go to the pen at once, while ticks only gather in a batch
 * that has to be stroked afterwards. Ticks and month boxes pile up and are not emptied here, so a
 * second painting needs a new painter.
 */
import { clamp } from '#base/numbers.ts';
import { degreesPerRadian } from '#calendar/angles.ts';
import { atOpacity, type Color, cssColor } from '#ui/color/color.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import type { DialScene } from './birth-dial-frame.ts';
import type { MonthLabelBox, WheelName } from './dial-gesture.ts';
import type { LetterColor, Letters, PlateWords } from './plate-letters.ts';
import { type PlateMarks, plateMarks } from './plate-marks.ts';
import { grooves, pointOn, type Spoke, spokeAt } from './plate-point.ts';
import { wrapRadians } from './ring-math.ts';
import { RingPen } from './ring-pen.ts';
import { TickBatch, type TickLook } from './tick-batch.ts';

const brown: Color = 0xff3c3024;

type TickName = 'plain' | 'first' | 'chosen';

/** What both rings are painted with. */
export class RingPainter {
  readonly pen: Pen;
  readonly scene: DialScene;
  readonly words: PlateWords;
  readonly marks: PlateMarks;
  readonly ticks = new TickBatch();
  readonly labels: MonthLabelBox[] = [];
  readonly #ringPen: RingPen;
  readonly #dayRadians: number;
  /**
   * The batch groups ticks by the identity of these objects, so they are made once and reused; a
   * new object for each tick would give each its own path.
   */
  readonly #looks: Readonly<Record<TickName, TickLook>>;

  constructor(pen: Pen, scene: DialScene, words: PlateWords) {
    this.pen = pen;
    this.scene = scene;
    this.words = words;
    this.marks = plateMarks(scene, words);
    // The ring pen reads the pen's transform here and returns to it after each word, so the pen
    // must already stand where the plate belongs.
    this.#ringPen = new RingPen(pen, scene);
    this.#dayRadians = (2 * Math.PI) / scene.calendar.days;
    const { dark, accent, highlight } = scene.palette;
    this.#looks = {
      plain: { color: dark ? atOpacity(accent, 0.42) : atOpacity(brown, 0.42), width: 0.6 },
      first: { color: dark ? atOpacity(accent, 0.75) : atOpacity(brown, 0.72), width: 1 },
      chosen: { color: highlight, width: 1.4 },
    };
  }

  /**
   * Rotation is counted in days: the day equal to it lies at 0 radians, the far side. The result
   * stays within half a turn of 0, so its absolute value tells how far around a day is.
   */
  radiansOf(days: number, rotation: number): number {
    return wrapRadians((days - rotation) * this.#dayRadians);
  }

  spokeOf(days: number, rotation: number): Spoke {
    return spokeAt(this.scene, this.radiansOf(days, rotation));
  }

  /** Fades what is far around the plate, and what comes near the edges of the picture. */
  opacityAt(radius: number, spoke: Spoke): number {
    const { layout, edges } = this.scene;
    if (layout.isWhole) return 1;
    const x = layout.centre.x + spoke.x * radius;
    const degrees = Math.abs(spoke.radians) * degreesPerRadian;
    // Loses 0.12 for every 15 degrees: 0.76 is left at 30 degrees, and from 75 degrees on it stays
    // at 0.4.
    const depth = clamp(1 - (degrees * 0.12) / 15, 0.4, 1);
    // Within 34 pixels of the nearer edge this falls from 1 to 0.25; 17 pixels inside it is 0.625.
    // Beyond the edge it stays at 0.25, so hiding things there is left to isSeen.
    return depth * (0.25 + 0.75 * clamp(Math.min(x - edges.left, edges.right - x) / 34, 0, 1));
  }

  isSeen(radius: number, spoke: Spoke, widest: number, margin: number): boolean {
    const { layout, edges } = this.scene;
    if (layout.isWhole) return true;
    // Where there is more room beside the dial, more of its rings is seen.
    const reach = edges.left < 0 ? Math.PI / 2 : widest;
    if (Math.abs(spoke.radians) > reach) return false;
    const x = layout.centre.x + spoke.x * radius;
    // The margin lets through what has its middle just outside the picture but still reaches into
    // it.
    return x > edges.left - margin && x < edges.right + margin;
  }

  /**
   * Both ends lie on one spoke, at radii from and to, so the tick points to the middle of the
   * plate. Nothing is drawn yet.
   */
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
    // Turning also sets the pen's opacity, so turnBack has to follow the stamp, or whatever is
    // painted next would be turned and faded too.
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
    const words = this.words.get(name);
    this.lay(words, radius, spoke, opacity, color);
    const { x, y } = pointOn(spoke, radius, this.scene);
    // The box is 6 pixels wider than the word at both ends and 24 high: a word of 60 gets a box of
    // 72 by 24. It stays upright even where the word is tilted.
    const half = words.width / 2 + 6;
    this.labels.push({ left: x - half, right: x + half, top: y - 12, bottom: y + 12, wheel, day });
  }

  /** The part of a groove that belongs to some days. */
  fillDays(name: WheelName, from: number, to: number, color: Color): void {
    const [outer, inner] = grooves[name];
    // Seven spokes make six straight pieces for each edge, which come close to a curve over a
    // narrow range of angles.
    const spokes = Array.from({ length: 7 }, (_, step) =>
      spokeAt(this.scene, from + ((to - from) * step) / 6),
    );
    this.pen.beginPath();
    // The first lineTo after beginPath only sets the starting point. The outer edge goes one way
    // and the inner one back, so that the outline doesn't cross itself; fill closes it.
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
    const radians = this.radiansOf(day, rotation);
    const half = this.#dayRadians / 2;
    // Only the middle of the day is wrapped, not its two edges. Wrapped one by one, they could
    // land on opposite sides of the half turn, and the fill would run around nearly the whole
    // ring.
    this.fillDays(name, radians - half, radians + half, atOpacity(palette.accent, 0.3 * emphasis));
  }
}
