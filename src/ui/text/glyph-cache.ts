import { ValueNotifier } from '#base/notifier.ts';
import type { Color } from '../color/color.ts';
import { fontsArrived } from './app-fonts.ts';
import { applyTextStyle, serifTextStyle } from './styles.ts';

/** A short label, measured once, that painters draw centred on a point or from its corner. */
export interface GlyphLayout {
  readonly width: number;
  readonly height: number;
  /** Draws the label with its upper left corner at the point. */
  paint(
    context: CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D,
    x: number,
    y: number,
  ): void;
}

const most = 1024;
const layouts = new Map<string, GlyphLayout>();
const measuring = () => new OffscreenCanvas(1, 1).getContext('2d')!;
let pen: OffscreenCanvasRenderingContext2D | undefined;

/** Goes up when the labels kept were dropped; owners of painters draw again. */
export const glyphCacheGeneration = new ValueNotifier(0);

function dropLayouts(): void {
  layouts.clear();
  glyphCacheGeneration.value += 1;
}

fontsArrived.listen(dropLayouts);

let pageLanguage: string | undefined;

/** Painters call this first: Chinese and Japanese pages write the same character differently. */
export function checkGlyphCacheLocale(): void {
  const language = document.documentElement.lang;
  if (language === pageLanguage) return;
  const first = pageLanguage === undefined;
  pageLanguage = language;
  if (first) return;
  layouts.clear();
  queueMicrotask(() => {
    glyphCacheGeneration.value += 1;
  });
}

/** Latin letters and digits take the Latin serif, everything else the Chinese face. */
const looksLatin = (text: string): boolean =>
  text.charCodeAt(0) < 0x2e80 && /[A-Za-z0-9]/.test(text);

export function sharedGlyphLayout(
  text: string,
  color: Color,
  size: number,
  { latin = looksLatin(text), weight = 400 }: { latin?: boolean; weight?: number } = {},
): GlyphLayout {
  const key = `${size}|${weight}|${color}|${latin}|${text}`;
  const known = layouts.get(key);
  if (known) {
    layouts.delete(key);
    layouts.set(key, known);
    return known;
  }
  const layout = layOut(text, color, size, latin, weight);
  layouts.set(key, layout);
  if (layouts.size > most) layouts.delete(layouts.keys().next().value!);
  return layout;
}

function layOut(
  text: string,
  color: Color,
  size: number,
  latin: boolean,
  weight: number,
): GlyphLayout {
  const style = serifTextStyle(color, { size, latin, weight, letterSpacing: 0, height: 1 });
  pen ??= measuring();
  applyTextStyle(pen, style);
  const {
    width,
    fontBoundingBoxAscent: ascent,
    fontBoundingBoxDescent: descent,
  } = pen.measureText(text);
  // A line one size high, the letters in its middle as a text box would set them.
  const baseline = (size + ascent - descent) / 2;
  return {
    width,
    height: size,
    paint(context, x, y) {
      applyTextStyle(context, style);
      context.textAlign = 'left';
      context.textBaseline = 'alphabetic';
      context.fillText(text, x, y + baseline);
    },
  };
}
