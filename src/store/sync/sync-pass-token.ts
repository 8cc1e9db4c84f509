import {
  type CancellationToken,
  captureCancellationToken,
  isCancellationTokenCurrent,
  RequestCancelledException,
  type SessionScope,
} from '#backend/account/scope/session-scope.ts';

/** What one pass of the sync holds on to: it is over with its account, or when it took too long. */
export class SyncPassToken implements CancellationToken {
  readonly session: SessionScope;
  readonly recordScope: string;
  readonly accountId: string | undefined;
  readonly generation: number;
  isTimedOut = false;

  constructor(session: SessionScope) {
    const { recordScope, accountId, generation } = captureCancellationToken(session);
    this.session = session;
    this.recordScope = recordScope;
    this.accountId = accountId;
    this.generation = generation;
  }

  /** Whether the account is still the same. */
  get isOfScope(): boolean {
    return isCancellationTokenCurrent(this);
  }

  get isCurrent(): boolean {
    return this.isOfScope && !this.isTimedOut;
  }

  throwIfOver(): void {
    if (!this.isCurrent) throw new RequestCancelledException();
  }

  /** What the work gives, unless the pass has ended meanwhile. */
  async during<T>(work: Promise<T>): Promise<T> {
    const result = await work;
    this.throwIfOver();
    return result;
  }
}
