import sqlite3InitModule, {
  type Sqlite3Static,
  type Database as SqliteDatabase,
} from '@sqlite.org/sqlite-wasm';
import { expose, transfer } from 'comlink';
import { pause } from '#base/pause.ts';
import { connectionTo } from './connection-to.ts';
import { copyReadable, type FinishCopy, isDamage, tableCountOf } from './copy-readable.ts';
import { type DatabaseJobs, memoryName } from './database.ts';
import { openDatabaseFiles } from './database-files.ts';
import { type DamageCare, type DatabaseHost, databaseHost, type Outcome } from './database-host.ts';
import { withFirstPageOf } from './first-page.ts';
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

/** For the copy of a damaged database and its logs. */
const spareFiles = 3;

/**
 * The pool can't rename files, so a number in the name decides: the newest of them counts. An empty
 * one waits for all that can be read of the one before it, which goes then.
 */
async function openHost(
  sqlite3: Sqlite3Static,
  fileName: string,
  { jobs, finishCopy, ahead }: ServedParts,
): Promise<DatabaseHost> {
  if (fileName === memoryName)
    return databaseHost({ sqlite3, database: new sqlite3.oo1.DB(memoryName), jobs });
  const pool = await openDatabaseFiles(sqlite3, fileName);
  const names = pool.getFileNames();
  // A full disk has no room for them, and may never need them.
  await pool.reserveMinimumCapacity(names.length + spareFiles).catch(() => {});
  const pathOf = (copy: number) => (copy === 0 ? `/${fileName}` : `/${fileName}.${copy}`);
  /** Logs belong to the copy whose name they begin with. */
  const copyOf = (path: string) =>
    path.startsWith(`/${fileName}.`) ? Number.parseInt(path.slice(fileName.length + 2), 10) : 0;
  let copy = Math.max(0, ...names.map(copyOf));

  function open(path: string): SqliteDatabase {
    const database = new pool.OpfsSAHPoolDb(path);
    // The files are held by this worker alone. Said so, SQLite needs no shared memory for a
    // write-ahead log, and a commit takes a tenth of the time.
    database.exec('PRAGMA locking_mode=EXCLUSIVE');
    // What is deleted can't be read in the file any more.
    database.exec('PRAGMA secure_delete=ON');
    return database;
  }

  function withFirstPage(damaged: SqliteDatabase): SqliteDatabase {
    if (tableCountOf(damaged) !== undefined) return damaged;
    const path = damaged.filename;
    damaged.close();
    const fresh = new sqlite3.oo1.DB(memoryName);
    jobs[ahead.job]?.(connectionTo(fresh));
    const mended = withFirstPageOf(fresh, pool.exportFile(path));
    fresh.close();
    if (mended) pool.importDb(path, mended);
    return open(path);
  }

  /** Leaves one of the two open: the copy, or the damaged one if it can't be copied. */
  function fill(empty: SqliteDatabase, damaged: SqliteDatabase): SqliteDatabase {
    try {
      // So that each page is written once.
      empty.exec('PRAGMA cache_size=-65536');
      copyReadable(damaged, empty, finishCopy);
      empty.exec('PRAGMA journal_mode=WAL');
    } catch (error) {
      empty.close();
      throw error;
    }
    damaged.close();
    return empty;
  }

  /** A damaged file that was read would keep for good what is deleted from now on. */
  function removeEarlier(database: SqliteDatabase): SqliteDatabase {
    const earlier = pool
      .getFileNames()
      .filter((path) => path.startsWith(`/${fileName}`) && copyOf(path) < copy);
    if (earlier.length === 0) return database;
    // Only a file that was closed is certain to have reached the disk.
    database.close();
    for (const path of earlier) pool.unlink(path);
    return open(pathOf(copy));
  }

  let database = open(pathOf(copy));
  if (copy > 0 && tableCountOf(database) === 0) {
    const damaged = withFirstPage(open(pathOf(copy - 1)));
    try {
      database = fill(database, damaged);
    } catch (error) {
      // There may be no room for a copy while all that is needed can still be read.
      console.warn(`The damaged database has to do: ${error}`);
      database = damaged;
      copy -= 1;
    }
  }
  database = removeEarlier(database);
  const care: DamageCare = {
    announce() {
      try {
        open(pathOf(copy + 1)).close();
      } catch {
        // Then the start that meets the damage makes the copy.
      }
    },
    withFirstPage,
    replace(damaged) {
      const filled = fill(open(pathOf(copy + 1)), damaged);
      copy += 1;
      return removeEarlier(filled);
    },
  };
  return databaseHost({
    sqlite3,
    database,
    jobs,
    fileError: takeFileError,
    care,
    release: () => void pool.pauseVfs(),
  });
}

/** Bytes that a job gives go over to the page as they are; to copy them would keep it busy. */
function movingBytes(outcome: Outcome<unknown>): Outcome<unknown> {
  const members = 'value' in outcome ? Object.values(outcome.value ?? {}) : [];
  const bytes = members.filter((member) => member instanceof Uint8Array);
  return transfer(
    outcome,
    bytes.map(({ buffer }) => buffer),
  );
}

interface ServedParts {
  readonly jobs: DatabaseJobs;
  readonly finishCopy: FinishCopy;
  /** What the page's head has opened before the page itself asks, and the job that comes first. */
  readonly ahead: { readonly fileName: string; readonly job: string };
}

/** A page that was just left keeps its files until it has written what it was at. */
const longestHoldMs = 3000;
const holdPauseMs = 100;

/** Makes this worker the keeper of one database in the browser's private files. */
export function serveDatabase(parts: ServedParts): void {
  let host: DatabaseHost;
  const loading = loadSqlite();
  // Whoever opens the database hears of a failure.
  loading.catch(() => {});
  async function open(
    fileName: string,
    giveUpMs = performance.now() + longestHoldMs,
  ): Promise<Outcome<void>> {
    try {
      host = await openHost(await loading, fileName, parts);
      return { value: undefined };
    } catch (error) {
      const code = takeFileError() ?? (isDamage(error) ? 'damaged' : storeErrorCode(error));
      if (code === 'in_use' && performance.now() < giveUpMs) {
        await pause(holdPauseMs);
        return open(fileName, giveUpMs);
      }
      return { failure: code, detail: error instanceof Error ? error.message : String(error) };
    }
  }

  let openedAhead: Promise<boolean> | undefined;
  async function openAhead({ fileName, job }: ServedParts['ahead']): Promise<boolean> {
    // Whoever asks later tries again, and hears of a failure.
    if ('failure' in (await open(fileName))) return false;
    host.query('PRAGMA journal_mode=WAL');
    host.change(job, []);
    return true;
  }
  addEventListener('message', ({ data }) => {
    if (data === 'open ahead') openedAhead = openAhead(parts.ahead);
  });

  const served: ServedDatabase = {
    async open(fileName) {
      const isOpen = fileName === parts.ahead.fileName && (await openedAhead);
      return isOpen ? { value: undefined } : open(fileName);
    },
    query: (sql, args) => host.query(sql, args),
    batch: (statements) => host.batch(statements),
    rollBack: () => host.rollBack(),
    ask: (job, args) => movingBytes(host.ask(job, args)),
    change: (job, args) => movingBytes(host.change(job, args)),
    close: () => host.close(),
  };
  expose(served);
}
