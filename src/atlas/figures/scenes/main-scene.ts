/*
 * Draws the main subject of a trigram's landscape, choosing one of eight functions by trigram.
 * Each works in shares of the brush's box and turns them into picture units, partly by itself and
 * partly through the shared landform functions. The placement decides where the subject sits and
 * how many rows, bolts or flames it has, and the detail decides whether fine strokes are added.
 * Later strokes cover earlier ones, so the order within a function is also the order of depth.
 */
import { Mulberry32Random } from '#base/mulberry32-random.ts';
import type { Trigram } from '#signs/tables/trigrams.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { drawAsOne } from '../figure-brush.ts';
import {
  addArc,
  arcPath,
  closedPath,
  curvePath,
  linePath,
  type Point,
  sampleCubic,
  taperedStrokePath,
} from '../paths.ts';
import {
  drawCloud,
  drawFlame,
  drawLightning,
  drawPeak,
  drawReed,
  drawWindStroke,
} from './landforms.ts';
import { SceneBrush, type SceneOptions } from './scene-brush.ts';

/**
 * Counts from zero: steps(3) gives 0, 1, 2.
 */
const steps = (count: number): readonly number[] => Array.from({ length: count }, (_, k) => k);

/** The vault of the sky: arcs round a centre far below, or above when heaven lies underneath. */
function drawVault(brush: SceneBrush): void {
  const { unit, isLower, isDouble } = brush;
  const { height } = brush.box;
  // The two centres mirror each other about the middle of the box. The widest arc has a radius of
  // 1.9 heights, so it crosses the middle at 0.15, or at 0.85 when the centre is above.
  const centre = brush.at(0.5, isLower ? -1.05 : 2.05);
  const [start, end] = isLower ? [0.502655, 2.638938] : [3.644247, 5.78053];
  for (const step of steps(isDouble ? 7 : 5)) {
    // Five arcs shrink to a radius of 1.1 heights and seven to 1.12, so both sets fill about the
    // same depth.
    const radius = (1.9 - step * (isDouble ? 0.13 : 0.2)) * height;
    const arc = arcPath(centre, radius, [start, end - start]);
    const thickness = unit * (step === 0 ? 1.3 : 1) * (1 - 0.08 * step);
    brush.stroke(arc, thickness, brush.gradient(1 - 0.14 * step));
    if (!brush.isFull || step > 1) continue;
    for (const [angle, inwards] of [
      [start, 1],
      [end, -1],
    ] as const) {
      const x = centre[0] + radius * Math.cos(angle) + inwards * 0.05 * height;
      const y = centre[1] + radius * Math.sin(angle) + (isLower ? -0.03 : 0.03) * height;
      const turnsLeft = isLower ? inwards < 0 : inwards > 0;
      const curl = arcPath([x, y], 0.045 * height, [0, turnsLeft ? -1.256637 : 5.026548]);
      brush.stroke(curl, 0.8 * unit, brush.ink(0.8));
    }
  }
}

/** The vault is wider than the scene: it fades out where it would be cut. */
function drawHeaven(brush: SceneBrush): void {
  const { left, top, width, height } = brush.box;
  // A margin of 4 leaves room for lines that run along the edge of the box.
  const scene = { left: left - 4, top: top - 4, width: width + 8, height: height + 8 };
  const [bottom, right] = [scene.top + scene.height, scene.left + scene.width];
  // The masks erase what they don't cover, so the vault needs a sheet of its own; on the picture
  // itself they would wipe out the layers below.
  drawAsOne(brush.pen, scene, (pen) => {
    // The vault must go to the pen of this sheet, hence a copy of the brush.
    drawVault(brush.with(pen));
    const sides = pen.createLinearGradient(scene.left, 0, right, 0);
    sides.addColorStop(0, 'transparent');
    sides.addColorStop(0.12, 'black');
    sides.addColorStop(0.88, 'black');
    sides.addColorStop(1, 'transparent');
    // The fade begins on the side where the ends of the arcs point: the bottom normally, the top
    // when the vault hangs upside down.
    const [open, closed] = brush.isLower ? [scene.top, bottom] : [bottom, scene.top];
    const foot = pen.createLinearGradient(0, open, 0, closed);
    foot.addColorStop(0, 'transparent');
    foot.addColorStop(0.2, 'black');
    // Keeps existing paint only as far as the mask is opaque. The two masks work one after the
    // other, so a corner is faded by both; of their colours only the opacity counts.
    pen.globalCompositeOperation = 'destination-in';
    for (const mask of [sides, foot]) {
      pen.fillStyle = mask;
      pen.fillRect(scene.left, scene.top, scene.width, scene.height);
    }
  });
}

/** Layers of earth, each with a row of small strokes. */
function drawEarth(brush: SceneBrush): void {
  const { unit, isDouble } = brush;
  const { width, height } = brush.box;
  const count = isDouble ? 5 : 3;
  // Three bands lie 32.2 units apart and five 21.1, in a box 124 high.
  const spacing = (isDouble ? 0.17 : 0.26) * height;
  const random = new Mulberry32Random(8);
  for (const band of steps(count)) {
    // Each band starts further right and ends further left than the one above, so the ground
    // narrows downwards.
    const start = brush.x(0.05 + 0.05 * band);
    const end = brush.x(0.95 - 0.03 * band);
    const y = brush.y(brush.isUpper ? 0.3 : 0.06) + band * spacing;
    const edge: readonly Point[] = [
      [(start + end) / 2, y - 0.05 * height],
      [end, y],
    ];
    // Falls from 1 to 1 / count and never reaches 0, so the lowest band keeps some colour.
    const depth = 1 - band / count;
    const surface = curvePath([start, y], edge);
    // Five bands are the limit for these factors: a sixth would have an opacity of 0.
    brush.stroke(surface, unit * (1.2 - 0.2 * band), brush.gradient(0.9 - 0.18 * band));
    const floor = y + 0.55 * spacing;
    const body = closedPath([start, y], edge, [[end, floor]], [[start, floor]]);
    brush.fill(body, brush.ink(0.7 * brush.style.inkOpacity * depth));
    if (!brush.isFull) continue;
    const row = y + 0.3 * spacing;
    let x = start + 0.04 * width;
    // Each turn moves x on by at least 0.08 of the width, so the loop ends. The bands share one
    // generator, so a change in one row alters the rows below.
    while (x < end - 0.04 * width) {
      const length = width * (0.05 * random.next() + 0.05);
      const tick = linePath([x, row], [x + length, row + 1.5 * random.next()]);
      brush.stroke(tick, 0.8, brush.ink(depth * 0.25 + 0.35));
      x += length + width * (0.03 * random.next() + 0.03);
    }
  }
}

function drawThunder(brush: SceneBrush): void {
  const { width, height } = brush.box;
  const bolt = (seed: number, from: Point, to: Point, stray: number) =>
    drawLightning(brush, { seed, from: brush.at(...from), to: brush.at(...to), stray });
  if (brush.isDouble) {
    bolt(3, [0.4, 0.04], [0.24, 0.88], 0.081 * width);
    bolt(9, [0.74, 0.02], [0.58, 0.84], 0.081 * width);
  } else if (brush.isLower) bolt(5, [0.6, -0.02], [0.38, 0.8], 0.09 * width);
  else {
    // The cloud comes first and the bolt starts just under it. The bolt's end at 1.02 is below the
    // box, towards the other half.
    drawCloud(brush, brush.at(0.56, 0.3), 0.24 * height);
    bolt(3, [0.62, 0.36], [0.4, 1.02], 0.09 * width);
  }
}

function drawWind(brush: SceneBrush): void {
  const { unit, isLower } = brush;
  const count = brush.isDouble ? 5 : 3;
  for (const gust of steps(count)) {
    // Runs from 0 at the first gust to 1 at the last; a count of 1 would divide by zero. Three
    // gusts of an upper scene start at 0.24, 0.49 and 0.74 of the height.
    const down = gust / (count - 1);
    const y = 0.5 * down + (isLower ? 0.1 : 0.24);
    drawWindStroke(brush, {
      from: brush.at(0.05 * down + 0.06, y),
      to: brush.at(0.94 - 0.06 * down, y + (isLower ? 0.2 : 0.1)),
      thickness: unit * (2.6 - 0.35 * gust),
    });
  }
}

/** Rows of waves like scales, the nearest with a second line and two crests. */
function drawWater(brush: SceneBrush): void {
  const { unit, isDouble, isFull } = brush;
  const { left, width, height } = brush.box;
  // Both the radius of a wave and half the distance between waves, so neighbours meet at their
  // feet: 21.7 in a box 310 wide.
  const hump = 0.07 * width;
  const spacing = (isDouble ? 0.12 : 0.17) * height;
  const surface = brush.y(brush.isUpper ? 0.4 : 0.12);
  for (const row of steps(isDouble ? 7 : 4)) {
    const y = surface + row * spacing;
    const strength = 1 - row * (isDouble ? 0.1 : 0.18);
    const waves = new Path2D();
    // Odd rows move by one hump, which puts their crests under the gaps of the row above. Starting
    // outside the box keeps the left edge filled.
    const start = left - hump + (row % 2 === 1 ? hump : 0);
    for (let x = start; x < left + width + hump; x += 2 * hump) {
      addArc(waves, [x, y], hump, [Math.PI, Math.PI]);
      // Skips only the inner line; the wave itself has already been added to the row's path.
      if (!isFull || row > 1) continue;
      const inner = arcPath([x, y + 0.25 * hump], 0.55 * hump, [3.612832, 2.199115]);
      brush.stroke(inner, 0.8, brush.ink(0.35 * strength));
    }
    brush.stroke(waves, unit * (1.2 - 0.12 * row), brush.gradient(Math.max(0.2, strength)));
  }
  if (!isFull) return;
  for (const [share, row] of [
    [0.22, 0],
    [0.68, 1],
  ] as const) {
    const x = brush.x(share);
    // Uses the same row spacing as the waves, so the crests ride on the first and second rows.
    const y = surface + row * spacing - 0.3 * hump;
    const crest = sampleCubic(
      [
        [x - 1.2 * hump, y + 0.6 * hump],
        [x - 0.2 * hump, y - 1.3 * hump],
        [x + 1.1 * hump, y - 1.3 * hump],
        [x + 0.7 * hump, y - 0.1 * hump],
      ],
      18,
    );
    brush.fill(
      taperedStrokePath(crest, (t) => 2 * unit * (1 - 0.8 * t)),
      brush.ink(0.85),
    );
  }
}

/** Places and sizes in widths and heights of one flame: x, height, width, lean. */
const singleFlames = [
  [-0.95, 0.58, 0.85, -0.32],
  [1, 0.52, 0.8, 0.36],
  [0, 1, 1, 0.08],
] as const;
const doubleFlames = [-2, -1, 0, 1, 2].map((place) => {
  // Gives 0.5, 0.66, 1, 0.66 and 0.5 from left to right, and the lean grows outwards with the
  // place.
  const height = place === 0 ? 1 : (2 - Math.abs(place)) * 0.16 + 0.5;
  return [0.8 * place, height, 0.8, 0.18 * place] as const;
});

function drawFire(brush: SceneBrush): void {
  const { unit, isDouble } = brush;
  const base = brush.y(brush.isUpper ? 0.98 : 0.96);
  const hearth = base + 1.6 * unit;
  const line = linePath([brush.x(0.24), hearth], [brush.x(0.76), hearth]);
  brush.stroke(line, 1.2 * unit, brush.ink(0.8));
  if (brush.isFull)
    for (const [from, to] of [
      [0.3, 0.4],
      [0.66, 0.74],
    ] as const) {
      const ember = linePath([brush.x(from), hearth], [brush.x(to), base + 5 * unit]);
      brush.stroke(ember, unit, brush.ink(0.5));
    }

  // A flame of size 1 is 52.7 wide and 109.1 high in a box of 310 by 124.
  const size = [0.17 * brush.box.width, 0.88 * brush.box.height] as const;
  const flame = (
    [x, height, width, lean]: readonly [number, number, number, number],
    isInner = false,
  ) =>
    drawFlame(brush, {
      isInner,
      x: brush.x(0.5) + x * size[0],
      base,
      height: height * size[1],
      width: width * size[0],
      lean,
    });
  for (const outer of isDouble ? doubleFlames : singleFlames) flame(outer);
  // Drawn last, or the outer flames would cover it.
  flame(isDouble ? [0, 0.5, 0.5, 0.05] : [0.08, 0.55, 0.5, -0.1], true);
}

/** Front or back, then as shares of the scene: apex, height, reach to the left and to the right. */
type PeakRow = readonly ['front' | 'back', number, number, number, number];
/**
 * The back peak stands first in the row list, because the front ones are painted over it.
 */
const singlePeaks: readonly PeakRow[] = [
  ['back', 0.66, 0.56, 0.17, 0.22],
  ['front', 0.46, 0.9, 0.24, 0.32],
];
const doublePeaks: readonly PeakRow[] = [
  ['back', 0.68, 0.58, 0.16, 0.2],
  ['front', 0.26, 0.64, 0.18, 0.2],
  ['front', 0.49, 0.92, 0.22, 0.3],
];

function drawMountain(brush: SceneBrush): void {
  const base = brush.y(brush.isUpper ? 0.98 : 0.94);
  const { width, height } = brush.box;
  for (const [kind, apex, peak, left, right] of brush.isDouble ? doublePeaks : singlePeaks)
    drawPeak(brush, {
      isFront: kind === 'front',
      apex: brush.x(apex),
      base,
      height: peak * height,
      left: left * width,
      right: right * width,
    });
  const ground = linePath([brush.x(0.08), base], [brush.x(0.92), base]);
  brush.stroke(ground, 0.9 * brush.unit, brush.ink(0.6));
}

const reeds = [
  [0.3, 0.36, -1],
  [0.36, 0.5, -0.4],
  [0.43, 0.3, 0.6],
  [0.72, 0.42, 0.8],
] as const;
/** The tallest with its head, whose edge even a picture that parts doesn't cut off. */
const tallestReed = 1.07 * Math.max(...reeds.map(([, share]) => share));
/**
 * The share of the box height that stays free above the tallest reed.
 */
const leastSky = 0.12;
const reflections = [
  [0.3, 0.3],
  [0.36, 0.42],
  [0.43, 0.26],
] as const;

function drawLake(brush: SceneBrush): void {
  const { unit } = brush;
  const { height } = brush.box;
  const water = brush.y(brush.waterLine);
  const surface = linePath([brush.x(0.06), water], [brush.x(0.94), water]);
  brush.stroke(surface, 1.3 * unit, brush.gradient(0.95));
  // Counts from 1, since the surface itself is ripple 0. The ends close in by 0.1 each time, so a
  // fifth ripple would have its left end to the right of its right end.
  for (const ripple of steps(brush.isDouble ? 4 : 2).map((step) => step + 1)) {
    const y = water + 0.11 * ripple * height;
    const line = curvePath(
      [brush.x(0.06 + 0.1 * ripple), y],
      [
        [brush.x(0.5), y - 0.05 * height],
        [brush.x(0.94 - 0.1 * ripple), y],
      ],
    );
    brush.stroke(line, unit * (1 - 0.15 * ripple), brush.ink(0.6 - 0.12 * ripple));
  }
  // Scales all reeds alike so that the tallest, head included, just reaches the free sky. At a
  // water line of 0.46 this is 0.34 / 0.535, or 0.64; at 0.82 it is 1.31.
  const growth = (brush.waterLine - leastSky) / tallestReed;
  if (!brush.isLower)
    for (const [x, share, lean] of reeds)
      drawReed(brush, { foot: [brush.x(x), water], height: growth * share * height, lean });
  else if (brush.isFull)
    for (const [share, length] of reflections) {
      const x = brush.x(share);
      const reflection = curvePath(
        [x, water + 2],
        [
          [x + 2, water + length * height],
          [x + 4, water + 1.5 * length * height],
        ],
      );
      brush.stroke(reflection, 0.8 * unit, brush.ink(0.3));
    }
}

const scenes: Readonly<Record<Trigram, (brush: SceneBrush) => void>> = {
  qian: drawHeaven,
  kun: drawEarth,
  zhen: drawThunder,
  xun: drawWind,
  kan: drawWater,
  li: drawFire,
  gen: drawMountain,
  dui: drawLake,
};

/** What names the trigram: the vault, the bolt, the waves. */
export function drawMainScene(pen: Pen, trigram: Trigram, options: SceneOptions): void {
  scenes[trigram](new SceneBrush(pen, options));
}
