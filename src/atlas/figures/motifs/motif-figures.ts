/*
 * Holds a drawing routine for each motif name and runs the one asked for on the brush it is given.
 * Places are mostly shares of the brush's box, turned into canvas points by brush.at, with y
 * growing downwards; round figures take their radius from the height alone, so they stay round in
 * a box that is not square. A routine does not know whether it draws the main figure, an echo or a
 * second line: width, paint and wash come from the brush. The petal outline and the floret places
 * are exported so that the lights can follow the same shapes.
 */
import {
  arcPath,
  circlePath,
  closedPath,
  curvePath,
  ellipsePath,
  linePath,
  type Point,
  pointAround,
  polylinePath,
} from '../paths.ts';
import type { MotifBrush } from './motif-brush.ts';
import type { MotifName } from './term-motifs.ts';

/**
 * Degrees clockwise from straight up, as pointAround counts them, so 45 lies up and to the right.
 */
const quarters = [45, 135, 225, 315];
const eighths = [0, 45, 90, 135, 180, 225, 270, 315];

/**
 * Takes a point in canvas units, not shares. The side mirrors the leaf, and closedPath joins its
 * end, 0.06 of the height below the start, straight back up along the stem.
 */
function drawSproutLeaf(brush: MotifBrush, [x, y]: Point, side: -1 | 1): void {
  const { width, height } = brush.box;
  const leaf = closedPath(
    [x, y],
    [
      [x + 0.18 * side * width, y - 0.16 * height],
      [x + 0.2 * side * width, y + 0.02 * height],
      [x, y + 0.06 * height],
    ],
  );
  brush.shape(leaf);
}

/**
 * Takes the point in shares of the box, unlike drawSproutLeaf, because brush.at scales it here; a
 * point that is already scaled would be scaled twice.
 */
function drawTeaLeaf(brush: MotifBrush, [x, y]: Point, side: -1 | 1): void {
  // Only the sideways offset is mirrored. From [0.5, 0.62] with side -1, the tip at(0.4, -0.26)
  // falls on shares 0.1 and 0.36.
  const at = (right: number, down: number) => brush.at(x + right * side, y + down);
  const leaf = curvePath(
    at(0, 0),
    [at(0.18, -0.22), at(0.36, -0.1), at(0.4, -0.26)],
    [at(0.34, 0.02), at(0.12, 0.06), at(0, 0)],
  );
  brush.shape(leaf);
}

/** A petal from the middle of a flower to a distance from it. */
export const petalPath = (
  centre: Point,
  { angle, length, waist, spread }: Record<'angle' | 'length' | 'waist' | 'spread', number>,
): Path2D =>
  curvePath(
    centre,
    [pointAround(centre, waist, angle - spread), pointAround(centre, length, angle)],
    [pointAround(centre, waist, angle + spread), centre],
  );

/**
 * Shares of the box, used both by the figure 桂 and by its lights, so a floret moved here moves in
 * both.
 */
export const osmanthusFlorets = [
  [0.46, 0.5],
  [0.58, 0.32],
  [0.74, 0.56],
  [0.4, 0.36],
] as const;

/** To which side it bends, then its outer edge, its tip and its inner edge from the middle. */
const lotusPetals = [
  [1, [0.3, 0.62], [0.4, 0.4], [0.2, 0.4]],
  [-1, [0.3, 0.62], [0.4, 0.4], [0.2, 0.4]],
  [1, [0.3, 0.48], [0.24, 0.25], [0.06, 0.36]],
  [-1, [0.3, 0.48], [0.24, 0.25], [0.06, 0.36]],
  [1, [0.17, 0.36], [0, 0.18], [-0.17, 0.36]],
] as const;

type Figure = (brush: MotifBrush) => void;

/**
 * The Record type demands a routine for every motif name, so a new name in the term table does not
 * compile until it is drawn here.
 */
const figures: Readonly<Record<MotifName, Figure>> = {
  芽(brush) {
    const { centreX: x } = brush;
    const { width } = brush.box;
    brush.line(curvePath([x, brush.y(0.92)], [brush.at(0.53, 0.5), brush.at(0.48, 0.2)]));
    drawSproutLeaf(brush, [x, brush.y(0.42)], -1);
    // The stem leans left near its top, ending at 0.48, so the upper leaf starts slightly left of
    // the centre to stay on it.
    drawSproutLeaf(brush, [x - 0.01 * width, brush.y(0.3)], 1);
  },

  雨(brush) {
    for (const drop of [0, 1, 2, 3, 4, 5]) {
      const x = 0.15 + 0.14 * drop;
      // Odd drops start lower, which gives two staggered rows. Drop 3 runs from (0.57, 0.28) to
      // (0.51, 0.58).
      const y = drop % 2 === 1 ? 0.28 : 0.1;
      brush.line(linePath(brush.at(x, y), brush.at(x - 0.06, y + 0.3)));
    }
    brush.line(curvePath(brush.at(0.1, 0.82), [brush.at(0.5, 0.72), brush.at(0.9, 0.82)]));
  },

  // The first corner is also where the lights put their glow for this motif, so the two must move
  // together.
  雷(brush) {
    const corners = [brush.at(0.6, 0.08), brush.at(0.42, 0.4), brush.at(0.56, 0.46)];
    brush.line(polylinePath([...corners, brush.at(0.38, 0.86)]));
  },

  燕(brush) {
    const at = (x: number, y: number) => brush.at(0.5 + x, 0.46 + y);
    // The right half runs from head to tail, then the same points return with x negated and in
    // reverse order. Change a point on both sides or the bird becomes lopsided.
    const swallow = closedPath(
      at(0, -0.26),
      [at(0.05, -0.24), at(0.055, -0.12)],
      [at(0.26, -0.14), at(0.46, 0.02)],
      [at(0.24, -0.02), at(0.06, 0.06)],
      [at(0.05, 0.24), at(0.15, 0.42)],
      [at(0.03, 0.3), at(0, 0.18)],
      [at(-0.03, 0.3), at(-0.15, 0.42)],
      [at(-0.05, 0.24), at(-0.06, 0.06)],
      [at(-0.24, -0.02), at(-0.46, 0.02)],
      [at(-0.26, -0.14), at(-0.055, -0.12)],
      [at(-0.05, -0.24), at(0, -0.26)],
    );
    brush.line(swallow);
  },

  柳(brush) {
    brush.line(curvePath(brush.at(0.12, 0.1), [brush.at(0.5, 0.02), brush.at(0.88, 0.12)]));
    for (const [x0, y0, x1, y1] of [
      [0.28, 0.07, 0.22, 0.78],
      [0.5, 0.05, 0.48, 0.92],
      [0.72, 0.08, 0.78, 0.72],
    ] as const) {
      // Half-way in height, so that height grows evenly along the curve, and a little to the
      // right, so that the strand bows.
      const bend = brush.at(x0 + 0.04, (y0 + y1) / 2);
      brush.line(curvePath(brush.at(x0, y0), [bend, brush.at(x1, y1)]));
      for (const leaf of [1, 2, 3]) {
        // Leaves sit at one, two and three quarters of the straight way from top to end, moved
        // 0.02 right towards the bowed strand. Leaf 2 of the first strand starts at x 0.28 - 0.03
        // + 0.02 = 0.27.
        const x = x0 + ((x1 - x0) * leaf) / 4 + 0.02;
        const y = y0 + ((y1 - y0) * leaf) / 4;
        brush.line(linePath(brush.at(x, y), brush.at(x + 0.05, y + 0.07)));
      }
    }
  },

  茶(brush) {
    brush.line(linePath(brush.at(0.5, 0.95), brush.at(0.5, 0.3)));
    drawTeaLeaf(brush, [0.5, 0.62], -1);
    drawTeaLeaf(brush, [0.5, 0.5], 1);
    const bud = curvePath(
      brush.at(0.5, 0.3),
      [brush.at(0.44, 0.18), brush.at(0.5, 0.06)],
      [brush.at(0.56, 0.18), brush.at(0.5, 0.3)],
    );
    brush.line(bud);
  },

  荷(brush) {
    const heart = brush.at(0.5, 0.57);
    for (const [side, ...petal] of lotusPetals) {
      // The side mirrors x about the middle: 0.3 with side -1 becomes 0.2. The last petal has x of
      // both signs, so it spans the middle by itself.
      const [outer, tip, inner] = petal.map(([x, y]) => brush.at(0.5 + side * x, y));
      brush.shape(curvePath(heart, [outer!, tip!], [inner!, heart]));
    }
    brush.line(curvePath(heart, [brush.at(0.53, 0.72), brush.at(0.5, 0.95)]));
    brush.line(curvePath(brush.at(0.14, 0.9), [brush.at(0.5, 0.84), brush.at(0.86, 0.9)]));
  },

  麦穗(brush) {
    brush.line(curvePath(brush.at(0.5, 0.95), [brush.at(0.54, 0.5), brush.at(0.5, 0.12)]));
    for (const awn of [0, 1, 2, 3, 4, 5]) {
      const y = 0.18 + 0.1 * awn;
      // Even awns point left and odd ones right. Awn 0 goes from (0.5, 0.18) to (0.37, 0.04).
      const side = awn % 2 === 1 ? 1 : -1;
      brush.line(linePath(brush.at(0.5, y), brush.at(0.5 + 0.13 * side, y - 0.14)));
    }
  },

  秧(brush) {
    for (const x of [0.26, 0.5, 0.74]) {
      // The three blades of a seedling share this foot, which stays above the upper level line at
      // 0.72.
      const foot = brush.at(x, 0.66);
      brush.line(curvePath(foot, [brush.at(x - 0.02, 0.4), brush.at(x - 0.1, 0.22)]));
      brush.line(curvePath(foot, [brush.at(x + 0.01, 0.36), brush.at(x + 0.08, 0.18)]));
      brush.line(linePath(foot, brush.at(x + 0.005, 0.3)));
    }
    brush.line(linePath(brush.at(0.08, 0.72), brush.at(0.92, 0.72)));
    brush.line(linePath(brush.at(0.2, 0.86), brush.at(0.8, 0.86)));
  },

  日(brush) {
    const centre = brush.at(0.5, 0.5);
    const { height } = brush.box;
    brush.shape(circlePath(centre, 0.2 * height));
    for (const angle of eighths) {
      // Rays begin at 0.28 of the height while the disc ends at 0.2, which leaves a gap between
      // them.
      const ray = [0.28, 0.38].map((share) => pointAround(centre, share * height, angle));
      brush.line(polylinePath(ray));
    }
  },

  虫(brush) {
    const { width, height } = brush.box;
    // ellipsePath takes full width and height, not radii, so the body reaches from 0.3 to 0.7
    // across and from 0.44 to 0.66 down.
    brush.shape(ellipsePath(brush.at(0.5, 0.55), 0.4 * width, 0.22 * height));
    for (const place of [-1, 0, 1]) {
      const x = 0.5 + 0.11 * place;
      for (const side of [1, -1])
        brush.line(
          linePath(brush.at(x, 0.55 + 0.1 * side), brush.at(x - 0.05, 0.55 + 0.28 * side)),
        );
    }
    brush.line(linePath(brush.at(0.7, 0.51), brush.at(0.82, 0.37)));
  },

  萤(brush) {
    const { lineWidth, pen } = brush;
    brush.line(curvePath(brush.at(0.08, 0.86), [brush.at(0.3, 0.8), brush.at(0.36, 0.6)]));
    pen.setLineDash([1.2 * lineWidth, 3 * lineWidth]);
    const flight = [brush.at(0.3, 0.2), brush.at(0.62, 0.7), brush.at(0.74, 0.3)];
    brush.line(curvePath(brush.at(0.2, 0.7), flight));
    // The dash pattern stays on the pen until it is changed, so without this reset the lines drawn
    // afterwards would be dashed too.
    pen.setLineDash([]);
    for (const [x, y, size] of [
      [0.74, 0.3, 1],
      [0.5, 0.18, 0.7],
      [0.86, 0.62, 0.6],
    ] as const) {
      // The halo vanishes on a brush with outlines alone, but the point of light below is still
      // drawn. The first and largest one sits where the dashed flight ends.
      brush.wash(circlePath(brush.at(x, y), 6 * lineWidth * size));
      brush.lightPoint(brush.at(x, y), 1.5 * lineWidth * size);
    }
  },

  桐叶(brush) {
    const size = 0.34 * brush.box.height;
    // Offsets from the leaf's middle, in units of its size. They do not go through brush.at,
    // because brush.turned has already moved the origin there.
    const at = (x: number, y: number): Point => [x * size, y * size];
    brush.turned(brush.at(0.5, 0.46), -0.35, () => {
      const leaf = curvePath(
        at(0, 0.9),
        [at(-0.9, 0.7), at(-1.1, -0.1), at(-0.7, -0.4)],
        [at(-0.5, -0.2), at(-0.35, -0.5)],
        [at(-0.3, -0.9), at(0.3, -0.9), at(0.35, -0.5)],
        [at(0.5, -0.2), at(0.7, -0.4)],
        [at(1.1, -0.1), at(0.9, 0.7), at(0, 0.9)],
      );
      brush.shape(leaf);
      brush.line(linePath(at(0, 1.25), at(0, -0.55)));
      brush.line(polylinePath([at(-0.62, -0.22), at(0, 0.5), at(0.62, -0.22)]));
    });
  },

  稻(brush) {
    const { width, height } = brush.box;
    const stalk = curvePath(
      brush.at(0.36, 0.96),
      [brush.at(0.4, 0.3), brush.at(0.6, 0.14)],
      [brush.at(0.78, 0.06), brush.at(0.8, 0.34)],
    );
    brush.line(stalk);
    for (const grain of [0, 1, 2, 3, 4]) {
      const along = grain / 4;
      // The squared term makes the row droop faster towards its end: grain 0 lies at (0.6, 0.23),
      // grain 2 at (0.72, 0.32) and grain 4 at (0.84, 0.51), while the tilt goes from -0.4 through
      // 0 to 0.4 radians.
      const place = brush.at(0.6 + 0.24 * along, 0.23 + 0.02 * grain + 0.2 * along * along);
      brush.turned(place, 0.8 * along - 0.4, () =>
        brush.line(ellipsePath([0, 0], 0.056 * width, 0.09 * height)),
      );
    }
    brush.line(curvePath(brush.at(0.38, 0.7), [brush.at(0.2, 0.54), brush.at(0.16, 0.36)]));
  },

  露(brush) {
    const { width, height } = brush.box;
    brush.line(curvePath(brush.at(0.42, 0.95), [brush.at(0.44, 0.5), brush.at(0.72, 0.26)]));
    brush.line(curvePath(brush.at(0.46, 0.95), [brush.at(0.4, 0.6), brush.at(0.2, 0.44)]));
    brush.line(curvePath(brush.at(0.5, 0.95), [brush.at(0.56, 0.72), brush.at(0.74, 0.66)]));
    const top = brush.at(0.74, 0.26);
    const drop = curvePath(
      top,
      [brush.at(0.8, 0.36), brush.at(0.74, 0.4)],
      [brush.at(0.68, 0.36), top],
    );
    brush.shape(drop);
    const [x, y] = brush.at(0.74, 0.36);
    // Slightly up and to the left of the drop's middle, as a highlight.
    brush.lightPoint([x - 0.012 * width, y - 0.01 * height], 0.9 * brush.lineWidth);
  },

  // Each leaf's ellipse is centred half its length from the turning point, so its near end touches
  // the twig and the leaf turns about that end.
  桂(brush) {
    const { width, height } = brush.box;
    brush.line(curvePath(brush.at(0.12, 0.88), [brush.at(0.45, 0.62), brush.at(0.86, 0.2)]));
    for (const [x, y, angle] of [
      [0.3, 0.74, -2.3],
      [0.62, 0.48, 0.25],
    ] as const)
      brush.turned(brush.at(x, y), angle, () =>
        brush.line(ellipsePath([0.1 * width, 0], 0.2 * width, 0.08 * height)),
      );
    for (const [x, y] of osmanthusFlorets)
      for (const angle of quarters) {
        // The distance is a share of the width on both axes, so the four dots form a true square
        // about the floret.
        const petal = pointAround(brush.at(x, y), 0.035 * width, angle);
        brush.lightPoint(petal, 1.1 * brush.lineWidth);
      }
  },

  菊(brush) {
    const centre = brush.at(0.5, 0.46);
    const length = 0.3 * brush.box.height;
    for (const angle of eighths)
      brush.line(petalPath(centre, { angle, length, waist: 0.55 * length, spread: 18 }));
    // One disc is washed instead of the single petals, so overlapping petals do not build up a
    // darker wash.
    brush.wash(circlePath(centre, 0.6 * length));
    brush.lightPoint(centre, 1.6 * brush.lineWidth);
    const [x, y] = centre;
    // Starts at the tip of the petal that points straight down, angle 180, so the stem meets the
    // flower without crossing it.
    const stem = curvePath(
      [x, y + length],
      [[brush.x(0.52), y + 1.4 * length], brush.at(0.48, 0.96)],
    );
    brush.line(stem);
  },

  霜(brush) {
    const leaf = curvePath(
      brush.at(0.18, 0.7),
      [brush.at(0.4, 0.1), brush.at(0.84, 0.25)],
      [brush.at(0.6, 0.8), brush.at(0.18, 0.7)],
    );
    brush.shape(leaf);
    brush.line(curvePath(brush.at(0.22, 0.66), [brush.at(0.5, 0.45), brush.at(0.8, 0.28)]));
    for (const tick of [0, 1, 2, 3, 4, 5]) {
      const along = 0.15 + 0.14 * tick;
      // The ticks follow the straight line between the leaf's two ends, (0.18, 0.7) and (0.84,
      // 0.25); a share of 0 or 1 would hit the ends themselves.
      const x = 0.18 + 0.66 * along;
      const y = 0.7 - 0.45 * along;
      brush.line(linePath(brush.at(x, y - 0.02), brush.at(x + 0.02, y - 0.08)));
    }
  },

  冰纹(brush) {
    brush.line(linePath(brush.at(0.08, 0.55), brush.at(0.92, 0.55)));
    for (const [x, side] of [
      [0.28, -1],
      [0.5, 1],
      [0.7, -1],
    ] as const) {
      const crack = [
        [0, 0],
        [0.05, 0.16],
        [0.02, 0.3],
        [0.08, 0.42],
      ] as const;
      // Side 1 sends a crack up and -1 sends it down, since y grows downwards. The middle one ends
      // at (0.58, 0.13).
      brush.line(polylinePath(crack.map(([right, up]) => brush.at(x + right, 0.55 - up * side))));
    }
  },

  雪(brush) {
    const centre = brush.at(0.5, 0.5);
    const radius = 0.32 * brush.box.height;
    for (const angle of [0, 60, 120, 180, 240, 300]) {
      // A line through the centre makes two arms, so three angles are enough. Without this test
      // each line would be drawn twice, which shows in a translucent paint.
      if (angle < 180)
        brush.line(
          linePath(pointAround(centre, radius, angle), pointAround(centre, radius, angle + 180)),
        );
      const fork = pointAround(centre, 0.68 * radius, angle);
      for (const side of [-30, 30])
        brush.line(linePath(fork, pointAround(fork, 0.28 * radius, angle + side)));
    }
  },

  雪松(brush) {
    brush.line(linePath(brush.at(0.5, 0.06), brush.at(0.5, 0.94)));
    for (const [y, reach] of [
      [0.2, 0.13],
      [0.42, 0.22],
      [0.66, 0.32],
    ] as const) {
      // Only the sideways reach is scaled, so the tiers widen downwards but keep the same drop of
      // 0.18.
      const at = (x: number, down: number) => brush.at(0.5 + x * reach, y + down);
      brush.line(polylinePath([at(-1, 0.18), at(0, 0), at(1, 0.18)]));
      const snow = curvePath(
        at(-0.8, 0.13),
        [at(-0.4, 0.06), at(0, 0.02)],
        [at(0.4, 0.06), at(0.8, 0.13)],
      );
      brush.line(snow);
    }
  },

  冬日(brush) {
    const centre = brush.at(0.5, 0.7);
    const radius = 0.22 * brush.box.height;
    brush.line(linePath(brush.at(0.06, 0.7), brush.at(0.94, 0.7)));
    // The pair is a start and a sweep, not an end: from the left, half a turn clockwise over the
    // top. The wash fills this upper half down to the horizon.
    brush.shape(arcPath(centre, radius, [Math.PI, Math.PI]));
    const ray = [1.4, 2.1].map((share) => pointAround(centre, share * radius, 0));
    brush.line(polylinePath(ray));
    brush.line(linePath(brush.at(0.32, 0.8), brush.at(0.4, 0.8)));
    brush.line(linePath(brush.at(0.68, 0.8), brush.at(0.6, 0.8)));
  },

  雁(brush) {
    const { width, height } = brush.box;
    for (const [left, top, size] of [
      [0.5, 0.2, 1],
      [0.32, 0.42, 0.8],
      [0.68, 0.42, 0.8],
      [0.18, 0.66, 0.65],
      [0.82, 0.66, 0.65],
    ] as const) {
      const [x, y] = brush.at(left, top);
      // Sideways shares count in wing lengths of 0.09 of the width, downward ones in box heights;
      // both shrink with the bird's size.
      const at = (share: number, down: number): Point => [
        x + share * 0.09 * width * size,
        y + down * height * size,
      ];
      const wings = curvePath(
        at(-1, 0.05),
        [at(-0.4, -0.04), at(0, 0)],
        [at(0.4, -0.04), at(1, 0.05)],
      );
      brush.line(wings);
    }
  },

  冰凌(brush) {
    brush.line(linePath(brush.at(0.06, 0.16), brush.at(0.94, 0.16)));
    for (const [x, length] of [
      [0.2, 0.5],
      [0.34, 0.8],
      [0.5, 0.6],
      [0.66, 0.9],
      [0.8, 0.46],
    ] as const) {
      const icicle = [
        brush.at(x - 0.045, 0.16),
        brush.at(x, 0.16 + 0.84 * length),
        brush.at(x + 0.045, 0.16),
      ];
      brush.line(polylinePath(icicle));
    }
  },
};

export function drawMotifFigure(brush: MotifBrush, name: MotifName): void {
  figures[name](brush);
}
