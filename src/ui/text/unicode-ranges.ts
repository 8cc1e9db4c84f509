/** Finds the letters of ranges as fonts name them: "U+4E00-4E0B, U+4E0D". */
export function lettersIn(ranges: readonly string[]): RegExp {
  const letter = (code: string) => `\\u{${code}}`;
  const spans = Array.from(
    ranges.join().matchAll(/U\+([\dA-F]+)(?:-([\dA-F]+))?/gi),
    ([, first = '', last = first]) => `${letter(first)}-${letter(last)}`,
  );
  return new RegExp(`[${spans.join('')}]`, 'u');
}
