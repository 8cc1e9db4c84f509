/*
 * Draws one layer of the picture for a hexagram, built from an upper and a lower trigram. The
 * hexagram number is turned into two trigrams with their boxes and options, and both pairs go to
 * the chosen entry of a layer table. Since a call paints a single layer, a full picture needs a
 * call for each name in order, so that far scenery of both halves lies under the relation marks,
 * and lights lie on top.
 */
import { hexagramByNumber } from '#signs/tables/hexagrams.ts';
import { type Trigram, trigramOf } from '#signs/tables/trigrams.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import type { Pen } from '#ui/text/text-layout.ts';
import type { FigureStyle } from '../figure-style.ts';
import { drawFarScene } from './far-scene.ts';
import { drawLightScene } from './light-scene.ts';
import { drawMainScene } from './main-scene.ts';
import { marksAboveLower, marksBelowUpper } from './relation-marks.ts';
import {
  type FigureDetail,
  SceneBrush,
  type SceneOptions,
  type ScenePlacement,
} from './scene-brush.ts';

/** The two landscapes of a hexagram are laid out in a picture of this size. */
export const compositeSize: Size = { width: 362, height: 300 };

type TrigramScene = readonly [trigram: Trigram, options: SceneOptions];

/** In the order in which they are drawn. */
const layers = {
  upperFar: (pen: Pen, upper: TrigramScene) => drawFarScene(pen, ...upper),
  lowerFar: (pen: Pen, _: TrigramScene, lower: TrigramScene) => drawFarScene(pen, ...lower),
  // The marks stand at fixed places of the whole picture, so the brushes lend style and detail but
  // not the position of their boxes.
  relation(pen: Pen, upper: TrigramScene, lower: TrigramScene) {
    marksAboveLower[lower[0]](new SceneBrush(pen, lower[1]));
    marksBelowUpper[upper[0]](new SceneBrush(pen, upper[1]));
  },
  upperMain: (pen: Pen, upper: TrigramScene) => drawMainScene(pen, ...upper),
  lowerMain: (pen: Pen, _: TrigramScene, lower: TrigramScene) => drawMainScene(pen, ...lower),
  upperLight: (pen: Pen, upper: TrigramScene) => drawLightScene(pen, ...upper),
  lowerLight: (pen: Pen, _: TrigramScene, lower: TrigramScene) => drawLightScene(pen, ...lower),
};

export type CompositeLayer = keyof typeof layers;
/**
 * Object.keys keeps the order of insertion for names like these, so moving an entry above changes
 * what covers what.
 */
export const compositeLayers = Object.keys(layers) as readonly CompositeLayer[];

interface LayerOptions {
  readonly style: FigureStyle;
  readonly detail: FigureDetail;
}

export function drawCompositeLayer(
  pen: Pen,
  number: number,
  layer: CompositeLayer,
  { style, detail }: LayerOptions,
): void {
  const { upperTrigram, lowerTrigram } = hexagramByNumber(number);
  // With equal trigrams both halves become 'double', and then neither isUpper nor isLower holds
  // for their brushes.
  const isDouble = upperTrigram === lowerTrigram;
  // The halves stand a little aside of each other, in three ways, so that a list isn't too even.
  const shift = (((7 * number) % 3) - 1) * 9;
  // Number 2 gives a shift of 9: the upper box starts at 17 and the lower at 35, which ends at
  // 345, inside the width of 362.
  const scene = (left: number, top: number, placement: ScenePlacement): SceneOptions => ({
    box: { left, top, width: 310, height: 124 },
    style,
    placement: isDouble ? 'double' : placement,
    detail,
  });
  layers[layer](
    pen,
    [trigramOf(upperTrigram), scene(26 - shift, 10, 'upper')],
    [trigramOf(lowerTrigram), scene(26 + shift, 166, 'lower')],
  );
}
