import { layOutText, type Pen, type TextLayoutCache } from '../text/text-layout.ts';
import type { TextStyle } from '../text/text-style.ts';

interface TextAnchor {
  readonly x: number;
  /** The middle of the letters as the eye sees it. */
  readonly y: number;
  /** The point of the line that stands at x: 0 for its left end, 1 for its right one. */
  readonly anchor: number;
}

export function paintAnchoredText(
  pen: Pen,
  text: string,
  style: TextStyle,
  { x, y, anchor }: TextAnchor,
  cache?: TextLayoutCache,
): void {
  const layout = cache?.layout(text, style) ?? layOutText(text, style);
  const middle = layout.baseline - 0.3 * (style.size ?? 14);
  layout.paint(pen, x - anchor * layout.width, y - middle);
}
