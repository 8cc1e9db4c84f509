import { dateOfDayIndex } from '#calendar/gregorian.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { drawPicture, ScenePictureHost } from '#ui/texture/picture-host.ts';
import type { DialScene } from './birth-dial-frame.ts';
import type { MonthLabelBox, WheelName } from './dial-gesture.ts';
import {
  chosenDays,
  paintLunarDay,
  paintLunarDays,
  paintSolarDay,
  paintSolarDays,
  tickGlint,
} from './paint-plate-rings.ts';
import type { PlateLetters } from './plate-letters.ts';
import { RingPainter } from './ring-painter.ts';
import type { TickBatch } from './tick-batch.ts';

/** A wheel as it stands on the first of January, around the origin. */
interface WheelPicture {
  readonly words: ImageBitmap;
  /** Lines are drawn anew, since turned pictures of them would be less sharp. */
  readonly ticks: TickBatch;
  readonly labels: readonly MonthLabelBox[];
  close(): void;
}

/** How far the words of the wheels reach, in radii of the plate. */
const reach = { outer: 1, inner: 0.78 } as const;

/** Turning blurs letters a little, unless their picture is finer than the screen. */
const leastSharpness = 2;

/** The wheels of a plate that is seen from above: painted once for a year, then only turned. */
export class TurnedWheels {
  readonly #letters: PlateLetters;
  readonly #sharpness: number;
  readonly #pictures = {
    outer: new ScenePictureHost<WheelPicture>(),
    inner: new ScenePictureHost<WheelPicture>(),
  };

  constructor(letters: PlateLetters, sharpness: number) {
    this.#letters = letters;
    this.#sharpness = Math.max(leastSharpness, sharpness);
  }

  /** Months on their way to the places of another year have no picture. */
  canPaint({ layout, spans, calendar }: DialScene): boolean {
    return layout.isWhole && spans === calendar.lunarSpans;
  }

  paint(pen: Pen, scene: DialScene): MonthLabelBox[] {
    const { calendar, solarRotation, lunarRotation } = scene;
    const painter = new RingPainter(pen, scene, this.#letters);
    const { outer, inner } = chosenDays(scene);
    if (outer !== undefined) painter.fillChosenDay('outer', outer, solarRotation);
    if (inner !== undefined) painter.fillChosenDay('inner', inner, lunarRotation);
    const labels = [
      ...this.#turn(pen, scene, 'outer', painter.radiansOf(0, solarRotation)),
      ...this.#turn(pen, scene, 'inner', painter.radiansOf(0, lunarRotation)),
    ];
    if (outer !== undefined)
      paintSolarDay(painter, outer, dateOfDayIndex(calendar.year, outer).day, true);
    if (inner !== undefined) paintLunarDay(painter, inner, calendar.lunarDates[inner]!, true);
    painter.ticks.stroke(pen, tickGlint(scene));
    return labels;
  }

  #turn(pen: Pen, scene: DialScene, wheel: WheelName, radians: number): MonthLabelBox[] {
    const { calendar, layout, palette } = scene;
    const year = wheel === 'outer' ? calendar.days : calendar;
    const { words, ticks, labels } = this.#pictures[wheel].picture([year, layout, palette], () =>
      this.#picture(scene, wheel),
    );
    const { x, y } = layout.centre;
    const size = words.width / this.#sharpness;
    pen.translate(x, y);
    pen.rotate(radians);
    pen.drawImage(words, -size / 2, -size / 2, size, size);
    pen.rotate(-radians);
    pen.translate(-x, -y);
    ticks.stroke(pen, tickGlint(scene), { x, y, radians });
    return labels.map((label) => turnedLabel(label, layout.centre, radians));
  }

  #picture(scene: DialScene, wheel: WheelName): WheelPicture {
    const still: DialScene = {
      ...scene,
      layout: { ...scene.layout, centre: { x: 0, y: 0 } },
      solarRotation: 0,
      lunarRotation: 0,
    };
    const size = 2 * reach[wheel] * scene.layout.radiusX;
    let painter!: RingPainter;
    const words = drawPicture({ width: size, height: size }, this.#sharpness, (pen) => {
      pen.translate(
        pen.canvas.width / 2 / this.#sharpness,
        pen.canvas.height / 2 / this.#sharpness,
      );
      painter = new RingPainter(pen, still, this.#letters.written);
      (wheel === 'outer' ? paintSolarDays : paintLunarDays)(painter, undefined);
    });
    const { ticks, labels } = painter;
    return { words, ticks, labels, close: () => words.close() };
  }

  close(): void {
    for (const host of Object.values(this.#pictures)) host.drop();
  }
}

/** Names are tapped where they are, in boxes that stay upright. */
function turnedLabel(
  label: MonthLabelBox,
  centre: { readonly x: number; readonly y: number },
  radians: number,
): MonthLabelBox {
  const [x, y] = [(label.left + label.right) / 2, (label.top + label.bottom) / 2];
  const across = centre.x + x * Math.cos(radians) - y * Math.sin(radians) - x;
  const down = centre.y + x * Math.sin(radians) + y * Math.cos(radians) - y;
  return {
    ...label,
    left: label.left + across,
    right: label.right + across,
    top: label.top + down,
    bottom: label.bottom + down,
  };
}
