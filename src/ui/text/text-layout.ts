import { RecentMap } from '#base/recent-map.ts';
import { arabicStyleForDirection } from './styles.ts';
import { canvasFontOf, penStyler, type TextStyle } from './text-style.ts';

export type Pen = CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D;

/** One line of text, measured once, for painters that draw it on every frame. */
export interface TextLayout {
  readonly width: number;
  readonly height: number;
  /** From the top of the line to the foot of its letters. */
  readonly baseline: number;
  /** Draws the line with its upper left corner at the point. */
  paint(context: Pen, x: number, y: number): void;
}

let measuring: OffscreenCanvasRenderingContext2D | undefined;

export function layOutText(text: string, style: TextStyle): TextLayout {
  measuring ??= new OffscreenCanvas(1, 1).getContext('2d')!;
  const applyStyle = penStyler(style);
  applyStyle(measuring);
  const metrics = measuring.measureText(text);
  const height = (style.size ?? 14) * (style.height ?? 1);
  // The letters stand in the middle of the line, as in a text box.
  const baseline = (height + metrics.fontBoundingBoxAscent - metrics.fontBoundingBoxDescent) / 2;
  return {
    width: metrics.width,
    height,
    baseline,
    paint(context, x, y) {
      applyStyle(context);
      context.textAlign = 'left';
      context.textBaseline = 'alphabetic';
      context.fillText(text, x, y + baseline);
    },
  };
}

/** Lines that one owner draws again and again; it clears them when fonts arrive. */
export class TextLayoutCache {
  readonly #layouts: RecentMap<string, TextLayout>;

  constructor(capacity = 1600) {
    this.#layouts = new RecentMap(capacity);
  }

  layout(text: string, style: TextStyle): TextLayout {
    const { color, letterSpacing, height } = style;
    const key = [canvasFontOf(style), color, letterSpacing, height, text].join('|');
    return this.#layouts.get(key, () => layOutText(text, arabicStyleForDirection(style, text)));
  }

  clear(): void {
    this.#layouts.clear();
  }
}
