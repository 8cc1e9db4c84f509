import { rangesOf } from '../../src/ui/text/unicode-ranges.ts';

/** Says in a style sheet of `src/ui/text` which letters a font in `assets/fonts` has. */
export const fontFaceRule = (
  family: string,
  file: string,
  letters: Iterable<string>,
): string => `@font-face {
  font-family: "${family}";
  font-weight: 400;
  font-display: swap;
  src: url("../../../assets/fonts/${file}.woff2") format("woff2");
  unicode-range: ${rangesOf(Array.from(letters, (letter) => letter.codePointAt(0)!))};
}
`;
