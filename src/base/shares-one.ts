/** Whether anything stands in both lists. */
export const sharesOne = (some: readonly string[], others: readonly string[]): boolean =>
  some.some((each) => others.includes(each));
