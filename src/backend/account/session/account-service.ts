import { Notifier } from '#base/notifier.ts';
import { withinMs } from '#base/time-limit.ts';
import { turns } from '#base/turns.ts';
import type { Clock } from '#platform/clock.ts';
import { AuthFlowException } from '../flow/auth-flow-exception.ts';
import type { AccountProfile } from './account-profile.ts';
import type { AccountDeletionResult, AuthApi, TokenPair } from './auth-api.ts';
import { type AuthConfig, emptyAuthConfig, fetchAuthConfig } from './auth-config.ts';
import { type AccountResult, type AuthFailure, endsSession, failed } from './auth-failure.ts';
import type { DeviceInfo } from './device-info.ts';
import type { ProfileStore } from './profile-store.ts';
import type { TokenStore } from './token-store.ts';

const restoreLimitMs = 4000;
/** Nobody waits longer to be signed out. */
const logoutPatienceMs = 3000;
/** A token that is about to expire might do so on its way. */
const expiryMarginMs = 15_000;

export type AccountState =
  | { readonly status: 'signedIn'; readonly profile: AccountProfile; readonly failure?: undefined }
  | { readonly status: 'signedOut'; readonly profile?: undefined; readonly failure?: undefined }
  | {
      readonly status: 'failed' | 'revoked';
      readonly failure: AuthFailure;
      readonly profile?: undefined;
    };

export interface AccountDeletionOutcome {
  readonly isDone: boolean;
  readonly failure?: AuthFailure | undefined;
  /** Where the user still has to take back the app's access. */
  readonly revokeAt?: 'apple' | 'google' | undefined;
}

/** What a finished sign-in gives. */
export interface FlowSession extends TokenPair {
  readonly profile: AccountProfile;
}

interface AccountServiceParts {
  readonly api: AuthApi;
  readonly tokens: TokenStore;
  readonly profiles: ProfileStore;
  readonly clock: Clock;
  readonly device: () => DeviceInfo;
  /** Has the next start remove what is kept of a deleted account, should this one not get to it. */
  readonly noteDeletion?: (accountId: string) => Promise<void>;
}

interface AccessToken {
  readonly text: string;
  readonly expiresAtMs: number;
}

interface SessionEnd {
  /** Asked when nobody else can change the session. */
  readonly isMeant?: () => boolean;
  /** The account, if it was deleted. */
  readonly deletedId?: string | undefined;
}

const ignore = () => {};

const isDone = (work: Promise<unknown>): Promise<boolean> =>
  work.then(
    () => true,
    () => false,
  );

/**
 * The one account that is signed in here. Whatever waits for something compares the generation
 * afterwards: another one means that the account has changed meanwhile.
 */
export class AccountService extends Notifier {
  readonly api: AuthApi;
  readonly device: () => DeviceInfo;
  readonly #tokens: TokenStore;
  readonly #profiles: ProfileStore;
  readonly #clock: Clock;
  readonly #noteDeletion: NonNullable<AccountServiceParts['noteDeletion']>;
  /** What changes the session takes turns. It can't be taken twice by one piece of work. */
  readonly #inTurn = turns();
  #state: AccountState = { status: 'signedOut' };
  #generation = 0;
  #isBusy = false;
  /** The server ends the session by its owner's wish, and other calls may hear of it first. */
  #isLeaving = false;
  #config = emptyAuthConfig;
  #accessToken: AccessToken | undefined;
  /** The server has changed the refresh token, and the device hasn't kept the new one yet. */
  #unsavedPair: TokenPair | undefined;
  #restoring: Promise<void> | undefined;
  #refreshing: Promise<AccountResult<string>> | undefined;

  constructor(parts: AccountServiceParts) {
    super();
    this.api = parts.api;
    this.device = parts.device;
    this.#tokens = parts.tokens;
    this.#profiles = parts.profiles;
    this.#clock = parts.clock;
    this.#noteDeletion = parts.noteDeletion ?? (async () => {});
  }

  get state(): AccountState {
    return this.#state;
  }

  get generation(): number {
    return this.#generation;
  }

  get isBusy(): boolean {
    return this.#isBusy;
  }

  /** Set while somebody is signed in. */
  get accountId(): string | undefined {
    return this.#state.profile?.id;
  }

  get authConfig(): AuthConfig {
    return this.#config;
  }

  /** Tells whether it is known now how one can sign in; else nothing is offered. */
  async loadAuthConfig(): Promise<boolean> {
    const config = await fetchAuthConfig(this.api);
    this.#config = config ?? emptyAuthConfig;
    this.notify();
    return config !== undefined;
  }

  #setState(state: AccountState, { isBusy = false } = {}): void {
    if (state.profile?.id !== this.accountId) this.#generation += 1;
    this.#state = state;
    this.#isBusy = isBusy;
    this.notify();
  }

  #setBusy(isBusy: boolean): void {
    if (isBusy === this.#isBusy) return;
    this.#isBusy = isBusy;
    this.notify();
  }

  /** Completes when the session of the last start has been read. It asks nothing of the server. */
  ensureSessionRestored(): Promise<void> {
    if (this.#state.status === 'signedIn') return Promise.resolve();
    this.#restoring ??= this.#restoreSession();
    return this.#restoring;
  }

  async #restoreSession(): Promise<void> {
    const generation = this.#generation;
    const isCurrent = () => generation === this.#generation;
    try {
      const reading = Promise.all([this.#tokens.readRefreshToken(), this.#profiles.read()]);
      const read = await withinMs(reading, restoreLimitMs);
      if (!read) throw new Error('The session was not read in time');
      if (!isCurrent()) return;
      const [token, kept] = read;
      const profile = token && kept;
      this.#setState(profile ? { status: 'signedIn', profile } : { status: 'signedOut' });
    } catch {
      if (!isCurrent()) return;
      this.#restoring = undefined;
      this.#setState({ status: 'failed', failure: 'unavailable' });
    }
  }

  async #getAccessToken(rejected?: string): Promise<AccountResult<string>> {
    const held = this.#unsavedPair ? undefined : this.#accessToken;
    const isFresh = () => this.#clock.now() < held!.expiresAtMs - expiryMarginMs;
    const isGood = held && (rejected === undefined ? isFresh() : held.text !== rejected);
    return isGood ? { value: held.text } : this.#refreshAccessToken();
  }

  /** Everybody who needs a new token waits for the same one. */
  #refreshAccessToken(): Promise<AccountResult<string>> {
    this.#refreshing ??= this.#runTokenRefresh().finally(() => {
      this.#refreshing = undefined;
    });
    return this.#refreshing;
  }

  async #runTokenRefresh(): Promise<AccountResult<string>> {
    let isSame = () => false;
    const outcome = await this.#inTurn(() => {
      isSame = this.#sessionTest();
      return this.#renewTokens(this.#generation);
    });
    const { failure } = outcome;
    if (failure === 'invalidToken' || endsSession(failure))
      await this.#signOutForFailure(failure, isSame);
    return outcome;
  }

  /** Tells whether the session is still the present one: the same account may get another. */
  #sessionTest(): () => boolean {
    const [generation, token] = [this.#generation, this.#accessToken];
    return () => generation === this.#generation && token === this.#accessToken;
  }

  async #renewTokens(generation: number): Promise<AccountResult<string>> {
    let isKept = false;
    let pair = this.#unsavedPair;
    if (!pair) {
      try {
        const stored = await this.#tokens.readRefreshToken();
        if (stored === undefined) return failed('sessionRevoked');
        const answer = await this.api.requestTokenRefresh(stored, this.device());
        if (answer.failure) return answer;
        pair = answer.value;
        isKept = pair.refreshToken === stored;
      } catch {
        return failed('unavailable');
      }
    }
    if (generation !== this.#generation) return failed('sessionRevoked');
    if (!isKept) {
      this.#unsavedPair = pair;
      try {
        await this.#tokens.writeRefreshToken(pair.refreshToken);
      } catch {
        return failed('unavailable');
      }
      if (generation !== this.#generation) return failed('sessionRevoked');
    }
    this.#holdAccessToken(pair);
    return { value: pair.accessToken };
  }

  #holdAccessToken({ accessToken, accessLifetimeSeconds }: TokenPair): void {
    this.#unsavedPair = undefined;
    const expiresAtMs = this.#clock.now() + accessLifetimeSeconds * 1000;
    this.#accessToken = { text: accessToken, expiresAtMs };
  }

  /**
   * Does something for the account that is signed in, with a token that is renewed when it has to
   * be. When the server knows the session no more, it is over here, too.
   */
  async withAccessToken<T>(
    action: (accessToken: string) => Promise<AccountResult<T>>,
  ): Promise<AccountResult<T>> {
    await this.ensureSessionRestored();
    if (this.#state.status !== 'signedIn') return failed('sessionRevoked');
    const generation = this.#generation;
    const isCurrent = () => generation === this.#generation;

    const token = await this.#getAccessToken();
    if (!isCurrent()) return failed('sessionRevoked');
    if (token.failure) return token;
    const isSame = this.#sessionTest();
    const result = await action(token.value);
    if (!isCurrent()) return failed('sessionRevoked');
    const isOver = endsSession(result.failure);
    if (isOver && isSame()) await this.#signOutForFailure(result.failure, isSame);
    // What was said of a former session says nothing of the one that has begun meanwhile.
    const isWorthAnother = result.failure === 'invalidToken' || (isOver && isCurrent());
    if (!isWorthAnother) return result;

    const renewed = await this.#getAccessToken(token.value);
    if (renewed.failure) return renewed;
    if (!isCurrent()) return failed('sessionRevoked');
    const isStillSame = this.#sessionTest();
    const second = await action(renewed.value);
    if (!isCurrent()) return failed('sessionRevoked');
    if (second.failure === 'invalidToken' || endsSession(second.failure))
      await this.#signOutForFailure(second.failure, isStillSame);
    return second;
  }

  /** For a step that the server takes only from somebody who is signed in. */
  async currentAccessToken(): Promise<string> {
    await this.ensureSessionRestored();
    const token = this.#state.status === 'signedIn' ? await this.#getAccessToken() : undefined;
    if (token?.value === undefined) throw new AuthFlowException('session_revoked');
    return token.value;
  }

  async #signOutForFailure(failure: AuthFailure, isMeant: () => boolean): Promise<void> {
    if (this.#isLeaving) return;
    const { accountId } = this;
    let isOver = false;
    await this.#clearStoredSession({
      isMeant() {
        isOver = isMeant();
        return isOver;
      },
      deletedId: failure === 'accountDeleted' ? accountId : undefined,
    });
    if (isOver && accountId === this.accountId) this.#setState({ status: 'revoked', failure });
  }

  /** False when something of it may still be there. */
  #clearStoredSession({ isMeant = () => true, deletedId }: SessionEnd = {}): Promise<boolean> {
    return this.#inTurn(async () => {
      if (!isMeant()) return false;
      this.#generation += 1;
      this.#accessToken = undefined;
      this.#unsavedPair = undefined;
      // Without the note only the session leads the next start to hear of the deletion.
      const isNoted = deletedId === undefined || (await isDone(this.#noteDeletion(deletedId)));
      if (!isNoted) return false;
      const isForgotten = await isDone(this.#tokens.deleteRefreshToken());
      return (await isDone(this.#profiles.clear())) && isForgotten;
    });
  }

  async refreshProfile(): Promise<AccountResult<AccountProfile>> {
    const generation = this.#generation;
    const result = await this.withAccessToken((token) => this.api.fetchMe(token));
    if (generation !== this.#generation || result.value?.id !== this.accountId) return result;
    if (result.value) {
      try {
        await this.updateAccountProfile(result.value);
      } catch {
        return failed('unavailable');
      }
    }
    return result;
  }

  /** Takes over what the server says of the account that is signed in. */
  async updateAccountProfile(profile: AccountProfile): Promise<void> {
    const generation = this.#generation;
    await this.#inTurn(async () => {
      const isSame = generation === this.#generation && profile.id === this.accountId;
      if (!isSame || this.#isBusy) throw new AuthFlowException('restart');
      await this.#profiles.write(profile);
    });
    if (generation === this.#generation)
      this.#setState({ status: 'signedIn', profile }, { isBusy: this.#isBusy });
  }

  /** Lets a finished sign-in begin its session. If that fails, everything is as it was. */
  adoptFlowSession(session: FlowSession, generation: number): Promise<void> {
    return this.#inTurn(async () => {
      if (generation !== this.#generation || this.#isBusy) throw new AuthFlowException('restart');
      this.#setBusy(true);
      const state = this.#state;
      let formerToken: string | undefined;
      try {
        formerToken = await this.#tokens.readRefreshToken();
        if (generation !== this.#generation) throw new AuthFlowException('restart');
        await this.#tokens.writeRefreshToken(session.refreshToken);
        await this.#profiles.write(session.profile);
        this.#holdAccessToken(session);
        this.#setState({ status: 'signedIn', profile: session.profile });
      } catch {
        this.#accessToken = undefined;
        await this.#restoreStored(formerToken, state.profile).catch(ignore);
        await this.api.postLogout(session.refreshToken);
        this.#setState(state);
        throw new AuthFlowException('network');
      }
    });
  }

  async #restoreStored(token: string | undefined, profile: AccountProfile | undefined) {
    if (token) await this.#tokens.writeRefreshToken(token);
    else await this.#tokens.deleteRefreshToken();
    if (profile) await this.#profiles.write(profile);
    else await this.#profiles.clear();
  }

  /** Works without a network, too: then only the server keeps the session for a while. */
  async signOut(): Promise<void> {
    await this.ensureSessionRestored();
    if (this.#isBusy) return;
    this.#setBusy(true);
    this.#isLeaving = true;
    const token = await this.#tokens.readRefreshToken().catch(ignore);
    if (token) await withinMs(this.api.postLogout(token), logoutPatienceMs);
    const isCleared = await this.#clearStoredSession();
    this.#isLeaving = false;
    this.#setState(
      isCleared ? { status: 'signedOut' } : { status: 'failed', failure: 'unavailable' },
    );
  }

  async deleteAccount(): Promise<AccountDeletionOutcome> {
    await this.ensureSessionRestored();
    const { profile } = this.#state;
    if (this.#isBusy || !profile) return { isDone: false, failure: 'sessionRevoked' };
    this.#setBusy(true);
    const result = await this.withAccessToken(async (accessToken) => {
      try {
        const refreshToken = await this.#tokens.readRefreshToken();
        if (refreshToken === undefined) return failed('sessionRevoked');
        this.#isLeaving = true;
        const answer = await this.api.requestAccountDeletion(accessToken, refreshToken);
        this.#isLeaving = !answer.failure;
        return answer;
      } catch {
        return failed('unavailable');
      }
    });
    if (result.failure && result.failure !== 'accountDeleted') {
      this.#isLeaving = false;
      this.#setBusy(false);
      return { isDone: false, failure: result.failure };
    }
    await this.#clearStoredSession({ deletedId: profile.id });
    this.#isLeaving = false;
    this.#setState({ status: 'signedOut' });
    return { isDone: true, revokeAt: openAccess(profile, result.value) };
  }
}

/** A page can't take back its own access to an account of somebody else's. */
function openAccess(
  profile: AccountProfile,
  deletion: AccountDeletionResult | undefined,
): AccountDeletionOutcome['revokeAt'] {
  if (deletion?.providers.includes('apple')) return 'apple';
  return profile.providers.includes('google') ? 'google' : undefined;
}
