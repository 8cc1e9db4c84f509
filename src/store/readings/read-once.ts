import { sameItems } from '#base/same-items.ts';
import type { RecordEntity } from '../records/record-entity.ts';

/**
 * Remembers what was read out of the records of an entry, which are another list once one of them
 * changes. Whatever else it was read from has to be named each time.
 */
export class ReadOnce<Value> {
  readonly #known = new WeakMap<
    readonly RecordEntity[],
    { readonly others: readonly unknown[]; readonly value: Value }
  >();

  get(children: readonly RecordEntity[], others: readonly unknown[], read: () => Value): Value {
    const known = this.#known.get(children);
    if (known && sameItems(known.others, others)) return known.value;
    const value = read();
    this.#known.set(children, { others, value });
    return value;
  }
}
