import { RecentMap } from '#base/recent-map.ts';
import { arabicStyleForDirection } from './styles.ts';
import { textDirectionOf } from './text-direction.ts';
import { canvasFontOf, penStyler, type TextStyle } from './text-style.ts';

export type Pen = CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D;

export interface LineMeasure {
  readonly width: number;
  readonly height: number;
  /** From the top of the line to the foot of its letters. */
  readonly baseline: number;
}

/** One line of text, measured once, for painters that draw it on every frame. */
export interface TextLayout extends LineMeasure {
  /** Draws the line with its upper left corner at the point. */
  paint(context: Pen, x: number, y: number): void;
}

let measuring: OffscreenCanvasRenderingContext2D | undefined;

/** What a line needs, whatever its colour. */
export function measureLine(text: string, style: TextStyle): LineMeasure {
  measuring ??= new OffscreenCanvas(1, 1).getContext('2d')!;
  penStyler(style)(measuring);
  const { width, fontBoundingBoxAscent, fontBoundingBoxDescent } = measuring.measureText(text);
  const height = (style.size ?? 14) * (style.height ?? 1);
  // The letters stand in the middle of the line, as in a text box.
  return { width, height, baseline: (height + fontBoundingBoxAscent - fontBoundingBoxDescent) / 2 };
}

export function layOutText(
  text: string,
  style: TextStyle,
  measure = measureLine(text, style),
): TextLayout {
  const applyStyle = penStyler(style);
  const direction = textDirectionOf(text);
  return {
    ...measure,
    paint(context, x, y) {
      applyStyle(context);
      context.direction = direction;
      context.textAlign = 'left';
      context.textBaseline = 'alphabetic';
      context.fillText(text, x, y + measure.baseline);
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
