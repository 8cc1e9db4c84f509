import { canonicalJsonSha256 } from '#base/digests.ts';
import { type PreferencesStore, type PreferenceValue, textsIn } from '#platform/preferences.ts';
import { claimKind, ensureGuestClaims, isGuestClaimOpenFor } from './guest-claims.ts';
import type { ItemStore } from './item-store.ts';
import { guestScope, scopedKeyFor } from './user-scope.ts';

/** Takes the guest's preferences over into an account, each of them once. */
export class GuestPreferenceCarry {
  readonly #preferences: PreferencesStore;
  readonly #items: ItemStore;
  readonly #accountId: string;

  constructor(preferences: PreferencesStore, items: ItemStore, accountId: string) {
    this.#preferences = preferences;
    this.#items = items;
    this.#accountId = accountId;
  }

  #accountPrefKey(key: string): string {
    return scopedKeyFor(this.#accountId, key);
  }

  /** Marks the value as carried and tells whether the account may have it. */
  async #claimGuestPref(key: string, value: PreferenceValue, itemHash?: string): Promise<boolean> {
    const id = itemHash === undefined ? `prefs/${key}` : `prefs/${key}/${itemHash}`;
    const version = canonicalJsonSha256({ value });
    await ensureGuestClaims(this.#items, this.#accountId, [{ id, version }]);
    const claim = this.#items.itemTableOf(guestScope).findLive(claimKind, id);
    if (!claim || !isGuestClaimOpenFor(claim, this.#accountId)) return false;
    const payload = { ...claim.payload, carried: true };
    await this.#items.setItemValues(guestScope, [{ kind: claimKind, id, payload }]);
    return true;
  }

  /** A value that the account has already stays. */
  async carryGuestPref(key: string): Promise<void> {
    const value = this.#preferences.get(key);
    if (value === undefined || typeof value === 'object') return;
    const accountKey = this.#accountPrefKey(key);
    if ((await this.#claimGuestPref(key, value)) && this.#preferences.get(accountKey) === undefined)
      await this.#preferences.set(accountKey, value);
  }

  /** Adds what the guest's list has to the account's. */
  async mergeGuestPrefList(key: string): Promise<void> {
    const accountKey = this.#accountPrefKey(key);
    const own = textsIn(this.#preferences, accountKey) ?? [];
    const merged = new Set(own);
    for (const item of textsIn(this.#preferences, key) ?? [])
      if (await this.#claimGuestPref(key, item, canonicalJsonSha256({ value: item })))
        merged.add(item);
    if (merged.size !== own.length) await this.#preferences.set(accountKey, [...merged]);
  }
}
