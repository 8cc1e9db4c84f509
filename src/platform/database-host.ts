import type { Sqlite3Static, Database as SqliteDatabase } from '@sqlite.org/sqlite-wasm';
import { connectionTo } from './connection-to.ts';
import { isDamage } from './copy-readable.ts';
import type { DatabaseJobs, Row, SqlValue, Statement } from './database.ts';
import type { StoreErrorCode } from './store-error.ts';

/** An error loses its class on the way between threads, so failures travel as values. */
export type Outcome<T> =
  { readonly value: T } | { readonly failure: StoreErrorCode; readonly detail: string };

/** The open database on its own thread: each call is through before the next one begins. */
export interface DatabaseHost {
  query(sql: string, args?: readonly SqlValue[]): Outcome<Row[]>;
  /** Inside a transaction the statements join it, otherwise they are one of their own. */
  batch(statements: readonly Statement[]): Outcome<void>;
  rollBack(): Outcome<void>;
  ask(job: string, args: readonly unknown[]): Outcome<unknown>;
  /** Like `ask`, for jobs that write: a transaction as `batch` is one. */
  change(job: string, args: readonly unknown[]): Outcome<unknown>;
  close(): Outcome<void>;
}

/** What is done about a damaged file. */
export interface DamageCare {
  /** Has the next start do what `replace` does. */
  announce(): void;
  /** Gives the damaged database with its first page, without which nothing in it can be found. */
  withFirstPage(damaged: SqliteDatabase): SqliteDatabase;
  /** Gives a database with all that can be read of the damaged one, which it closes. */
  replace(damaged: SqliteDatabase): SqliteDatabase;
}

interface HostParts {
  readonly sqlite3: Sqlite3Static;
  readonly database: SqliteDatabase;
  readonly jobs: DatabaseJobs;
  /** SQLite calls a full disk an I/O error; whoever writes the files knows better. */
  readonly fileError?: () => StoreErrorCode | undefined;
  readonly care?: DamageCare;
  readonly release?: () => void;
}

export function databaseHost(parts: HostParts): DatabaseHost {
  const { sqlite3, jobs, fileError, care, release } = parts;
  let { database } = parts;
  let connection = connectionTo(database);
  function use(other: SqliteDatabase): void {
    database = other;
    connection = connectionTo(other);
  }

  const inTransaction = () => sqlite3.capi.sqlite3_get_autocommit(database) === 0;

  /** After a full disk SQLite has rolled back by itself, and refuses to do it again. */
  function rollBack(): void {
    if (inTransaction()) connection.run('ROLLBACK');
  }

  function attempt<T>(work: () => T): Outcome<T> {
    fileError?.();
    try {
      return { value: work() };
    } catch (error) {
      const code = error instanceof sqlite3.SQLite3Error ? error.resultCode & 0xff : undefined;
      const full = code === sqlite3.capi.SQLITE_FULL;
      const failure = full ? 'full' : (fileError?.() ?? (isDamage(error) ? 'damaged' : 'failed'));
      if (failure === 'damaged') care?.announce();
      return { failure, detail: error instanceof Error ? error.message : String(error) };
    }
  }

  /** What only reads is asked once more where the file turns out to be damaged. */
  function attemptToRead<T>(read: () => T): Outcome<T> {
    const outcome = attempt(read);
    const isDamaged = 'failure' in outcome && outcome.failure === 'damaged';
    if (!care || !isDamaged || inTransaction()) return outcome;
    const replaced = attempt(() => {
      use(care.withFirstPage(database));
      use(care.replace(database));
    });
    const again = attempt(read);
    // Where there is no room for a copy, people can make some.
    return 'failure' in again && 'failure' in replaced ? replaced : again;
  }

  function asOne<T>(work: () => T): T {
    if (inTransaction()) return work();
    connection.run('BEGIN IMMEDIATE');
    try {
      const result = work();
      connection.run('COMMIT');
      return result;
    } catch (error) {
      rollBack();
      throw error;
    }
  }

  function runJob(job: string, args: readonly unknown[]): unknown {
    const work = jobs[job];
    if (!work) throw new Error(`no such job: ${job}`);
    return work(connection, ...(args as never[]));
  }

  return {
    query: (sql, args) => attemptToRead(() => connection.query(sql, args)),
    batch: (statements) =>
      attempt(() =>
        asOne(() => {
          for (const { sql, args } of statements) connection.run(sql, args);
        }),
      ),
    rollBack: () => attempt(rollBack),
    ask: (job, args) => attemptToRead(() => runJob(job, args)),
    change: (job, args) => attempt(() => asOne(() => runJob(job, args))),
    close: () =>
      attempt(() => {
        database.close();
        release?.();
      }),
  };
}
