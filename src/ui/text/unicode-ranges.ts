const namedRange = /U\+([\dA-F]+)(?:-([\dA-F]+))?/gi;

/** Finds the letters of ranges as fonts name them: "U+4E00-4E0B, U+4E0D". */
export function lettersIn(ranges: readonly string[]): RegExp {
  const letter = (code: string) => `\\u{${code}}`;
  const spans = Array.from(
    ranges.join().matchAll(namedRange),
    ([, first = '', last = first]) => `${letter(first)}-${letter(last)}`,
  );
  return new RegExp(`[${spans.join('')}]`, 'u');
}

/** The codes of all letters in such ranges. */
export function codesIn(ranges: string): readonly number[] {
  return Array.from(ranges.matchAll(namedRange), ([, first = '', last = first]) => {
    const start = Number.parseInt(first, 16);
    return Array.from(
      { length: Number.parseInt(last, 16) - start + 1 },
      (_, place) => start + place,
    );
  }).flat();
}

/** The ranges that name these letters. */
export function rangesOf(codes: readonly number[]): string {
  const name = (code: number) => code.toString(16).toUpperCase();
  const spans: [first: number, last: number][] = [];
  for (const code of codes.toSorted((one, other) => one - other)) {
    const span = spans.at(-1);
    if (span && code <= span[1] + 1) span[1] = code;
    else spans.push([code, code]);
  }
  return spans
    .map(([first, last]) => `U+${name(first)}${last > first ? `-${name(last)}` : ''}`)
    .join(', ');
}
