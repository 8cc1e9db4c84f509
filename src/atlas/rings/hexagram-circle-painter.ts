/*
 * Paints the hexagrams as stacks of bars around a circle, marks those the user has met or was born
 * under, and sets the trigrams inside. Angles and lines of the hexagrams are worked out once, when
 * the module loads; each frame adds the turn, bulge and tilt of the pose. Bars, frames and marks
 * are collected in paths by look and drawn together, while trigram symbols and words are stamped
 * from a sheet that the constructor fills and close gives up. Hexagrams go by their number here,
 * not by their place.
 */
import { clamp } from '#base/numbers.ts';
import { cosDeg, radiansPerDegree, signedAngleDiff, sinDeg } from '#calendar/angles.ts';
import { contentLanguageOf } from '#l10n/content-language.ts';
import { hexagramLines } from '#signs/tables/hexagram-lines.ts';
import { trigramImageWord } from '#signs/tables/hexagram-names.ts';
import { hexagrams } from '#signs/tables/hexagrams.ts';
import { type TrigramName, trigramByName } from '#signs/tables/trigrams.ts';
import { atOpacity } from '#ui/color/color.ts';
import { type SkinTones, skinTones } from '#ui/skin/skin-tones.ts';
import { letterDrawing, StampSheet } from '#ui/text/stamp-sheet.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { hexagramCircleAngle } from './hexagram-circle.ts';
import { type HighlightFade, highlightOpacityAt } from './highlight-fade.ts';
import {
  outerPointer,
  PathsByLook,
  paintGlow,
  paintPointer,
  type RingLook,
  type RingPainter,
  strokeCircle,
  xOn,
  yOn,
} from './ring-drawing.ts';
import type { RingPose } from './ring-pose.ts';

/** How the user has met a hexagram: as a sign, or only as what a sign changed into. */
export type HexagramMeeting = 'sign' | 'changed';

export interface HexagramCircle {
  /** The chosen hexagram. */
  readonly hexagram: number;
  /**
   * Those met as a sign get a filled dot, those only changed into an open one, and those not in
   * the map none.
   */
  readonly met?: ReadonlyMap<number, HexagramMeeting> | undefined;
  /** That of the user's birth. */
  readonly birthHexagram?: number | undefined;
  readonly highlight?: HighlightFade | undefined;
}

const items = hexagrams.map(({ number }) => ({
  number,
  angle: hexagramCircleAngle(number),
  lines: hexagramLines(number),
}));

/** The order of the earlier heaven. */
const trigramAngles: readonly (readonly [TrigramName, number])[] = [
  ['乾', 0],
  ['巽', 45],
  ['坎', 90],
  ['艮', 135],
  ['坤', 180],
  ['震', 225],
  ['离', 270],
  ['兑', 315],
];

const barHeight = 1.6;
/**
 * From the foot of one bar to the next. Six bars take 5 * 6.48 + 1.6 = 34 units, the same 34 that
 * #paintHexagrams adds to find the head.
 */
const barStep = 6.48;

/** The 64 hexagrams as stacks of bars on a circle, with the eight trigrams inside. */
export class HexagramCirclePainter implements RingPainter<HexagramCircle> {
  readonly #tones: SkinTones;
  readonly #unit: number;
  readonly #letters: StampSheet<string>;

  constructor({ skin, language, unit, pixelRatio }: RingLook) {
    this.#tones = skinTones(skin);
    this.#unit = unit;
    const symbolColor = atOpacity(skin.accent, 0.9);
    // Two drawings for each trigram, under "symbol" or "word" plus its name; #paintTrigrams looks
    // them up by the same keys.
    const drawings = trigramAngles.flatMap(([name]) => {
      const trigram = trigramByName(name);
      const word = trigramImageWord(contentLanguageOf(language), trigram);
      return [
        [`symbol${name}`, letterDrawing(trigram.symbol, symbolColor, 19 * unit)] as const,
        [`word${name}`, letterDrawing(word, this.#tones.mutedTextColor, 9 * unit)] as const,
      ];
    });
    this.#letters = new StampSheet(new Map(drawings), pixelRatio);
  }

  close(): void {
    this.#letters.close();
  }

  paint(pen: Pen, pose: RingPose, circle: HexagramCircle): void {
    const { skin, dividerColor } = this.#tones;
    const band = pose.layerScale('band');
    const inner = pose.layerScale('inner');
    // The outermost circle keeps its size; the others grow and shrink with their layers.
    for (const radius of [149, 108 * band, 98 * inner, 70 * inner])
      strokeCircle(pen, radius, dividerColor, 1 / this.#unit);
    if (pose.pressGlow > 0.002) {
      const { pressAngle: angle, pressGlow } = pose;
      paintGlow(pen, xOn(129 * band, angle), yOn(129 * band, angle), 30, skin.accent, pressGlow);
    }
    this.#paintHexagrams(pen, pose, circle);
    this.#paintTrigrams(pen, pose);
    paintPointer(pen, skin.accent, outerPointer);
  }

  #paintHexagrams(pen: Pen, pose: RingPose, circle: HexagramCircle): void {
    const { light, skin } = this.#tones;
    const foot = 112 * pose.layerScale('band');
    // How far a point moves sideways for each unit that it is above the foot.
    const lean = Math.tan(pose.tiltDegrees * radiansPerDegree);
    const paths = new PathsByLook();
    for (const { number, angle: place, lines } of items) {
      const opacity = circle.highlight ? highlightOpacityAt(circle.highlight, number) : 1;
      const angle = place + pose.angle;
      const bulge = pose.bulgeAt(angle);
      // Limited both ways, so a strong bulge moves a stack by no more than 5.4 units.
      const push = pose.pushesOut ? clamp(5.4 * bulge, -5.4, 5.4) : 0;
      const isChosen = number === circle.hexagram;
      const [sine, cosine] = [sinDeg(angle), cosDeg(angle)];
      /** From the hexagram's own upright place to the circle: sideways, and out from the centre. */
      const point = (aside: number, out: number): [number, number] => {
        // At the foot the lean adds nothing, so a tilted hexagram still stands on its place.
        const across = aside + lean * (out - foot);
        // At the top this gives (across, -out), as y runs downwards on a canvas; at 90 degrees it
        // gives (out, across).
        return [across * cosine + out * sine, across * sine - out * cosine];
      };

      const width = isChosen ? 11 : 9.5;
      // Can reach 1.02 in a light skin, which is why it is cut to 1 before the highlight's share
      // is applied.
      const ink = (light ? 0.82 : 0.78) + 0.2 * clamp(bulge, 0, 1);
      const color = isChosen
        ? atOpacity(skin.accentBright, opacity)
        : atOpacity(skin.ink, Math.min(1, ink) * opacity);
      const bars = paths.line(color, barHeight);
      lines.forEach((isSolid, line) => {
        // The lowest bar takes 0.4 of the push and the highest all of it, so the stack spreads as
        // it moves. At 5.4 they move by 2.16 and 5.4.
        const out = foot + barStep * line + barHeight / 2 + push * (0.12 * line + 0.4);
        bars.moveTo(...point(-width / 2, out));
        // Leaves a gap of a fifth of the width: 1.9 units in a bar of 9.5.
        if (!isSolid) {
          bars.lineTo(...point(-0.1 * width, out));
          bars.moveTo(...point(0.1 * width, out));
        }
        bars.lineTo(...point(width / 2, out));
      });

      const head = foot + 34 + push;
      if (isChosen) {
        const frame = paths.line(atOpacity(skin.accent, opacity), 1 / this.#unit);
        // The lower edge comes to foot - 2.5 + 0.4 * push. It thus follows the lowest bar as the
        // upper edge follows the highest, and the frame stays 2.5 units clear of both.
        const [x, low, high] = [width / 2 + 3, head - 36.5 - 0.6 * push, head + 2.5];
        frame.addPath(roundedFrame(x, low, high), turned(cosine, sine, lean, foot));
      }
      const meeting = circle.met?.get(number);
      const isOwn = number === circle.birthHexagram;
      // Marks step aside for the pointer, and for each other.
      const nearTop = clamp(1 - Math.abs(signedAngleDiff(angle, 0)) / 5.625, 0, 1);
      // At the top a mark moves aside by 7.5 units, and by nothing from 5.625 degrees on, which is
      // one place of 64. A hexagram with both marks keeps them at least 3.5 from its middle, the
      // dot on one side and the diamond on the other.
      const aside = Math.max(7.5 * nearTop, meeting && isOwn ? 3.5 : 0);
      if (meeting) {
        const seal = atOpacity(skin.seal, opacity);
        const dot = meeting === 'sign' ? paths.area(seal) : paths.line(seal, 0.9);
        const [x, y] = point(-aside, head + 6);
        // Starts at the point where the arc begins. Otherwise the shared path would run a line
        // from the last figure to this dot.
        dot.moveTo(x + 1.8, y);
        dot.arc(x, y, 1.8, 0, 2 * Math.PI);
      }
      if (isOwn) {
        const diamond = paths.area(atOpacity(skin.accentBright, opacity));
        diamond.moveTo(...point(aside, head + 10.5));
        diamond.lineTo(...point(aside + 2.5, head + 8));
        diamond.lineTo(...point(aside, head + 5.5));
        diamond.lineTo(...point(aside - 2.5, head + 8));
        diamond.closePath();
      }
    }
    // The bars, frames and marks appear only now.
    paths.draw(pen);
  }

  #paintTrigrams(pen: Pen, pose: RingPose): void {
    const radius = 84 * pose.layerScale('inner');
    const turn = pose.layerAngle('inner');
    // Each trigram starts again from this transform. It is only moved and never rotated, so
    // symbols and words stay upright while the layer turns.
    const [unit, base] = [this.#unit, pen.getTransform()];
    for (const [name, angle] of trigramAngles) {
      const [x, y] = [xOn(radius, angle + turn), yOn(radius, angle + turn)];
      pen.setTransform(base);
      pen.translate(x, y - 5);
      // The drawings were made at size * unit, so the scale of the ring has to be taken back
      // before stamping.
      pen.scale(1 / unit, 1 / unit);
      this.#letters.stamp(pen, `symbol${name}`);
      // Between the circles, on none of them.
      pen.translate(0, 13.5 * unit);
      this.#letters.stamp(pen, `word${name}`);
    }
    pen.setTransform(base);
  }
}

/** Around the bars of an upright hexagram whose foot points down. */
function roundedFrame(halfWidth: number, low: number, high: number): Path2D {
  const frame = new Path2D();
  // Low and high are distances from the centre, and outwards is negative y, so the rectangle
  // begins at -high.
  frame.roundRect(-halfWidth, -high, 2 * halfWidth, high - low, 3);
  return frame;
}

/** The same way that the points of a hexagram go. */
const turned = (cosine: number, sine: number, lean: number, foot: number): DOMMatrix =>
  new DOMMatrix([cosine, sine, -sine, cosine, 0, 0]).multiplySelf(
    new DOMMatrix([1, 0, -lean, 1, -lean * foot, 0]),
  );
