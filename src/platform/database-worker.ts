import sqlite3InitModule, { type SAHPoolUtil, type Sqlite3Static } from '@sqlite.org/sqlite-wasm';
import { expose } from 'comlink';
import type { DatabaseJobs } from './database.ts';
import { type DatabaseHost, databaseHost, type Outcome } from './database-host.ts';
import { type StoreErrorCode, storeErrorCode } from './store-error.ts';

export interface ServedDatabase extends DatabaseHost {
  /** Comes before every other call. */
  open(fileName: string): Promise<Outcome<void>>;
}

/** What went wrong with the files since somebody last asked. */
let fileFailure: unknown;

function noteFileFailure(...texts: readonly unknown[]): void {
  fileFailure = texts.find((text) => text instanceof Error || text instanceof DOMException);
}

function takeFileError(): StoreErrorCode | undefined {
  const failure = fileFailure;
  fileFailure = undefined;
  if (failure === undefined) return undefined;
  // Where there is no more room, some browsers write less than they were given and say nothing.
  const isShortWrite = failure instanceof Error && failure.message.includes('write() failure');
  return isShortWrite ? 'full' : storeErrorCode(failure);
}

function loadSqlite(): Promise<Sqlite3Static> {
  const silent = () => {};
  Object.assign(globalThis, {
    sqlite3ApiConfig: {
      error: noteFileFailure,
      warn: silent,
      log: silent,
      debug: silent,
      // These want shared memory, which needs headers that a plain host doesn't send.
      disable: { vfs: { opfs: true, 'opfs-wl': true, kvvfs: true } },
    },
  });
  return sqlite3InitModule();
}

async function openHost(
  sqlite3: Sqlite3Static,
  fileName: string,
  jobs: DatabaseJobs,
): Promise<DatabaseHost> {
  const pool = await openPool(sqlite3);
  const database = new pool.OpfsSAHPoolDb(`/${fileName}`);
  // The files are held by this worker alone. Said so, SQLite needs no shared memory for a
  // write-ahead log, and a commit takes a tenth of the time.
  database.exec('PRAGMA locking_mode=EXCLUSIVE');
  const release = () => void pool.pauseVfs();
  return databaseHost({ sqlite3, database, jobs, fileError: takeFileError, release });
}

/** Makes this worker the keeper of one database in the browser's private files. */
export function serveDatabase(jobs: DatabaseJobs): void {
  let host: DatabaseHost;
  const loading = loadSqlite();
  // Whoever opens the database hears of a failure.
  loading.catch(() => {});
  const served: ServedDatabase = {
    async open(fileName) {
      try {
        host = await openHost(await loading, fileName, jobs);
        return { value: undefined };
      } catch (error) {
        const code = takeFileError() ?? storeErrorCode(error);
        return { failure: code, detail: error instanceof Error ? error.message : String(error) };
      }
    },
    query: (sql, args) => host.query(sql, args),
    batch: (statements) => host.batch(statements),
    rollBack: () => host.rollBack(),
    ask: (job, args) => host.ask(job, args),
    close: () => host.close(),
  };
  expose(served);
}

type PoolOptions = Parameters<Sqlite3Static['installOpfsSAHPoolVfs']>[0];

function openPool(sqlite3: Sqlite3Static): Promise<SAHPoolUtil> {
  return sqlite3.installOpfsSAHPoolVfs({
    name: 'tessavel',
    directory: '/databases',
    verbosity: 1,
    // Without this a failed start deletes the files that it could not open.
    preserveOnInitFailure: true,
  } as PoolOptions);
}
