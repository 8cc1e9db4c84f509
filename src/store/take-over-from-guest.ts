import type { PreferencesStore } from '#platform/preferences.ts';
import { carryGuestBirth } from './birth/carry-guest-birth.ts';
import { carryGuestItems } from './records/carry-guest-items.ts';
import { GuestCarry } from './records/guest-carry.ts';
import { claimGuestRecords } from './records/guest-claims.ts';
import { carryGuestPreferences } from './records/guest-preferences.ts';
import type { ItemStore } from './records/item-store.ts';
import type { RecordStore } from './records/record-store.ts';
import { ensureSeedId } from './settings/seed-id.ts';

interface GuestStores {
  readonly preferences: PreferencesStore;
  readonly items: ItemStore;
  readonly store: RecordStore;
}

/**
 * Gives an account that signs in what the guest has: readings are promised, seed, birth and settings
 * are there for readers at once. The device keeps them behind it.
 */
export function takeOverFromGuest(stores: GuestStores, accountId: string): void {
  const { preferences, items, store } = stores;
  const carry = new GuestCarry(items, accountId);
  const claiming = claimGuestRecords(store, items, accountId);
  const seeding = ensureSeedId({ preferences, items, now: store.now }, accountId);
  carryGuestBirth(preferences, carry);
  carryGuestPreferences(preferences, carry);
  const carrying = carryGuestItems(items, carry);
  Promise.all([claiming, seeding, carrying]).catch((error) =>
    console.warn(`Something of the guest's could not be given to the account: ${error}`),
  );
}
