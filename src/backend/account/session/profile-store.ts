import { objectInText } from '#base/json.ts';
import { type PreferencesStore, textIn } from '#platform/preferences.ts';
import type { SecureKeys } from '#platform/secure-keys.ts';
import { type AccountProfile, accountJson, parseAccountProfile } from './account-profile.ts';

const profileKey = 'tessavel.account.info';

/**
 * What the next start knows of the account. It names a mail address, which the preferences leave
 * legible long after it was removed, so it lies with the secrets. Earlier versions had it there.
 */
export class ProfileStore {
  readonly #keys: SecureKeys;
  readonly #former: PreferencesStore;

  constructor(keys: SecureKeys, former: PreferencesStore) {
    this.#keys = keys;
    this.#former = former;
  }

  async read(): Promise<AccountProfile | undefined> {
    const text = (await this.#keys.read(profileKey)) ?? textIn(this.#former, profileKey);
    return parseAccountProfile(objectInText(text));
  }

  async write(profile: AccountProfile): Promise<void> {
    await this.#keys.write(profileKey, JSON.stringify(accountJson(profile)));
    await this.#emptyFormer();
  }

  async clear(): Promise<void> {
    await this.#keys.remove(profileKey);
    await this.#emptyFormer();
  }

  async #emptyFormer(): Promise<void> {
    if (this.#former.get(profileKey) === undefined) return;
    if (!(await this.#former.remove(profileKey))) throw new Error('The preferences kept a profile');
  }
}
