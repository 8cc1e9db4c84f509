/*
 * Draws the single objects that landscapes are made of, such as clouds, peaks, flames and reeds.
 * Callers give positions and sizes in picture units, while the brush supplies colours, the line
 * unit and the level of detail. Outlines are built as paths, then filled and stroked from back to
 * front, with some finer strokes left out when the brush isn't full. Irregular shapes take their
 * numbers from seeded generators, so a redraw with the same input gives the same picture. The arcs
 * of the cloud are worked out once, when the module loads, and scaled on each drawing.
 */
import { Mulberry32Random } from '#base/mulberry32-random.ts';
import {
  addArc,
  arcPath,
  closedPath,
  curvePath,
  ellipsePath,
  type Point,
  polylinePath,
  sampleCubic,
  taperedStrokePath,
} from '../paths.ts';
import type { SceneBrush } from './scene-brush.ts';

/**
 * Measured in cloud sizes from the cloud's own origin, with y growing downwards.
 */
interface Lobe {
  readonly centre: Point;
  readonly radius: number;
}

/**
 * Must run from left to right, each circle cutting the next; otherwise the notches end up on the
 * wrong side or become NaN.
 */
const cloudLobes: readonly Lobe[] = [
  { centre: [-1.3, 0], radius: 0.5 },
  { centre: [-0.4, -0.25], radius: 0.7 },
  { centre: [0.55, -0.1], radius: 0.62 },
  { centre: [1.35, 0.1], radius: 0.45 },
];

/** The upper one of the two points where neighbouring lobes meet. */
function notchBetween(one: Lobe, other: Lobe): Point {
  const [dx, dy] = [other.centre[0] - one.centre[0], other.centre[1] - one.centre[1]];
  // The chord through both crossings cuts the line of centres at a distance of along, and each
  // crossing lies aside from that line. For the first two lobes the distance is 0.934, along 0.339
  // and aside 0.368, which gives the notch (-1.07, -0.45).
  const distance = Math.hypot(dx, dy);
  const along = (distance ** 2 + one.radius ** 2 - other.radius ** 2) / (2 * distance);
  // Circles that don't cross would make this the root of a negative number.
  const aside = Math.sqrt(one.radius ** 2 - along ** 2);
  return [
    one.centre[0] + (along * dx + aside * dy) / distance,
    one.centre[1] + (along * dy - aside * dx) / distance,
  ];
}

const angleTo = ({ centre }: Lobe, [x, y]: Point): number =>
  Math.atan2(y - centre[1], x - centre[0]);

/** Where each lobe's arc begins and ends, from the left foot of the cloud to the right one. */
const cloudArcs = cloudLobes.map((lobe, place) => {
  // Undefined at the ends of the row, where the arc starts or stops level with the lobe's centre
  // instead of at a notch.
  const before = cloudLobes[place - 1];
  const after = cloudLobes[place + 1];
  const start = before ? angleTo(lobe, notchBetween(before, lobe)) : -Math.PI;
  const end = after ? angleTo(lobe, notchBetween(lobe, after)) : 0;
  // Angles above a centre are negative here, so a positive sweep passes over the top. The first
  // lobe runs from -3.14 to about -1.10, a sweep of 2.04.
  return { ...lobe, start, sweep: end - start };
});

export function drawCloud(brush: SceneBrush, [x, y]: Point, size: number): void {
  const { unit, style } = brush;
  const cloud = new Path2D();
  for (const { centre, radius, start, sweep } of cloudArcs) {
    const middle: Point = [x + centre[0] * size, y + centre[1] * size];
    addArc(cloud, middle, radius * size, [start, sweep]);
  }
  // Closes the cloud along its underside, from the right foot at 1.8 sizes back to the left foot
  // at -1.8.
  cloud.closePath();
  brush.fill(cloud, brush.ink(1.2 * style.inkOpacity));
  const around = { left: x - 2 * size, top: y - size, width: 4 * size, height: 2 * size };
  brush.stroke(cloud, 0.9 * unit, brush.gradient(0.8, around));
  if (!brush.isFull) return;
  const curl = arcPath([x + 0.1 * size, y - 0.35 * size], 0.32 * size, [3.455752, 2.513274]);
  brush.stroke(curl, 0.7 * unit, brush.ink(0.5));
}

/**
 * The apex is an x and the base a y; the height counts upwards from the base.
 */
export interface Peak {
  readonly isFront: boolean;
  readonly apex: number;
  readonly base: number;
  readonly height: number;
  /** How far the foot reaches to either side. */
  readonly left: number;
  readonly right: number;
}

export function drawPeak(brush: SceneBrush, peak: Peak): void {
  const { pen, unit, style } = brush;
  const { isFront, apex, base, height, left, right } = peak;
  const top = base - height;
  const summit: Point = [apex, top];
  const foot: Point = [apex - left, base];
  const slope: Point = [apex - 0.35 * left, top + 0.55 * height];
  const rightSlope = [
    [apex + 0.4 * right, top + 0.5 * height],
    [apex + right, base],
  ] as const;

  const mist = pen.createLinearGradient(0, top, 0, base);
  mist.addColorStop(0, brush.ink(style.inkOpacity * (isFront ? 1.5 : 0.7)));
  // The fill fades out completely at the base, so the mountain has no hard lower edge.
  mist.addColorStop(1, brush.ink(0));
  brush.fill(closedPath(foot, [slope, summit], rightSlope), mist);

  const nearSummit: Point = [apex - 0.02 * left, top + 0.02 * height];
  const ridge = sampleCubic([foot, slope, nearSummit, summit], 22);
  const thickness = isFront ? 1 : 0.6;
  // With a unit of 1.4, a front peak's width formula gives 0.84 at t = 0 and 2.52 at t = 1, each
  // plus a fiftieth of the left reach.
  const outline = taperedStrokePath(ridge, (t) => 0.02 * left + unit * (1.2 * t + 0.6) * thickness);
  const around = { left: apex - left, top, width: left + right, height };
  brush.fill(outline, isFront ? brush.gradient(1, around) : brush.ink(0.45));
  brush.stroke(curvePath(summit, rightSlope), unit * thickness, brush.ink(isFront ? 0.9 : 0.45));
  if (isFront && brush.isFull) drawHatching(brush, peak);
}

/** Strokes down the slope that lies in the shade. */
function drawHatching(brush: SceneBrush, { apex, base, height, right }: Peak): void {
  // Seeding from the apex gives peaks in different places different strokes, yet keeps each one
  // unchanged when it is drawn again.
  const random = new Mulberry32Random(Math.round(apex) + 70);
  for (let step = 0; step < 9; step++) {
    // Runs from 0.18 to 0.86 of the height, which leaves the summit and the foot bare.
    const down = 0.085 * step + 0.18;
    // The start falls a little short of the straight line from summit to foot. This draw comes
    // before the one for the length; swapping them would change the whole pattern.
    const x = apex + right * down * (0.06 * random.next() + 0.92);
    const y = base - height + height * down;
    const length = height * (0.09 * random.next() + 0.06);
    const stroke = curvePath(
      [x, y],
      [
        [x - 0.2 * length, y + 0.5 * length],
        [x - 0.35 * length, y + length],
      ],
    );
    brush.stroke(stroke, 0.8, brush.ink(0.38));
  }
}

/**
 * The x is the middle of the foot, and lean is a share of the width: positive leans right,
 * negative left.
 */
export interface Flame {
  readonly isInner?: boolean;
  readonly x: number;
  readonly base: number;
  readonly height: number;
  readonly width: number;
  readonly lean: number;
}

export function drawFlame(brush: SceneBrush, flame: Flame): void {
  const { pen, unit, style } = brush;
  const { isInner = false, x, base, height, width, lean } = flame;
  // A flame 44.8 wide with a lean of -0.32 has its tip 8.6 to the left of its middle.
  const tip: Point = [x + 0.6 * lean * width, base - height];
  const shape = closedPath(
    [x - width / 2, base],
    [[x - 0.8 * width, base - 0.42 * height], [x - 0.1 * width, base - 0.5 * height], tip],
    [
      [x + 0.55 * width, base - 0.5 * height],
      [x + 0.58 * width, base - 0.28 * height],
      [x + width / 2, base],
    ],
  );
  const glow = pen.createLinearGradient(0, base, 0, base - height);
  glow.addColorStop(0, brush.light(style.lightOpacity * (isInner ? 1.3 : 0.8)));
  glow.addColorStop(1, brush.light(0));
  brush.fill(shape, glow);

  const around = { left: x - width, top: base - height, width: 2 * width, height };
  // An inner flame gets a plain light outline as well as a stronger fill, which sets it off from
  // the outer flames behind it.
  if (isInner) brush.stroke(shape, 0.9 * unit, brush.light(0.9));
  else brush.stroke(shape, 1.15 * unit, brush.gradient(0.95, around));
  if (!brush.isFull) return;
  const curl = curvePath(tip, [
    [tip[0] + 0.3 * lean * width, tip[1] - 0.08 * height],
    [tip[0] - 0.12 * width, tip[1] - 0.16 * height],
  ]);
  brush.stroke(curl, 0.7 * unit, brush.light(0.7));
}

interface Bolt {
  readonly seed: number;
  readonly from: Point;
  readonly to: Point;
  /** How far the bolt strays from its way. */
  readonly stray: number;
}

export function drawLightning(brush: SceneBrush, { seed, from, to, stray }: Bolt): void {
  const { unit, style } = brush;
  const random = new Mulberry32Random(seed);
  // Four corners divide the way into fifths and swing alternately right and left. Only x is
  // displaced, by 0.6 to 1.1 times the stray, so y advances evenly; the scheme suits bolts that
  // fall rather than run sideways.
  const corners = [1, 2, 3, 4].map((corner): Point => {
    const side = corner % 2 === 1 ? 1 : -1;
    const way = corner / 5;
    return [
      from[0] + (to[0] - from[0]) * way + side * stray * (0.5 * random.next() + 0.6),
      from[1] + (to[1] - from[1]) * way,
    ];
  });
  const bolt = polylinePath([from, ...corners, to]);
  // The same path is stroked three times, ever narrower: a wide shine, the dark bolt, then a
  // bright core. In another order the wide strokes would cover the thin ones.
  brush.stroke(bolt, 6 * unit, brush.light(0.5 * style.lightOpacity));
  brush.stroke(bolt, 1.5 * unit, brush.ink(0.95));
  brush.stroke(bolt, 0.5 * unit, brush.light(0.9));
  const [x, y] = to;
  // One line through the end point makes both prongs, which reach up to one stray below it.
  const fork = polylinePath([[x - 0.5 * stray, y + 0.9 * stray], to, [x + 0.4 * stray, y + stray]]);
  brush.stroke(fork, unit, brush.ink(0.8));
}

interface Gust {
  readonly from: Point;
  readonly to: Point;
  readonly thickness: number;
}

export function drawWindStroke(brush: SceneBrush, { from, to, thickness }: Gust): void {
  const { width, height } = brush.box;
  // The handles pull up after the start and down before the end, which bends the stroke like a
  // lying S.
  const way = sampleCubic(
    [
      from,
      [from[0] + 0.3 * width, from[1] - 0.16 * height],
      [to[0] - 0.3 * width, to[1] + 0.16 * height],
      to,
    ],
    40,
  );
  // Swells from 0.35 of the thickness to all of it at t = 0.25, then thins to about 0.14. Both
  // branches give 1 at 0.25, so the edge has no step.
  const swell = (t: number) => thickness * (t < 0.25 ? 2.6 * t + 0.35 : 1 - (t - 0.25) * 1.15);
  brush.fill(taperedStrokePath(way, swell), brush.gradient(1));
  // The end of the stroke lies 0.049 heights from this centre, almost the radius, so the curl
  // passes through it.
  const curl = arcPath(
    [to[0] - 0.02 * height, to[1] - 0.045 * height],
    0.05 * height,
    [1.884956, -2.670354],
  );
  brush.stroke(curl, 0.8 * brush.unit, brush.ink(0.85));
}

interface Reed {
  readonly foot: Point;
  readonly height: number;
  readonly lean: number;
}

export function drawReed(brush: SceneBrush, { foot: [x, y], height, lean }: Reed): void {
  const { unit, pen } = brush;
  const stem = sampleCubic(
    [
      [x, y],
      [x + 2 * lean, y - 0.5 * height],
      [x + 5 * lean, y - 0.85 * height],
      [x + 7 * lean, y - height],
    ],
    16,
  );
  const around = { left: x - 10, top: y - height, width: 20, height };
  const stalk = taperedStrokePath(stem, (t) => unit * (1.4 - 0.9 * t));
  brush.fill(stalk, brush.gradient(1, around));

  const end = stem.at(-1)!;
  // The head is drawn round the origin of a moved and turned pen. Without the restore, the leaf
  // and all later strokes would be displaced too.
  pen.save();
  pen.translate(end[0] + 0.8 * lean, end[1] - 0.05 * height);
  pen.rotate(0.12 * lean);
  brush.fill(ellipsePath([0, 0], 0.14 * height, 2.2 * unit), brush.ink(0.85));
  pen.restore();

  if (!brush.isFull) return;
  // Taken by index, so the joint moves along the stem when the 16 above changes, and the stem
  // needs at least eight points.
  const joint = stem[7]!;
  const leaf = curvePath(joint, [
    [joint[0] - 6 * lean - 4, joint[1] - 0.05 * height],
    [joint[0] - 8 * lean - 8, joint[1] + 0.18 * height],
  ]);
  brush.stroke(leaf, 0.7 * unit, brush.ink(0.7));
}
