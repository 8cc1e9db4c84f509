/*
 * Paints the small lights that lie over a finished motif, by motif name. The places repeat those
 * of the figures, so a figure that moves needs its lights moved too. Dot radii and line widths are
 * mostly plain canvas units and do not grow with the box. A motif without an entry gets a default
 * dot from the caller, so leaving one out differs from giving an empty one.
 */
import { Mulberry32Random } from '#base/mulberry32-random.ts';
import { atOpacity, cssColor } from '#ui/color/color.ts';
import type { FigureBrush } from '../figure-brush.ts';
import { arcPath, circlePath, ellipsePath, pointAround } from '../paths.ts';
import { osmanthusFlorets, petalPath } from './motif-figures.ts';
import type { MotifName } from './term-motifs.ts';

type Lights = (brush: FigureBrush) => void;

/**
 * Only the first character counts, so 冰凌 and 冰纹 get the same row of numbers.
 */
const randomFor = (name: string) => new Mulberry32Random(name.charCodeAt(0));

const sparkles =
  (name: string): Lights =>
  (brush) => {
    // Made anew at each painting, so a repaint puts the sparkles in the same places. The order of
    // the draws matters too: x, y, opacity, radius.
    const random = randomFor(name);
    for (let sparkle = 0; sparkle < 6; sparkle++) {
      const centre = brush.at(0.2 + 0.6 * random.next(), 0.25 + 0.5 * random.next());
      const paint = brush.light(0.55 + 0.4 * random.next());
      brush.dot(centre, 0.8 + 0.6 * random.next(), paint);
    }
  };

const specksOfSky =
  (name: string): Lights =>
  (brush) => {
    const random = randomFor(name);
    for (let speck = 0; speck < 5; speck++) {
      const centre = brush.at(0.1 + 0.8 * random.next(), 0.05 + 0.3 * random.next());
      const paint = brush.light(0.25 + 0.3 * random.next());
      brush.dot(centre, 0.7 + 0.5 * random.next(), paint);
    }
  };

/** What shines on a motif besides the light that it stands in; most have a single dot. */
export const motifLights: Readonly<Partial<Record<MotifName, Lights>>> = {
  桂(brush) {
    const { width, height } = brush.box;
    for (const [x, y] of osmanthusFlorets)
      brush.lightDot(brush.at(x, y), (0.09 * width) / height, 1.2);
  },

  菊(brush) {
    const centre = brush.at(0.5, 0.46);
    const size = 0.3 * brush.box.height;
    for (let petal = 0; petal < 8; petal++) {
      const shape = { length: 0.62 * size, waist: 0.32 * size, spread: 20 };
      // Turned by half a step, so these shorter petals fall between those of the figure, which
      // stand at multiples of 45 degrees.
      const outline = petalPath(centre, { angle: 45 * petal + 22.5, ...shape });
      brush.stroke(outline, 0.84, brush.light(0.7));
    }
    brush.dot(centre, 2.52, brush.light(0.95));
  },

  日(brush) {
    const centre = brush.at(0.5, 0.5);
    brush.lightDot(centre, 0.6, 1.1);
    brush.stroke(circlePath(centre, 0.12 * brush.box.height), 0.98, brush.light(0.8));
  },

  冬日(brush) {
    const [x, y] = brush.at(0.5, 0.7);
    const radius = 0.22 * brush.box.height;
    // The fade begins above the filled half-disc, at 2.4 against 2.2 radii, so a faint edge of a
    // tenth of lightOpacity remains at its top.
    const dawn = brush.pen.createLinearGradient(x, y - 2.4 * radius, x, y);
    const { lightColor, lightOpacity } = brush.style;
    dawn.addColorStop(0, cssColor(atOpacity(lightColor, 0)));
    dawn.addColorStop(1, cssColor(atOpacity(lightColor, 1.2 * lightOpacity)));
    brush.fill(arcPath([x, y], 2.2 * radius, [Math.PI, Math.PI]), dawn);
    brush.dot(pointAround([x, y], 0.55 * radius, 0), 1.96, brush.light(0.9));
  },

  雪(brush) {
    const centre = brush.at(0.5, 0.5);
    brush.stroke(circlePath(centre, 0.1088 * brush.box.height), 0.84, brush.light(0.8));
    brush.dot(centre, 1.82, brush.light(0.95));
  },

  露(brush) {
    const { width, height } = brush.box;
    brush.lightDot(brush.at(0.74, 0.36), (0.1 * width) / height, 1.4);
  },

  // Empty on purpose: the figure draws its own points, and without this entry the default dot
  // would appear.
  萤() {},

  雷(brush) {
    brush.lightDot(brush.at(0.6, 0.08), 0.3, 0.9);
  },

  雨(brush) {
    const { width, height } = brush.box;
    [0.3, 0.55, 0.78].forEach((x, place) => {
      const [, y] = brush.at(x, 0.78);
      const centre = [brush.x(x), place === 1 ? y + 3 : y] as const;
      brush.stroke(ellipsePath(centre, 0.1 * width, 0.03 * height), 0.7, brush.light(0.6));
    });
  },

  冰凌: sparkles('冰凌'),
  冰纹: sparkles('冰纹'),
  霜: sparkles('霜'),
  燕: specksOfSky('燕'),
  雁: specksOfSky('雁'),
};
