import { canonicalJsonSha256, sha256Hex } from '#base/digests.ts';
import { textOf } from '#base/json.ts';
import { numberIn, type PreferencesStore, textIn, textsIn } from '#platform/preferences.ts';
import type { GuestCarry } from './guest-carry.ts';
import { scopedKeyFor } from './user-scope.ts';

const modeKey = 'tessavel_solar_observer_mode';
const cityKey = 'tessavel_solar_city_id';

/** Takes over what the guest was asked and told about places, and by whose sky the hours go. */
export function carryGuestPreferences(preferences: PreferencesStore, carry: GuestCarry): void {
  const carryValue = (key: string) => carryGuestPreference(preferences, carry, key);
  carryValue('tessavel_location_permission_requested');
  carryValue('tessavel_location_permission_granted');
  mergeGuestList(preferences, carry, 'tessavel_warned_tz_mismatch');
  mergeGuestList(preferences, carry, 'tessavel_warned_city_away');
  carryValue('tessavel_true_solar_time');
  carryObserver(preferences, carry);
  carryValue('tessavel_solar_prompt_dismissed');
}

/** A value that the account has already stays. */
function carryGuestPreference(preferences: PreferencesStore, carry: GuestCarry, key: string): void {
  const value = preferences.get(key);
  if (value === undefined || typeof value === 'object') return;
  const accountKey = scopedKeyFor(carry.accountId, key);
  const isTaken = carry.take(`prefs/${key}`, canonicalJsonSha256({ value }));
  if (isTaken && preferences.get(accountKey) === undefined) void preferences.set(accountKey, value);
}

/** Adds what the guest's list has to the account's. */
function mergeGuestList(preferences: PreferencesStore, carry: GuestCarry, key: string): void {
  const accountKey = scopedKeyFor(carry.accountId, key);
  const own = textsIn(preferences, accountKey) ?? [];
  const merged = new Set(own);
  for (const value of textsIn(preferences, key) ?? []) {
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
  const version = sha256Hex(JSON.stringify({ mode: mode ?? null, cityId: cityId ?? null }));
  const id = `prefs/location/${version}`;
  const olderId = `prefs/${cityId === undefined ? modeKey : cityKey}`;
  const older = carry.claimOf(olderId, canonicalJsonSha256({ value: cityId ?? mode }));
  const owner = carry.claimOf(id, version) ? undefined : textOf(older?.accountId);
  if (owner !== undefined && (owner !== carry.accountId || older?.carried === true)) {
    carry.claim(id, { accountId: owner, version, carried: older?.carried === true });
    return;
  }
  const own = [modeKey, cityKey].map((key) => scopedKeyFor(carry.accountId, key));
  const isUnset = own.every((key) => preferences.get(key) === undefined);
  if (!carry.take(id, version) || !isUnset) return;
  if (mode !== undefined) void preferences.set(own[0]!, mode);
  if (cityId !== undefined) void preferences.set(own[1]!, cityId);
}
