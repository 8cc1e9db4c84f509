/*
 * Copies a guest's preferences to the keys of one account, asking the GuestCarry for each piece so
 * that no other account gets the same one. Single values, lists and the pair of observer mode and
 * city each have their own way of being claimed. The claims are just collected in the carry, and
 * the caller has to store them afterwards.
 */
import { canonicalJsonSha256, sha256Hex } from '#base/digests.ts';
import { textOf } from '#base/json.ts';
import { numberIn, type PreferencesStore, textIn, textsIn } from '#platform/preferences.ts';
import { chosenPreferences, chosenValueKeys } from './chosen-preferences.ts';
import type { GuestCarry } from './guest-carry.ts';
import { placePreferences } from './place-preferences.ts';
import { scopedKeyFor } from './user-scope.ts';

const modeKey = placePreferences.solarObserverMode.key;
const cityKey = placePreferences.solarCityId.key;

/** An account takes over what the guest was asked, told and chose. */
export function carryGuestPreferences(preferences: PreferencesStore, carry: GuestCarry): void {
  for (const { key, carried } of Object.values(placePreferences)) {
    if (carried === 'value') carryGuestValue(preferences, carry, key);
    if (carried === 'list') mergeGuestList(preferences, carry, key);
  }
  carryObserver(preferences, carry);
  for (const key of chosenValueKeys) carryGuestValue(preferences, carry, key);
  mergeGuestList(preferences, carry, chosenPreferences.hiddenMemories);
}

/** A value that the account has already stays. */
function carryGuestValue(preferences: PreferencesStore, carry: GuestCarry, key: string): void {
  const value = preferences.get(key);
  // Lists and null are left out here, while false and 0 are carried like any other value.
  if (value === undefined || typeof value === 'object') return;
  const accountKey = scopedKeyFor(carry.accountId, key);
  // Claimed even if the account keeps its own value, so the guest's doesn't pass on to the next
  // account.
  const isTaken = carry.take(`prefs/${key}`, canonicalJsonSha256({ value }));
  if (isTaken && preferences.get(accountKey) === undefined) void preferences.set(accountKey, value);
}

/** Adds what the guest's list has to the account's. */
function mergeGuestList(preferences: PreferencesStore, carry: GuestCarry, key: string): void {
  const accountKey = scopedKeyFor(carry.accountId, key);
  const own = textsIn(preferences, accountKey) ?? [];
  const merged = new Set(own);
  for (const value of textsIn(preferences, key) ?? []) {
    // Each value has a claim of its own, so one added later can go to another account while the
    // earlier ones stay where they went.
    const version = canonicalJsonSha256({ value });
    if (carry.take(`prefs/${key}/${version}`, version)) merged.add(value);
  }
  if (merged.size !== own.length) void preferences.set(accountKey, [...merged]);
}

/** Mode and city are one choice. Earlier versions claimed them one by one. */
function carryObserver(preferences: PreferencesStore, carry: GuestCarry): void {
  const mode = textIn(preferences, modeKey);
  const cityId = numberIn(preferences, cityKey);
  if (mode === undefined && cityId === undefined) return;
  // null holds the place of a missing half, which JSON would otherwise drop.
  const version = sha256Hex(JSON.stringify({ mode: mode ?? null, cityId: cityId ?? null }));
  const id = `prefs/location/${version}`;
  const olderId = `prefs/${cityId === undefined ? modeKey : cityKey}`;
  const older = carry.claimOf(olderId, canonicalJsonSha256({ value: cityId ?? mode }));
  const owner = carry.claimOf(id, version) ? undefined : textOf(older?.accountId);
  // An older claim that belongs to another account, or was carried already, is written again under
  // the pair's id with the same owner, and nothing is copied. One that is this account's and still
  // open goes on to take below.
  if (owner !== undefined && (owner !== carry.accountId || older?.carried === true)) {
    carry.claim(id, { accountId: owner, version, carried: older?.carried === true });
    return;
  }
  const own = [modeKey, cityKey].map((key) => scopedKeyFor(carry.accountId, key));
  // Both must be unset: with just one filled in, the account could get its own mode with the
  // guest's city.
  const isUnset = own.every((key) => preferences.get(key) === undefined);
  if (!carry.take(id, version) || !isUnset) return;
  if (mode !== undefined) void preferences.set(own[0]!, mode);
  if (cityId !== undefined) void preferences.set(own[1]!, cityId);
}
