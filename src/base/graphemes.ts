/** Made when first asked for: it takes a while, and would hold up every start. */
let segmenter: Intl.Segmenter | undefined;

/** The characters as a reader counts them: an emoji with all its parts is one. */
export function graphemes(text: string): string[] {
  segmenter ??= new Intl.Segmenter(undefined, { granularity: 'grapheme' });
  return Array.from(segmenter.segment(text), (part) => part.segment);
}
