/*
 * Draws what joins the two halves of a hexagram: glows, flashes, gusts and small strokes round the
 * gap between them. One table is keyed by the upper trigram and the other by the lower, and a
 * picture uses an entry from each. Coordinates are fixed numbers of the whole picture, so they
 * don't follow the sideways shift of the halves and must be changed along with the size of the
 * composite.
 */
import { Mulberry32Random } from '#base/mulberry32-random.ts';
import type { Trigram } from '#signs/tables/trigrams.ts';
import type { Color } from '#ui/color/color.ts';
import { softDot, softGlow } from '../figure-brush.ts';
import { curvePath, linePath, type Point, sampleCubic, taperedStrokePath } from '../paths.ts';
import type { SceneBrush } from './scene-brush.ts';

// What passes between the two landscapes of a hexagram. Places are those of the whole picture.

const middle = 181;
/** The band where the marks are, as far as the landscapes reach to both sides. */
const across = (share: number): number => 26 + 310 * share;

/**
 * Pairs a colour with an opacity for the soft shapes. A strength above 1 goes beyond the style's
 * own opacity.
 */
const ink = (brush: SceneBrush, strength: number): readonly [Color, number] => [
  brush.style.inkColor,
  strength * brush.style.inkOpacity,
];
const light = (brush: SceneBrush, strength: number): readonly [Color, number] => [
  brush.style.lightColor,
  strength * brush.style.lightOpacity,
];

function glow(
  brush: SceneBrush,
  y: number,
  [radiusX, radiusY]: Point,
  [color, opacity]: readonly [Color, number],
): void {
  // Centred on the picture's width; only the height and the radii vary.
  softGlow(brush.pen, color, [middle, y], { radiusX, radiusY, opacity });
}

function flash(brush: SceneBrush, centre: Point): void {
  const [color, opacity] = light(brush, 0.9);
  softDot(brush.pen, color, centre, { radius: 93, opacity });
}

function gust(brush: SceneBrush, way: readonly [Point, Point, Point, Point]): void {
  // Starts 2.24 wide at t = 0 and comes to a point at t = 1.
  const stroke = taperedStrokePath(sampleCubic(way, 30), (t) => 2.24 * (1 - t));
  if (brush.isFull) brush.fill(stroke, brush.ink(0.55));
}

type Marks = Readonly<Record<Trigram, (brush: SceneBrush) => void>>;

export const marksBelowUpper: Marks = {
  qian(brush) {
    if (!brush.isFull) return;
    for (const ray of [-2, -1, 0, 1, 2]) {
      // The rays spread downwards: the outermost left one goes from x = 106.6 to 94.6, and the
      // outer rays are fainter.
      const line = linePath([middle + 37.2 * ray, 144], [middle + 43.2 * ray, 204]);
      brush.stroke(line, 0.8, brush.light(0.22 - 0.04 * Math.abs(ray)));
    }
  },
  // Adds nothing, but the table's type demands an entry for each trigram.
  kun() {},
  zhen: (brush) => flash(brush, [150, 150]),
  xun: (brush) =>
    gust(brush, [
      [57, 132],
      [150, 124],
      [212, 176],
      [320.5, 172],
    ]),
  kan(brush) {
    glow(brush, 160, [155, 36], ink(brush, 1.3));
    if (!brush.isFull) return;
    for (const x of [0.2, 0.4, 0.6, 0.8].map(across))
      brush.stroke(linePath([x, 146], [x - 2, 168]), 0.8, brush.ink(0.35));
  },
  li: (brush) => glow(brush, 160, [142.6, 42], light(brush, 0.9)),
  gen: (brush) => glow(brush, 158, [155, 30], ink(brush, 1.3)),
  dui(brush) {
    if (!brush.isFull) return;
    for (const ripple of [0, 1, 2]) {
      const y = 156 + 9 * ripple;
      const line = curvePath(
        [across(0.2 + 0.06 * ripple), y],
        [
          [middle, y - 4],
          [across(0.8 - 0.06 * ripple), y],
        ],
      );
      brush.stroke(line, 0.8, brush.ink(0.3 - 0.07 * ripple));
    }
  },
};

export const marksAboveLower: Marks = {
  qian: (brush) => glow(brush, 144, [155, 34], light(brush, 0.8)),
  kun: (brush) => glow(brush, 146, [155, 26], ink(brush, 0.8)),
  // Lies 31 to the right of the middle, as the flash of the other table lies 31 to the left, so
  // the two stay apart when both trigrams are zhen.
  zhen: (brush) => flash(brush, [212, 150]),
  xun: (brush) =>
    gust(brush, [
      [41.5, 170],
      [134.5, 174],
      [212, 126],
      [311.2, 130],
    ]),
  kan(brush) {
    glow(brush, 140, [155, 40], ink(brush, 1.5));
    if (!brush.isFull) return;
    for (const x of [0.25, 0.47, 0.69].map(across)) {
      const wisp = curvePath(
        [x, 154],
        [
          [x + 6, 138],
          [x - 3, 122],
        ],
      );
      brush.stroke(wisp, 0.8, brush.ink(0.3));
    }
  },
  li(brush) {
    glow(brush, 158, [142.6, 56], light(brush, 1.15));
    if (!brush.isFull) return;
    const random = new Mulberry32Random(31);
    for (let spark = 0; spark < 4; spark++) {
      // Keeps the sparks in the middle of the band, between x = 134.5 and 227.5.
      const x = across(0.3 * random.next() + 0.35);
      // Heights run from 142 up to 112, so some sparks rise into the upper half, whose box ends at
      // 134.
      brush.dot([x, 142 - 30 * random.next()], 0.9, brush.light(0.5));
    }
  },
  gen: (brush) => glow(brush, 144, [155, 26], ink(brush, 1)),
  dui: (brush) => glow(brush, 142, [155, 34], ink(brush, 1.3)),
};
