import type { SecureKeys } from '#platform/secure-keys.ts';

const refreshTokenKey = 'tessavel.auth.refresh_token';

/** The token that outlives a start of the app. Each call may fail with the device's error. */
export class TokenStore {
  readonly #keys: SecureKeys;

  constructor(keys: SecureKeys) {
    this.#keys = keys;
  }

  /** Nothing for a blank one, too. */
  async readRefreshToken(): Promise<string | undefined> {
    return (await this.#keys.read(refreshTokenKey))?.trim() || undefined;
  }

  writeRefreshToken(token: string): Promise<void> {
    return this.#keys.write(refreshTokenKey, token);
  }

  deleteRefreshToken(): Promise<void> {
    return this.#keys.remove(refreshTokenKey);
  }
}
