import { Notifier, ValueNotifier } from '#base/notifier.ts';
import { pause } from '#base/pause.ts';
import type { Database, DatabaseAccess } from '#platform/database.ts';
import { isPageAtRest } from '#platform/page-rest.ts';
import { StoreError } from '#platform/store-error.ts';
import { foldLog } from '../database/fold-log.ts';
import { overwriteRow } from '../database/rows.ts';
import type { RecordCommit } from './commit-records.ts';
import { type RecordEntity, type RowMarks, recordKey, recordToRow } from './record-entity.ts';
import { claimedKey, putMeta, unclaim } from './record-meta.ts';
import { type PackedRecords, type RecordPiece, recordsInPiece } from './record-pieces.ts';
import {
  type EarlierRecords,
  putStored,
  type RecordMap,
  type ScopeRecords,
  scopeRecords,
  showBodies,
  showBody,
  withDependents,
} from './scope-records.ts';
import { checkSearchIndex, refreshSearchRows } from './search-index.ts';
import type { PulledAnswer } from './take-in-answer.ts';

const noRecords: RecordMap = new Map();
const restBetweenNewsMs = 2000;

export interface RecordsJobOptions {
  /** Screens hear of it with the next `tellWaitingNews`. */
  readonly isToldLater?: boolean;
  /** Records that the job removes, unless it gives them. */
  readonly mayGo?: readonly Pick<RecordEntity, 'id'>[];
}

/** Writes records of one scope within a transaction. */
export interface RecordWriter {
  readonly transaction: DatabaseAccess;
  put(records: readonly RecordEntity[], marks?: RowMarks): Promise<void>;
  /** Says that the record's row was changed or removed by other means. */
  touch(id: string): void;
}

/**
 * The records of every account scope: kept in the database, read from memory. Memory follows a
 * transaction only once that is through, so nobody sees what may still fail.
 */
export class RecordStore {
  readonly database: Database;
  readonly now: () => number;
  /** Rises after each change of records. */
  readonly revision = new ValueNotifier(0);
  /** Tells that a command waits to be sent: also a guest's, whose card may still be open in an account. */
  readonly pushWanted = new Notifier();
  /** Closed to writes: what earlier versions kept there could not be brought over. */
  readonly readOnlyScopes = new Set<string>();
  #claimedScopes = new Set<string>();
  #changesUnderWay = 0;
  #hasNews = false;
  /** The log still has the words of something that was deleted for good. */
  #hasPurged = false;
  #toldAtMs = 0;
  /** Records whose words the search index has yet to learn. */
  readonly #unindexed = new Map<string, Set<string>>();
  #scopes = new Map<string, ScopeRecords>();

  constructor(database: Database, now: () => number) {
    this.database = database;
    this.now = now;
  }

  async loadAllRecords(): Promise<void> {
    const [scopes, claimed] = await Promise.all([
      storedScopes(this.database),
      this.database.query('SELECT scope FROM records_v3_meta WHERE key=?', [claimedKey]),
    ]);
    this.#scopes = scopes;
    this.#claimedScopes = new Set(claimed.map(({ scope }) => String(scope)));
    void checkSearchIndex(this);
    this.revision.value += 1;
  }

  /** Those that have records. */
  get scopes(): readonly string[] {
    return [...this.#scopes.keys()];
  }

  isScopeWritable(scope: string): boolean {
    return !this.readOnlyScopes.has(scope);
  }

  refuseIfClosed(scope: string): void {
    if (!this.isScopeWritable(scope)) throw new StoreError('database', 'read_only');
  }

  /** Whether all records of the scope were claimed, and none was written since. */
  isClaimed(scope: string): boolean {
    return this.#claimedScopes.has(scope);
  }

  /** Remembers that all records of the scope are claimed, as they were at a revision of the store. */
  async markClaimed(scope: string, revision: number): Promise<void> {
    const isMarked = await this.database.transaction(async (transaction) => {
      // The database may have a change already of which memory is yet to hear.
      if (this.revision.value !== revision || this.#changesUnderWay > 0) return false;
      await putMeta(transaction, scope, claimedKey, true);
      return true;
    });
    if (isMarked) this.#claimedScopes.add(scope);
  }

  /** Has the records of the scope looked through again when an account signs in. */
  async markUnclaimed(scope: string): Promise<void> {
    this.#claimedScopes.delete(scope);
    await this.database.batch([unclaim(scope)]);
  }

  /** Drops all that memory holds of a scope whose rows were deleted. */
  forgetScope(scope: string): void {
    this.#scopes.delete(scope);
    this.#unindexed.delete(scope);
    this.#claimedScopes.delete(scope);
    this.readOnlyScopes.delete(scope);
    this.revision.value += 1;
  }

  /** The records as readers see them. */
  loadedRecords(scope: string): RecordMap {
    return this.#scopes.get(scope)?.loaded ?? noRecords;
  }

  /**
   * The records that are others than at the last call, as they were then. At the first call nothing
   * is known of that.
   */
  takeEarlier(scope: string): EarlierRecords | undefined {
    const records = this.#scopes.get(scope);
    const earlier = records?.earlier;
    if (records) records.earlier = new Map();
    return earlier;
  }

  loadedRecordInScope(scope: string, id: string): RecordEntity | undefined {
    return this.loadedRecords(scope).get(id);
  }

  /**
   * Keeps records together with the command that tells the server. Fails in a scope that is closed
   * to writes.
   */
  async commitRecords(scope: string, commit: RecordCommit): Promise<void> {
    this.refuseIfClosed(scope);
    await this.changeRecords('commitRecords', scope, commit);
    this.pushWanted.notify();
  }

  /** The same for many changes, in one message to the database. */
  async commitAll(
    scope: string,
    commits: readonly RecordCommit[],
    options?: RecordsJobOptions,
  ): Promise<void> {
    this.refuseIfClosed(scope);
    await this.changeRecords('commitAll', scope, { commits }, options);
    this.pushWanted.notify();
  }

  /**
   * Has a job write records, in one message there and one back: each answer waits until the page has
   * drawn its frame. The job gives the records that it changed, as they are stored then.
   */
  async changeRecords(
    job: string,
    scope: string,
    change: object,
    { isToldLater = false, mayGo = [] }: RecordsJobOptions = {},
  ): Promise<void> {
    const ids = new Set(mayGo.map(({ id }) => id));
    this.#changesUnderWay += 1;
    try {
      const stored = unpacked(await this.database.change(job, scope, change, this.now()));
      for (const { id } of stored) ids.add(id);
      if (ids.size === 0) return;
      this.#take(scope, ids, stored);
    } finally {
      this.#changesUnderWay -= 1;
    }
    if (isToldLater) this.#hasNews = true;
    else this.#tellNews();
  }

  /**
   * Takes in what the server says of changes, and gives the records that are others now. Screens
   * hear of them with the next `tellWaitingNews`.
   */
  async takeInAnswer(
    scope: string,
    body: Uint8Array,
  ): Promise<PulledAnswer & { readonly records: readonly RecordEntity[] }> {
    const { rows, latePayloads, ...answer } = await this.database.change<
      PulledAnswer & PackedRecords
    >('takeInAnswer', scope, { body }, this.now());
    const records = unpacked({ rows, latePayloads });
    if (records.length > 0) {
      this.#take(scope, new Set(records.map(({ id }) => id)), records);
      this.#hasNews = true;
    }
    return { ...answer, records };
  }

  /** Lets screens look at records that came and weren't told of yet. */
  tellWaitingNews({ isMoreComing = false } = {}): void {
    // Each screen would look anew at each piece of a long pull, and a list under a finger falter.
    const canWait = !isPageAtRest() || this.now() - this.#toldAtMs < restBetweenNewsMs;
    if (this.#hasNews && !(isMoreComing && canWait)) this.#tellNews();
  }

  #tellNews(): void {
    this.#hasNews = false;
    this.#toldAtMs = this.now();
    this.revision.value += 1;
    for (const [scope, ids] of this.#unindexed) void refreshSearchRows(this.database, scope, ids);
    this.#unindexed.clear();
    if (this.#hasPurged) void foldLog(this.database);
    this.#hasPurged = false;
  }

  /** Writes a record that no command speaks of. */
  putRecordRow(scope: string, record: RecordEntity, marks?: RowMarks): Promise<void> {
    return this.writeRecords(scope, ({ put }) => put([record], marks));
  }

  /** Takes in what changed in the database by other means. */
  async reloadRecords(scope: string, ids: readonly string[]): Promise<void> {
    if (ids.length > 0)
      await this.writeRecords(scope, async ({ touch }) => {
        ids.forEach(touch);
      });
  }

  /** Writes records and all else that `work` does, as one. */
  async writeRecords<T>(scope: string, work: (writer: RecordWriter) => Promise<T>): Promise<T> {
    const ids = new Set<string>();
    const { result, read } = await this.database.transaction(async (transaction) => {
      const result = await work({
        transaction,
        put: (records, marks) => {
          for (const { id } of records) ids.add(id);
          const rows = records.map((record) => recordToRow(scope, record, marks));
          return transaction.batch(rows.map((row) => overwriteRow('records_v3', recordKey, row)));
        },
        touch: (id) => void ids.add(id),
      });
      if (this.isClaimed(scope)) await transaction.batch([unclaim(scope)]);
      const read = await transaction.ask<PackedRecords>('readRecords', scope, [...ids]);
      return { result, read: unpacked(read) };
    });
    this.#take(scope, ids, read);
    this.#tellNews();
    return result;
  }

  /** Shows records as they were read after a change; those that are missing have gone. */
  #take(scope: string, ids: ReadonlySet<string>, read: readonly RecordEntity[]): void {
    this.#claimedScopes.delete(scope);
    this.#hasPurged ||= read.some(({ lifecycle }) => lifecycle === 'purged');
    const records = this.#recordsOf(scope);
    const rows = new Map(read.map((record) => [record.id, record]));
    for (const id of ids) putStored(records, id, rows.get(id));
    const unindexed = this.#unindexed.get(scope) ?? new Set();
    this.#unindexed.set(scope, unindexed);
    for (const id of withDependents(records, ids)) {
      showBody(records, id);
      unindexed.add(id);
    }
  }

  #recordsOf(scope: string): ScopeRecords {
    let records = this.#scopes.get(scope);
    if (!records) {
      records = scopeRecords();
      this.#scopes.set(scope, records);
    }
    return records;
  }
}

const unpacked = (packed: PackedRecords): readonly RecordEntity[] =>
  recordsInPiece(packed).map(([, record]) => record);

/** The records of all scopes. Damaged ones stay in the database as they are. */
async function storedScopes({ ask }: Database): Promise<Map<string, ScopeRecords>> {
  const scopes = new Map<string, ScopeRecords>();
  let coming: Promise<RecordPiece> | undefined = ask('recordPiece', 0);
  while (coming) {
    const piece: RecordPiece = await coming;
    coming = piece.next === undefined ? undefined : ask('recordPiece', piece.next);
    // Nobody may wait for it any more when it fails.
    coming?.catch(() => {});
    // The worker has to hear of it before the page is busy.
    if (coming) await pause();
    for (const [scope, record] of await readPiece(ask, piece)) {
      const records = scopes.get(scope) ?? scopeRecords();
      scopes.set(scope, records);
      putStored(records, record.id, record);
    }
  }
  for (const records of scopes.values()) showBodies(records);
  return scopes;
}

async function readPiece(
  ask: Database['ask'],
  piece: RecordPiece,
): Promise<ReturnType<typeof recordsInPiece>> {
  try {
    return recordsInPiece(piece);
  } catch {
    return recordsInPiece(await ask('readablePiece', piece.after));
  }
}
