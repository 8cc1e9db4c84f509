/** One text a row, all in a single string, so that a worker hands it over at once. */
export interface TextColumn {
  readonly text: string;
  /** Where the text of each row begins, and after the last row its end. */
  readonly starts: Uint32Array;
}

export function textColumn(values: readonly string[]): TextColumn {
  const starts = new Uint32Array(values.length + 1);
  let length = 0;
  values.forEach((value, row) => {
    starts[row] = length;
    length += value.length;
  });
  starts[values.length] = length;
  return { text: values.join(''), starts };
}

export const textInRow = ({ text, starts }: TextColumn, row: number): string =>
  text.slice(starts[row], starts[row + 1]);

/** The row that the character at a position belongs to. */
export function rowAtPosition({ starts }: TextColumn, position: number): number {
  let low = 0;
  let high = starts.length - 1;
  while (high - low > 1) {
    const middle = (low + high) >> 1;
    if (starts[middle]! <= position) low = middle;
    else high = middle;
  }
  return low;
}
