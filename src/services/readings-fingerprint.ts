import { identityOf } from '#base/identity.ts';
import type { Readings } from '#store/readings/readings.ts';

/** While it stays the same, so does everything that can be read of the current readings. */
export function readingsFingerprint({ current: { scope }, items, repository }: Readings): string {
  const { library, eveningLibrary } = repository.libraries.value;
  return [
    scope,
    items.itemTableOf(scope).writeVersion,
    repository.store.revision.value,
    library && identityOf(library),
    eveningLibrary && identityOf(eveningLibrary),
  ].join(':');
}
