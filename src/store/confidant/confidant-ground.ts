import type { ApiClient } from '#backend/account/client/api-client.ts';
import { runAuthorized, type SessionScope } from '#backend/account/scope/session-scope.ts';
import { Notifier } from '#base/notifier.ts';
import type { Network } from '#platform/network.ts';
import type { RecordRepository } from '../readings/record-repository.ts';
import { isPurged, type RecordEntity } from '../records/record-entity.ts';
import type { RecordStore } from '../records/record-store.ts';
import type { SyncEngine } from '../sync/sync-engine.ts';
import { SyncStateError } from '../sync/sync-errors.ts';
import type { SyncParts } from '../sync/sync-parts.ts';
import { SyncPassToken } from '../sync/sync-pass-token.ts';

interface GroundParts {
  readonly session: SessionScope;
  readonly repository: RecordRepository;
  readonly sync: SyncEngine;
  readonly syncParts: SyncParts;
  readonly network: Network;
}

/** What all work on questions stands on, for one account. */
export class ConfidantGround {
  readonly session: SessionScope;
  readonly repository: RecordRepository;
  readonly sync: SyncEngine;
  /** With these the sync sends single records and files. */
  readonly syncParts: SyncParts;
  readonly network: Network;
  /** Tells that a question went wrong for its writer. */
  readonly trouble = new Notifier();
  readonly #running = new Set<Promise<unknown>>();

  constructor({ session, repository, sync, syncParts, network }: GroundParts) {
    this.session = session;
    this.repository = repository;
    this.sync = sync;
    this.syncParts = syncParts;
    this.network = network;
  }

  get api(): ApiClient {
    return this.syncParts.client;
  }

  get store(): RecordStore {
    return this.repository.store;
  }

  get isOnline(): boolean {
    return this.network.isThere.value;
  }

  now(): number {
    return Math.floor(this.store.now());
  }

  /** What a piece of work holds on to: it ends when somebody else is signed in. */
  token(): SyncPassToken {
    return new SyncPassToken(this.session);
  }

  /** Asks the backend for the token's account. */
  call<T>(token: SyncPassToken, action: (accessToken: string) => Promise<T>): Promise<T> {
    return token.during(runAuthorized(token, action));
  }

  /** A task that has to come to its end before the account's services are gone. */
  run<T>(task: () => Promise<T>): Promise<T> {
    const running = task();
    const end = running.catch(() => {});
    this.#running.add(end);
    void end.then(() => this.#running.delete(end));
    return running;
  }

  /** The same where nobody waits for it: what fails is found again by what is stored. */
  runQuietly(task: () => Promise<unknown>): void {
    this.run(task).catch(() => {});
  }

  async drain(): Promise<void> {
    while (this.#running.size > 0) await Promise.all(this.#running);
  }
}

/** A record that is kept here, and not deleted for good. */
export function requireActiveRecord(store: RecordStore, scope: string, id: unknown): RecordEntity {
  const record = store.loadedRecordInScope(scope, String(id));
  if (!record || isPurged(record)) throw new SyncStateError('record_unavailable');
  return record;
}
