import { ValueNotifier } from '#base/notifier.ts';
import type { ApiClient } from '../client/api-client.ts';
import { RequestScope } from '../client/request-scope.ts';
import type { AccountService } from '../session/account-service.ts';
import { SessionScope } from './session-scope.ts';

/** A service that works for one account, and ends with its turn. */
export interface ScopeMember {
  /** The app can't be seen. */
  pause(): void;
  /** The app is in use: at the end of a start, and whenever it comes back. */
  resume(): void;
  /** Begins nothing new from here on. */
  stop(): void | Promise<void>;
  /** Completes when what was begun has ended. */
  drain(): Promise<void>;
}

export type ScopeMembers = Readonly<Record<string, ScopeMember>>;

/** What the services of one account share. */
export interface ScopeGround {
  readonly client: ApiClient;
  readonly session: SessionScope;
}

interface ScopeServices<Members> extends ScopeGround {
  readonly members: Members;
}

interface AccountScopeParts<Members> {
  readonly account: AccountService;
  /** The scope whose records are in use: an account's id, or "guest". */
  readonly recordScope: ValueNotifier<string>;
  readonly createClient: (requests: RequestScope) => ApiClient;
  /** In the order in which they are stopped. */
  readonly createMembers: (ground: ScopeGround) => Members;
  /** Completes when the database has done what it was asked so far. */
  readonly settleRecords: () => Promise<unknown>;
}

/**
 * The services that work for whoever is signed in. Another account gets new ones at once, while
 * those of the former wind down beside them.
 */
export class AccountScopeServices<Members extends ScopeMembers = ScopeMembers> {
  readonly current: ValueNotifier<ScopeServices<Members>>;
  readonly #parts: AccountScopeParts<Members>;
  #use: 'starting' | 'active' | 'paused' = 'starting';
  #teardowns: Promise<void> = Promise.resolve();

  constructor(parts: AccountScopeParts<Members>) {
    this.#parts = parts;
    this.current = new ValueNotifier(this.#build());
    parts.recordScope.listen(() => this.#rebuild());
  }

  /** Completes when all former services have ended. */
  get teardowns(): Promise<void> {
    return this.#teardowns;
  }

  pause(): void {
    this.#use = 'paused';
    this.#followUse();
  }

  resume(): void {
    this.#use = 'active';
    this.#followUse();
  }

  #followUse(members: Members = this.current.value.members): void {
    for (const member of Object.values(members)) {
      if (this.#use === 'active') member.resume();
      if (this.#use === 'paused') member.pause();
    }
  }

  #build(): ScopeServices<Members> {
    const { account, recordScope, createClient, createMembers } = this.#parts;
    const requests = new RequestScope();
    const session = new SessionScope({ account, requests, recordScope: () => recordScope.value });
    const ground = { client: createClient(requests), session };
    return { ...ground, members: createMembers(ground) };
  }

  #rebuild(): void {
    const former = this.current.value;
    const next = this.#build();
    this.#followUse(next.members);
    this.#teardowns = this.#teardowns
      .then(() => this.#tearDown(former))
      .catch((error) => console.warn('Services of the former account did not end well:', error));
    this.current.value = next;
  }

  async #tearDown({ session, members }: ScopeServices<Members>): Promise<void> {
    session.requests.close();
    for (const member of Object.values(members)) await member.stop();
    await Promise.all(Object.values(members).map((member) => member.drain()));
    await this.#parts.settleRecords();
  }
}
