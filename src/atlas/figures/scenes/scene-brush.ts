import type { Pen } from '#ui/text/text-layout.ts';
import { type Box, FigureBrush } from '../figure-brush.ts';
import type { FigureStyle } from '../figure-style.ts';

/** Where a trigram stands in its hexagram; one that stands in both places is drawn more densely. */
export type ScenePlacement = 'upper' | 'lower' | 'double';

/** Small pictures leave out textures and have heavier lines. */
export type FigureDetail = 'full' | 'thumb';

export interface SceneOptions {
  readonly box: Box;
  readonly style: FigureStyle;
  readonly placement: ScenePlacement;
  readonly detail: FigureDetail;
}

export class SceneBrush extends FigureBrush {
  readonly placement: ScenePlacement;
  readonly isFull: boolean;
  /** What the widths of lines are counted in. */
  readonly unit: number;
  readonly #options: SceneOptions;

  constructor(pen: Pen, options: SceneOptions) {
    const { box, style, placement, detail } = options;
    super(pen, box, style);
    this.#options = options;
    this.placement = placement;
    this.isFull = detail === 'full';
    this.unit = this.isFull ? 1.4 : 2;
  }

  /** The same brush on another sheet. */
  with(pen: Pen): SceneBrush {
    return new SceneBrush(pen, this.#options);
  }

  get isUpper(): boolean {
    return this.placement === 'upper';
  }

  get isLower(): boolean {
    return this.placement === 'lower';
  }

  get isDouble(): boolean {
    return this.placement === 'double';
  }

  /** Where the surface of a lake is; in a double one all reeds must find room above it. */
  get waterLine(): number {
    return { upper: 0.82, lower: 0.16, double: 0.46 }[this.placement];
  }
}
