type ErrorListener = (error: unknown) => void;

const listeners = new Set<ErrorListener>();

/** Tells of a failure that was caught and shown, for whoever counts them. */
export function tellCaughtError(error: unknown): void {
  for (const listener of listeners) listener(error);
}

export function listenCaughtErrors(listener: ErrorListener): () => void {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}
