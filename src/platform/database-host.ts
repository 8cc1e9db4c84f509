import type { Sqlite3Static, Database as SqliteDatabase } from '@sqlite.org/sqlite-wasm';
import type { Connection, DatabaseJobs, Row, SqlValue, Statement } from './database.ts';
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
  close(): Outcome<void>;
}

interface HostParts {
  readonly sqlite3: Sqlite3Static;
  readonly database: SqliteDatabase;
  readonly jobs: DatabaseJobs;
  /** SQLite calls a full disk an I/O error; whoever writes the files knows better. */
  readonly fileError?: () => StoreErrorCode | undefined;
  readonly release?: () => void;
}

export function databaseHost(parts: HostParts): DatabaseHost {
  const { sqlite3, database, jobs, fileError, release } = parts;
  const connection: Connection = {
    query: (sql, args = []) =>
      database.exec({ sql, bind: args, rowMode: 'object', returnValue: 'resultRows' }) as Row[],
    run(sql, args = []) {
      database.exec({ sql, bind: args });
    },
  };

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
      const failure = full ? 'full' : (fileError?.() ?? 'failed');
      return { failure, detail: error instanceof Error ? error.message : String(error) };
    }
  }

  return {
    query: (sql, args) => attempt(() => connection.query(sql, args)),
    batch: (statements) =>
      attempt(() => {
        const alone = !inTransaction();
        if (alone) connection.run('BEGIN IMMEDIATE');
        try {
          for (const { sql, args } of statements) connection.run(sql, args);
          if (alone) connection.run('COMMIT');
        } catch (error) {
          if (alone) rollBack();
          throw error;
        }
      }),
    rollBack: () => attempt(rollBack),
    ask: (job, args) =>
      attempt(() => {
        const work = jobs[job];
        if (!work) throw new Error(`no such job: ${job}`);
        return work(connection, ...(args as never[]));
      }),
    close: () =>
      attempt(() => {
        database.close();
        release?.();
      }),
  };
}
