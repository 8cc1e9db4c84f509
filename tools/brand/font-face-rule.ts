import { rangesOf } from '../../src/ui/text/unicode-ranges.ts';

/** As the formatter would set it. */
const longestRanges = 82;

/** Says in a style sheet of `src/ui/text` which letters a font in `assets/fonts` has. */
export function fontFaceRule(family: string, file: string, letters: Iterable<string>): string {
  const ranges = rangesOf(Array.from(letters, (letter) => letter.codePointAt(0)!));
  return `@font-face {
  font-family: "${family}";
  font-weight: 400;
  font-display: swap;
  src: url("../../../assets/fonts/${file}.woff2") format("woff2");
  unicode-range:${ranges.length > longestRanges ? '\n    ' : ' '}${ranges};
}
`;
}
