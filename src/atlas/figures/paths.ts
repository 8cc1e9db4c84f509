import { cosDeg, sinDeg } from '#calendar/angles.ts';

export type Point = readonly [x: number, y: number];

/** One point for a straight line, two for a quadratic curve, three for a cubic one. */
export type Segment = readonly Point[];

function addSegments(path: Path2D, [x, y]: Point, segments: readonly Segment[]): void {
  path.moveTo(x, y);
  for (const segment of segments) {
    const [a, b, c] = segment;
    if (c) path.bezierCurveTo(...a!, ...b!, ...c);
    else if (b) path.quadraticCurveTo(...a!, ...b);
    else path.lineTo(...a!);
  }
}

export function curvePath(start: Point, ...segments: readonly Segment[]): Path2D {
  const path = new Path2D();
  addSegments(path, start, segments);
  return path;
}

export function closedPath(start: Point, ...segments: readonly Segment[]): Path2D {
  const path = curvePath(start, ...segments);
  path.closePath();
  return path;
}

export function polylinePath(points: readonly Point[]): Path2D {
  const [start, ...rest] = points;
  return start ? curvePath(start, ...rest.map((point) => [point])) : new Path2D();
}

export const linePath = (from: Point, to: Point): Path2D => curvePath(from, [to]);

export function circlePath([x, y]: Point, radius: number): Path2D {
  const path = new Path2D();
  path.arc(x, y, radius, 0, 2 * Math.PI);
  return path;
}

/** Joined to what the path has already. Clockwise for a positive sweep. */
export function addArc(
  path: Path2D,
  [x, y]: Point,
  radius: number,
  [start, sweep]: readonly [start: number, sweep: number],
): void {
  path.arc(x, y, radius, start, start + sweep, sweep < 0);
}

export function arcPath(
  centre: Point,
  radius: number,
  turn: readonly [start: number, sweep: number],
): Path2D {
  const path = new Path2D();
  addArc(path, centre, radius, turn);
  return path;
}

export function ellipsePath([x, y]: Point, width: number, height: number): Path2D {
  const path = new Path2D();
  path.ellipse(x, y, width / 2, height / 2, 0, 0, 2 * Math.PI);
  return path;
}

type Cubic = readonly [Point, Point, Point, Point];

/** The curve as a row of so many steps. */
export function sampleCubic([p0, p1, p2, p3]: Cubic, steps: number): readonly Point[] {
  return Array.from({ length: steps + 1 }, (_, step): Point => {
    const t = step / steps;
    const s = 1 - t;
    const along = (axis: 0 | 1) =>
      s * s * s * p0[axis] +
      3 * s * s * t * p1[axis] +
      3 * s * t * t * p2[axis] +
      t * t * t * p3[axis];
    return [along(0), along(1)];
  });
}

/** The outline of a brush stroke whose width changes on its way from 0 to 1. */
export function taperedStrokePath(
  points: readonly Point[],
  widthAt: (share: number) => number,
): Path2D {
  const last = points.length - 1;
  if (last < 1) return new Path2D();
  const edges = points.map(([x, y], place): readonly [Point, Point] => {
    const before = points[Math.max(0, place - 1)]!;
    const after = points[Math.min(last, place + 1)]!;
    const [dx, dy] = [after[0] - before[0], after[1] - before[1]];
    const half = widthAt(place / last) / 2 / (Math.hypot(dx, dy) || 1);
    return [
      [x - dy * half, y + dx * half],
      [x + dy * half, y - dx * half],
    ];
  });
  const path = polylinePath([
    ...edges.map(([left]) => left),
    ...edges.map(([, right]) => right).reverse(),
  ]);
  path.closePath();
  return path;
}

/** The point at a distance from another, by the angle clockwise from straight up. */
export const pointAround = ([x, y]: Point, distance: number, degrees: number): Point => [
  x + distance * sinDeg(degrees),
  y - distance * cosDeg(degrees),
];
