/**
 * Begins at once what will surely be asked for, unless it is under way: the first call gets that,
 * and later ones begin anew.
 */
export function headStart<T>(work: () => Promise<T>, underWay = work()): () => Promise<T> {
  let first: Promise<T> | undefined = underWay;
  // Whoever asks hears of a failure.
  first.catch(() => {});
  return () => {
    const asked = first ?? work();
    first = undefined;
    return asked;
  };
}
