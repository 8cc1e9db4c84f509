import { textOf } from '#base/json.ts';
import { flagIn, type PreferencesStore } from '#platform/preferences.ts';
import type { GuestCarry } from '../records/guest-carry.ts';
import { guestScope, scopedKeyFor } from '../records/user-scope.ts';
import {
  isDeletionPending,
  markBirthPending,
  natalVersionOf,
  pendingBirth,
} from './birth-sync-marks.ts';
import {
  type NatalEntry,
  natalEntryKey,
  natalEntryText,
  parseNatalEntry,
  readNatalEntry,
} from './natal-entry.ts';

const checkedKey = 'tessavel_natal_account_migrated_v1';
export const birthClaimId = 'natal/self';

/** However and whenever they came to be kept. */
export const isSameBirth = (one: NatalEntry, other: NatalEntry): boolean =>
  natalEntryText({ ...one, updatedAt: 0, sync: false }) ===
  natalEntryText({ ...other, updatedAt: 0, sync: false });

const isSameDay = (one: NatalEntry, other: NatalEntry): boolean =>
  one.year === other.year && one.month === other.month && one.day === other.day;

/**
 * Gives an account that knows of no birth the one that the guest has entered; and what the guest has
 * corrected since, if the account still has it as it was.
 */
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
  const former = carry.lastClaimOf(birthClaimId);
  const given = parseNatalEntry(textOf(former?.version));
  const isOwn = former?.accountId === accountId;
  // A correction is for the account that has the birth.
  if (given && !isOwn && isSameDay(given, guests)) return;
  const text = natalEntryText(guests);
  if (!carry.take(birthClaimId, text)) return;
  const isKnown =
    own ||
    natalVersionOf(preferences, accountId) ||
    isDeletionPending(pendingBirth(preferences, accountId));
  const isAsGiven = isOwn && own && given && isSameBirth(own, given);
  if (isKnown && !isAsGiven) return;
  const updatedAt = Math.max(guests.updatedAt, (own?.updatedAt ?? -1) + 1);
  const taken = natalEntryText({ ...guests, updatedAt });
  void preferences.set(scopedKeyFor(accountId, natalEntryKey), taken);
  void markBirthPending(preferences, accountId);
}
