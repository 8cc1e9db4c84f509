import { Notifier, ValueNotifier } from '#base/notifier.ts';
import type { Database, DatabaseAccess, Statement } from '#platform/database.ts';
import { StoreError } from '#platform/store-error.ts';
import { overwriteRow } from '../database/rows.ts';
import { queueOutboxCommand } from './outbox.ts';
import type { RecordCommand } from './record-command.ts';
import {
  isPurged,
  type RecordEntity,
  type RowMarks,
  recordKey,
  recordsInText,
  recordToRow,
} from './record-entity.ts';
import type { RecordPiece } from './record-jobs.ts';
import { putMeta } from './record-meta.ts';
import {
  materializeBody,
  type RecordMap,
  type ScopeRecords,
  scopeRecords,
  updateDependencyIndex,
  withDependents,
} from './scope-records.ts';
import { checkSearchIndex, refreshSearchRows } from './search-index.ts';
import { guestScope } from './user-scope.ts';

const noRecords: RecordMap = new Map();

/** Stands in the meta of a scope until one of its records is written. */
const claimedKey = 'all_claimed';
const unclaim = (scope: string): Statement => ({
  sql: 'DELETE FROM records_v3_meta WHERE scope=? AND key=?',
  args: [scope, claimedKey],
});

/** Writes records of one scope within a transaction. */
export interface RecordWriter {
  readonly transaction: DatabaseAccess;
  put(records: readonly RecordEntity[], marks?: RowMarks): Promise<void>;
  /** Says that the record's row was changed or removed by other means. */
  touch(id: string): void;
}

/** One change: all of it is kept, or nothing. */
export interface RecordCommit {
  readonly records: readonly RecordEntity[];
  readonly command: RecordCommand;
  /** Commands that tell of one record each, by the "id" in their payload. */
  readonly followUps?: readonly RecordCommand[] | undefined;
  readonly alongside?: readonly Statement[] | undefined;
}

/** The state of records after some were read anew, before anybody sees it. */
interface Reread {
  readonly rows: ReadonlyMap<string, RecordEntity>;
  /** Of these and all that is put together from them; nothing stands for a record that is gone. */
  readonly shown: ReadonlyMap<string, RecordEntity | undefined>;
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
  /** Tells that a command of an account waits to be sent. */
  readonly pushWanted = new Notifier();
  /** Closed to writes: what earlier versions kept there could not be brought over. */
  readonly readOnlyScopes = new Set<string>();
  #claimedScopes = new Set<string>();
  #scopes = new Map<string, ScopeRecords>();

  constructor(database: Database, now: () => number) {
    this.database = database;
    this.now = now;
  }

  async loadAllRecords(): Promise<void> {
    const stored = await storedRecords(this.database);
    this.#scopes = new Map([...stored].map(([scope, records]) => [scope, scopeRecords(records)]));
    const claimed = await this.database.query('SELECT scope FROM records_v3_meta WHERE key=?', [
      claimedKey,
    ]);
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
      if (this.revision.value !== revision) return false;
      await putMeta(transaction, scope, claimedKey, true);
      return true;
    });
    if (isMarked) this.#claimedScopes.add(scope);
  }

  /** Drops all that memory holds of a scope whose rows were deleted. */
  forgetScope(scope: string): void {
    this.#scopes.delete(scope);
    this.#claimedScopes.delete(scope);
    this.readOnlyScopes.delete(scope);
    this.revision.value += 1;
  }

  /** The records as readers see them. */
  loadedRecords(scope: string): RecordMap {
    return this.#scopes.get(scope)?.loaded ?? noRecords;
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
    const { records, command, followUps = [], alongside = [] } = commit;
    await this.writeRecords(scope, async ({ transaction, put }) => {
      await refusePurged(transaction, scope, records);
      await put(records, { dirty: true, baseRevision: command.baseRevision });
      const notes = records.filter(({ kind }) => kind === 'note');
      await transaction.batch(notes.map((note) => noteRevision(scope, note, command.command)));
      await queueOutboxCommand(transaction, scope, command, records, this.now());
      for (const followUp of followUps) {
        const own = records.filter(({ id }) => id === followUp.payload.id);
        await queueOutboxCommand(transaction, scope, followUp, own, this.now());
      }
      await transaction.batch(alongside);
    });
    if (scope !== guestScope) this.pushWanted.notify();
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
    const { result, reread } = await this.database.transaction(async (transaction) => {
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
      return { result, reread: await this.#reread(transaction, scope, ids) };
    });
    this.#show(scope, ids, reread);
    const present = [...reread.shown.values()].filter((record) => record !== undefined);
    void refreshSearchRows(this.database, scope, reread.shown.keys(), present);
    return result;
  }

  async #reread(
    transaction: DatabaseAccess,
    scope: string,
    ids: ReadonlySet<string>,
  ): Promise<Reread> {
    const read = await transaction.ask<RecordEntity[]>('readRecords', scope, [...ids]);
    const rows = new Map(read.map((record) => [record.id, record]));
    const known = this.#recordsOf(scope);
    const raw = { get: (id: string) => (ids.has(id) ? rows.get(id) : known.raw.get(id)) };
    const shown = [...withDependents(known, ids)].map((id) => {
      const record = raw.get(id);
      return [id, record && materializeBody(raw, record)] as const;
    });
    return { rows, shown: new Map(shown) };
  }

  #show(scope: string, ids: ReadonlySet<string>, { rows, shown }: Reread): void {
    this.#claimedScopes.delete(scope);
    const records = this.#recordsOf(scope);
    for (const id of ids) {
      const record = rows.get(id);
      if (record) records.raw.set(id, record);
      else records.raw.delete(id);
      updateDependencyIndex(records, id, record);
    }
    for (const [id, record] of shown) {
      if (record) records.loaded.set(id, record);
      else records.loaded.delete(id);
    }
    this.revision.value += 1;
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

/** The records of all scopes. Damaged ones stay in the database as they are. */
async function storedRecords({ ask }: Database): Promise<ReadonlyMap<string, RecordEntity[]>> {
  function pieceAfter(row: number): Promise<RecordPiece> {
    const piece = ask<RecordPiece>('recordPiece', row);
    // Nobody may wait for it any more when it fails.
    piece.catch(() => {});
    return piece;
  }

  try {
    const scopes = new Map<string, RecordEntity[]>();
    let coming: Promise<RecordPiece> | undefined = pieceAfter(0);
    while (coming) {
      const { text, next }: RecordPiece = await coming;
      coming = next === undefined ? undefined : pieceAfter(next);
      for (const [scope, record] of recordsInText(text)) {
        const records = scopes.get(scope);
        if (records) records.push(record);
        else scopes.set(scope, [record]);
      }
    }
    return scopes;
  } catch {
    console.warn('The records are read one by one, since something among them is damaged');
    return ask('recordsRowByRow');
  }
}

/** What was deleted for good stays so, whoever still writes to it. */
async function refusePurged(
  transaction: DatabaseAccess,
  scope: string,
  records: readonly RecordEntity[],
): Promise<void> {
  const ids = records.filter((record) => !isPurged(record)).map(({ id }) => id);
  const stored = await transaction.ask<RecordEntity[]>('readRecords', scope, ids);
  if (stored.some(({ lifecycle }) => lifecycle === 'purged')) throw new Error('purged');
}

/** Every wording of a note is kept, numbered from 1. */
function noteRevision(scope: string, note: RecordEntity, author: string): Statement {
  const { body = '' } = note.payload;
  return {
    sql: `INSERT OR REPLACE INTO records_v3_revisions (scope, note_id, revision, body, created_at, author)
      SELECT ?1, ?2, COALESCE(MAX(revision), 0) + 1, ?3, ?4, ?5
      FROM records_v3_revisions WHERE scope=?1 AND note_id=?2`,
    args: [scope, note.id, String(body), note.updatedAt, author],
  };
}
