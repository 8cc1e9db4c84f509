/*
 * Paints the motif of a solar term in three layers on one pen: glow, echo and speckles first, then
 * the figure with a thin gleam, then the lights. The layers share the same inset box and look up
 * the term themselves, so they depend on one another only through the order of painting.
 */
import type { Size } from '#ui/layout/device-layout.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import { type Box, FigureBrush } from '../figure-brush.ts';
import type { FigureStyle } from '../figure-style.ts';
import { MotifBrush } from './motif-brush.ts';
import { drawMotifFigure } from './motif-figures.ts';
import { motifLights } from './motif-lights.ts';
import { motifOfTerm } from './term-motifs.ts';

const unit = 1.4;

type Layer = (pen: Pen, box: Box, style: FigureStyle, termIndex: number) => void;

const drawFarLayer: Layer = (pen, box, style, termIndex) => {
  const { name, light, echo } = motifOfTerm(termIndex);
  const brush = new FigureBrush(pen, box, style);
  brush.inkGlow(brush.at(...light), [0.55, 0.5], 1.2);
  if (echo) {
    const [x, y, size] = echo;
    const half = size / 2;
    // The echo's x and y move its centre from the middle of the box. For [0.34, 0.1, 0.6] the part
    // starts at 0.54 and 0.3 and runs past the right edge to 1.14.
    const further = new MotifBrush(pen, {
      box: brush.part(0.5 + x - half, 0.5 + y - half, size, size),
      style,
      lineWidth: 0.7 * unit,
      paint: brush.ink(0.32),
      outlinesOnly: true,
    });
    drawMotifFigure(further, name);
  }
  brush.speckles(brush.part(0.2, 0.2, 0.6, 0.6), 40, 5, 0.16);
};

const drawMainLayer: Layer = (pen, box, style, termIndex) => {
  const { name } = motifOfTerm(termIndex);
  const brush = new FigureBrush(pen, box, style);
  const lines = { lineWidth: 1.15 * unit, paint: brush.gradient(1) };
  drawMotifFigure(new MotifBrush(pen, { box, style, ...lines }), name);
  pen.save();
  // Shifts the thin second drawing half a unit up and left, so it lights one edge of the lines.
  // The restore keeps the light layer from shifting as well.
  pen.translate(-0.5, -0.5);
  const gleam = { lineWidth: 0.45 * unit, paint: brush.light(0.55), outlinesOnly: true };
  drawMotifFigure(new MotifBrush(pen, { box, style, ...gleam }), name);
  pen.restore();
};

const drawLightLayer: Layer = (pen, box, style, termIndex) => {
  const { name, light } = motifOfTerm(termIndex);
  const brush = new FigureBrush(pen, box, style);
  const source = brush.at(...light);
  // Fireflies bring their own light.
  if (name !== '萤') brush.lightDot(source, 0.32, 0.9);
  const lights = motifLights[name];
  if (lights) lights(brush);
  else {
    const { width, height } = box;
    const dot = [source[0] + 0.02 * width, source[1] - 0.02 * height] as const;
    brush.dot(dot, 0.9 * unit, brush.light(0.9));
  }
};

interface TermMotifOptions {
  /** Counts round the year from 立春. */
  readonly termIndex: number;
  readonly style: FigureStyle;
  /** What stays free on every side, as a share of the size. */
  readonly inset?: number;
}

/** The drawing that stands for a solar term. */
export function paintTermMotif(
  pen: Pen,
  { width, height }: Size,
  { termIndex, style, inset = 0.14 }: TermMotifOptions,
): void {
  // An inset of 0.14 leaves 0.72: a width of 200 gives a box from 28 to 172. At 0.5 nothing is
  // left.
  const share = 1 - 2 * inset;
  const box = {
    left: inset * width,
    top: inset * height,
    width: share * width,
    height: share * height,
  };
  for (const draw of [drawFarLayer, drawMainLayer, drawLightLayer])
    draw(pen, box, style, termIndex);
}
