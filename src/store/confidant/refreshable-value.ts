import { type Listener, ValueNotifier } from '#base/notifier.ts';

interface RefreshableParts<T> {
  readonly initial: T;
  readonly load: () => T | Promise<T>;
  /** Somebody looks at it, or nobody does any more. */
  readonly onUse: (isUsed: boolean) => void;
}

/** A value that is read anew whenever it may have changed, while somebody looks at it. */
export class RefreshableValue<T> extends ValueNotifier<T> {
  readonly #parts: RefreshableParts<T>;
  #listeners = 0;
  #running: Promise<void> | undefined;
  #isAgain = false;
  #isDisposed = false;

  constructor(parts: RefreshableParts<T>) {
    super(parts.initial);
    this.#parts = parts;
  }

  override listen(listener: Listener): () => void {
    const stop = super.listen(listener);
    let isListening = true;
    this.#listeners += 1;
    if (this.#listeners === 1) this.#parts.onUse(true);
    return () => {
      if (!isListening) return;
      isListening = false;
      stop();
      this.#listeners -= 1;
      if (this.#listeners === 0 && !this.#isDisposed) this.#parts.onUse(false);
    };
  }

  /** However many ask while it is being read, it is read once more for all of them. */
  refresh(): Promise<void> {
    if (this.#running) this.#isAgain = true;
    else
      this.#running = this.#load().finally(() => {
        this.#running = undefined;
      });
    return this.#running;
  }

  dispose(): void {
    this.#isDisposed = true;
    this.clear();
  }

  async #load(): Promise<void> {
    do {
      this.#isAgain = false;
      try {
        const value = await this.#parts.load();
        if (!this.#isDisposed) this.value = value;
      } catch {
        // What was there stays.
      }
    } while (this.#isAgain && !this.#isDisposed);
  }
}

/** The values that screens look at, by name. */
export class WatchedValues {
  readonly #values = new Map<string, RefreshableValue<unknown>>();
  #isStopped = false;

  /** The value of that name; the first who looks at it lets it be read. */
  watch<T>(key: string, initial: T, load: () => T | Promise<T>): RefreshableValue<T> {
    const known = this.#values.get(key);
    if (known) return known as RefreshableValue<T>;
    const value: RefreshableValue<T> = new RefreshableValue({
      initial,
      load,
      onUse: (isUsed) => {
        if (!isUsed) this.#values.delete(key);
        else if (!this.#isStopped) {
          this.#values.set(key, value as RefreshableValue<unknown>);
          void value.refresh();
        }
      },
    });
    this.#values.set(key, value as RefreshableValue<unknown>);
    void value.refresh();
    return value;
  }

  refreshAll(): void {
    for (const value of this.#values.values()) void value.refresh();
  }

  refresh(...keys: readonly string[]): void {
    for (const key of keys) void this.#values.get(key)?.refresh();
  }

  stop(): void {
    this.#isStopped = true;
    for (const value of this.#values.values()) value.dispose();
    this.#values.clear();
  }
}
