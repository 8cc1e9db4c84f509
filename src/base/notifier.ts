export type Listener = () => void;

/** Something that tells its listeners when it has changed. */
export interface Listenable {
  /** Adds a listener and returns the call that takes it out again. */
  listen(listener: Listener): () => void;
}

export class Notifier implements Listenable {
  readonly #listeners = new Set<{ readonly call: Listener }>();

  listen(listener: Listener): () => void {
    const entry = { call: listener };
    this.#listeners.add(entry);
    return () => {
      this.#listeners.delete(entry);
    };
  }

  /** Tells everyone who listened when the call began; a listener may come or go meanwhile. */
  notify(): void {
    for (const entry of [...this.#listeners]) {
      if (this.#listeners.has(entry)) entry.call();
    }
  }

  clear(): void {
    this.#listeners.clear();
  }
}

export class ValueNotifier<T> extends Notifier {
  #value: T;

  constructor(value: T) {
    super();
    this.#value = value;
  }

  get value(): T {
    return this.#value;
  }

  set value(next: T) {
    if (Object.is(next, this.#value)) return;
    this.#value = next;
    this.notify();
  }
}
