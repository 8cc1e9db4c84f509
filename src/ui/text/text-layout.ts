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

/**
 * All lines are set in this size, and scaled: to a browser each size is another font, which takes
 * long to open. In a small one it would round the height of letters to whole pixels.
 */
const setSize = 256;

const scaleOf = ({ size = 14 }: TextStyle): number => size / setSize;

function setStyler(style: TextStyle): (context: Pen) => void {
  const { letterSpacing = 0, wordSpacing = 0 } = style;
  const scale = scaleOf(style);
  return penStyler({
    ...style,
    size: setSize,
    letterSpacing: letterSpacing / scale,
    wordSpacing: wordSpacing / scale,
  });
}

let measuring: OffscreenCanvasRenderingContext2D | undefined;

/** What a line needs, whatever its colour. */
export function measureLine(text: string, style: TextStyle): LineMeasure {
  measuring ??= new OffscreenCanvas(1, 1).getContext('2d')!;
  setStyler(style)(measuring);
  const { width, fontBoundingBoxAscent, fontBoundingBoxDescent } = measuring.measureText(text);
  const scale = scaleOf(style);
  const height = setSize * scale * (style.height ?? 1);
  // The letters stand in the middle of the line, as in a text box.
  const drop = ((fontBoundingBoxAscent - fontBoundingBoxDescent) / 2) * scale;
  return { width: width * scale, height, baseline: height / 2 + drop };
}

export function layOutText(
  text: string,
  style: TextStyle,
  measure = measureLine(text, style),
): TextLayout {
  const applyStyle = setStyler(style);
  const scale = scaleOf(style);
  const direction = textDirectionOf(text);
  return {
    ...measure,
    paint(context, x, y) {
      // No pen comes back from that.
      if (scale === 0) return;
      applyStyle(context);
      context.direction = direction;
      context.textAlign = 'left';
      context.textBaseline = 'alphabetic';
      // To save the pen and restore it would cost more: it forgets the font.
      context.scale(scale, scale);
      context.fillText(text, x / scale, (y + measure.baseline) / scale);
      context.scale(1 / scale, 1 / scale);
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
