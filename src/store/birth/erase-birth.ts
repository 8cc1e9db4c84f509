import { claimKind } from '../records/guest-claims.ts';
import type { ItemStore } from '../records/item-store.ts';
import { guestScope } from '../records/user-scope.ts';
import { birthClaimId, isSameBirth } from './carry-guest-birth.ts';
import type { NatalStore } from './natal-store.ts';

interface BirthStores {
  readonly natal: NatalStore;
  readonly readings: { readonly items: ItemStore };
}

/** Deletes somebody's birth. With that of an account goes the guest's, if it is the same. */
export async function eraseBirth(
  { natal, readings: { items } }: BirthStores,
  scope: string,
): Promise<void> {
  const own = natal.entryIn(scope);
  const guests = natal.entryIn(guestScope);
  await natal.clear(scope);
  if (!own || !guests || !isSameBirth(own, guests)) return;
  await natal.clear(guestScope);
  // It tells the birth that was given.
  await items.setItemValues(guestScope, [
    { kind: claimKind, id: birthClaimId, payload: undefined },
  ]);
}
