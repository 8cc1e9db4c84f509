/**
 * Where between low and high something turns true and stays so, as sharply as numbers can tell:
 * the search ends when no number is left between the two.
 */
export function bisect(isPast: (value: number) => boolean, low: number, high: number): number {
  let before = low;
  let after = high;
  let middle = (before + after) / 2;
  while (middle > before && middle < after) {
    if (isPast(middle)) after = middle;
    else before = middle;
    middle = (before + after) / 2;
  }
  return middle;
}
