/** Made when first asked for: it takes a while, and would hold up every start. */
let segmenter: Intl.Segmenter | undefined;

/** Latin and Chinese letters and their marks, of which none ever joins the one before it. */
const isPlain = /^[ -~\u00a0-\u00ac\u00ae-\u024f\u2010-\u2027\u3001-\u3029\u3400-\u9fff]*$/;

/** The characters as a reader counts them: an emoji with all its parts is one. */
export function graphemes(text: string): string[] {
  if (isPlain.test(text)) return [...text];
  segmenter ??= new Intl.Segmenter(undefined, { granularity: 'grapheme' });
  return Array.from(segmenter.segment(text), (part) => part.segment);
}
