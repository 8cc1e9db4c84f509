/** Remembers a number of values and forgets the one that has not been asked for the longest. */
export class RecentMap<Key, Value> {
  readonly #capacity: number;
  readonly #values = new Map<Key, Value>();

  constructor(capacity: number) {
    this.#capacity = capacity;
  }

  get(key: Key, make: () => Value): Value {
    const known = this.#values.get(key);
    const value = known ?? make();
    if (known !== undefined) this.#values.delete(key);
    this.#values.set(key, value);
    if (this.#values.size > this.#capacity) {
      for (const oldest of this.#values.keys()) {
        this.#values.delete(oldest);
        break;
      }
    }
    return value;
  }

  has(key: Key): boolean {
    return this.#values.has(key);
  }

  /** Tells whether there was any. */
  forgetEach(isMeant: (key: Key) => boolean): boolean {
    const meant = [...this.#values.keys()].filter(isMeant);
    for (const key of meant) this.#values.delete(key);
    return meant.length > 0;
  }

  clear(): void {
    this.#values.clear();
  }
}
