import type { Readings } from '#store/readings/readings.ts';

const numbers = new WeakMap<object, number>();
let numbered = 0;

function numberOf(thing: object | undefined): number {
  if (!thing) return 0;
  let number = numbers.get(thing);
  if (number === undefined) {
    numbered += 1;
    number = numbered;
    numbers.set(thing, number);
  }
  return number;
}

/** While it stays the same, so does everything that can be read of the current readings. */
export function readingsFingerprint({ current: { scope }, items, repository }: Readings): string {
  const { library, eveningLibrary } = repository.libraries.value;
  return [
    scope,
    items.itemTableOf(scope).writeVersion,
    repository.store.revision.value,
    numberOf(library),
    numberOf(eveningLibrary),
  ].join(':');
}
