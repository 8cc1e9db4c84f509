/**
 * Compares in order with ===, so NaN differs unless both are one array.
 */
export const sameItems = (a: readonly unknown[], b: readonly unknown[]): boolean =>
  a === b || (a.length === b.length && a.every((item, place) => item === b[place]));
