/** Looks through texts letter by letter: what holds a longer word held its beginning, too. */
export class NarrowingSearch<Item> {
  readonly #items: readonly Item[];
  readonly #textOf: (item: Item) => string;
  #readCount = 0;
  #last: { readonly sought: string; readonly found: readonly Item[] };

  constructor(items: readonly Item[], textOf: (item: Item) => string) {
    this.#items = items;
    this.#textOf = textOf;
    this.#last = { sought: '', found: items };
  }

  /** The items whose text contains the sought one, in their order. */
  find(sought: string): readonly Item[] {
    const among = sought.includes(this.#last.sought) ? this.#last.found : this.#items;
    const found = among.filter((item) => this.#textOf(item).includes(sought));
    this.#last = { sought, found };
    return found;
  }

  /** Has texts made that are kept from then on, while there is time; tells whether all are. */
  readAhead(hasTime: () => boolean): boolean {
    while (this.#readCount < this.#items.length && hasTime())
      this.#textOf(this.#items[this.#readCount++]!);
    return this.#readCount === this.#items.length;
  }
}
