/*
 * Holds the chosen account id in memory and in the preferences, from which a later start reads it
 * back. Until ensureSessionRestored has run or switchTo was called, accountId is undefined.
 */
import { Notifier } from '#base/notifier.ts';
import { type PreferencesStore, textIn } from '#platform/preferences.ts';
import type { AccountService } from './account.ts';

const preferenceKey = 'standin_account';

/** An account that anybody can switch to in development builds, by no more than its name. */
export class StandInAccount extends Notifier implements AccountService {
  accountId: string | undefined;
  readonly #preferences: PreferencesStore;

  constructor(preferences: PreferencesStore) {
    super();
    this.#preferences = preferences;
  }

  async ensureSessionRestored(): Promise<void> {
    this.accountId = textIn(this.#preferences, preferenceKey);
  }

  async switchTo(accountId: string | undefined): Promise<void> {
    this.accountId = accountId;
    // Signing out removes the key instead of storing a value; listeners hear of either change only
    // after the write.
    if (accountId === undefined) await this.#preferences.remove(preferenceKey);
    else await this.#preferences.set(preferenceKey, accountId);
    this.notify();
  }

  async refreshProfile() {}
  async loadSignInConfig() {}
}
