interface Weight {
  /** Where it happened, in a fixed word. */
  readonly reason?: string;
  /** The app can't go on. */
  readonly isFatal?: boolean;
}

type ErrorListener = (error: unknown, weight: Weight) => void;

const listeners = new Set<ErrorListener>();

/** Tells of a failure that was caught and shown, for whoever counts them. */
export function tellCaughtError(error: unknown, weight: Weight = {}): void {
  for (const listener of listeners) listener(error, weight);
}

export function listenCaughtErrors(listener: ErrorListener): () => void {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}
