import { ApiException } from '../client/api-exception.ts';
import type { RequestScope } from '../client/request-scope.ts';
import type { AccountService } from '../session/account-service.ts';
import { type AccountResult, accountErrorForStatus } from '../session/auth-failure.ts';

/** The account has changed since the work began; nobody needs its end any more. */
export class RequestCancelledException extends Error {
  override readonly name = 'RequestCancelledException';

  constructor() {
    super('account_scope_changed');
  }

  override toString(): string {
    return this.message;
  }
}

interface SessionScopeParts {
  readonly account: AccountService;
  /** The scope whose records are in use: an account's id, or "guest". */
  readonly recordScope: () => string;
  readonly requests: RequestScope;
}

/** What work for an account holds on to, to see whether it is still wanted. */
export interface CancellationToken {
  readonly session: SessionScope;
  readonly recordScope: string;
  readonly accountId: string | undefined;
  readonly generation: number;
}

/** Counts the changes of who is signed in, and how. */
export class SessionScope {
  readonly account: AccountService;
  readonly requests: RequestScope;
  readonly recordScope: () => string;
  #generation = 0;
  #key: string | undefined;

  constructor({ account, recordScope, requests }: SessionScopeParts) {
    this.account = account;
    this.recordScope = recordScope;
    this.requests = requests;
  }

  get generation(): number {
    const { accountId = null, state } = this.account;
    const key = `${this.recordScope()}:${accountId}:${state.status}`;
    if (key !== this.#key) this.#generation += 1;
    this.#key = key;
    return this.#generation;
  }
}

export const captureCancellationToken = (session: SessionScope): CancellationToken => ({
  session,
  generation: session.generation,
  recordScope: session.recordScope(),
  accountId: session.account.accountId,
});

export const isCancellationTokenCurrent = ({ session, generation }: CancellationToken): boolean =>
  generation === session.generation && !session.requests.isClosed;

function throwIfCancelled(token: CancellationToken): void {
  if (!isCancellationTokenCurrent(token)) throw new RequestCancelledException();
}

const isSignedIn = ({ state }: AccountService): boolean => state.status === 'signedIn';

const refused = (code: string) => new ApiException({ status: 401, code, message: code });

/**
 * Calls the backend for the account that the token was captured for. The action gets an access
 * token, and may run a second time with a newer one.
 */
export async function runAuthorized<T>(
  token: CancellationToken,
  action: (accessToken: string) => Promise<T>,
): Promise<T> {
  throwIfCancelled(token);
  const { account } = token.session;
  const isAccounts = token.accountId !== undefined && token.accountId === token.recordScope;
  if (!isAccounts || !isSignedIn(account)) throw refused('login_required');
  const result = await account.withAccessToken(async (accessToken): Promise<AccountResult<T>> => {
    throwIfCancelled(token);
    try {
      const value = await action(accessToken);
      throwIfCancelled(token);
      return { value };
    } catch (error) {
      if (!(error instanceof ApiException) || error.status !== 401) throw error;
      if (!error.isOfBackend) return { failure: 'unavailable' };
      return { failure: accountErrorForStatus(401, error.code) };
    }
  });
  // Then the account has changed because of this very call, which should say so.
  if (result.failure && account.state.status === 'revoked') throw refused(result.failure);
  throwIfCancelled(token);
  if (result.failure) throw refused(result.failure);
  return result.value;
}
