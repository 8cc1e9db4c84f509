import { flagIn, type PreferencesStore } from '#platform/preferences.ts';
import type { GuestCarry } from '../records/guest-carry.ts';
import { guestScope, scopedKeyFor } from '../records/user-scope.ts';
import {
  isDeletionPending,
  markBirthPending,
  natalVersionOf,
  pendingBirth,
} from './birth-sync-marks.ts';
import { natalEntryKey, natalEntryText, readNatalEntry } from './natal-entry.ts';

const checkedKey = 'tessavel_natal_account_migrated_v1';

/** Gives an account that knows of no birth the one that the guest has entered. */
export function carryGuestBirth(preferences: PreferencesStore, carry: GuestCarry): void {
  const { accountId } = carry;
  const own = readNatalEntry(preferences, accountId);
  const checked = scopedKeyFor(accountId, checkedKey);
  if (flagIn(preferences, checked) !== true) {
    // Earlier versions kept births that no server has heard of.
    if (own && !own.sync) void markBirthPending(preferences, accountId);
    void preferences.set(checked, true);
  }
  const guests = readNatalEntry(preferences, guestScope);
  if (!guests) return;
  const text = natalEntryText(guests);
  if (!carry.take('natal/self', text)) return;
  const isKnown =
    own ||
    natalVersionOf(preferences, accountId) ||
    isDeletionPending(pendingBirth(preferences, accountId));
  if (isKnown) return;
  void preferences.set(scopedKeyFor(accountId, natalEntryKey), text);
  void markBirthPending(preferences, accountId);
}
