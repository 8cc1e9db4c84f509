import type { SAHPoolUtil, Sqlite3Static } from '@sqlite.org/sqlite-wasm';
import { databasesFolder } from './database.ts';

/** Each file begins with the name that SQLite knows it by, and its content comes after that. */
const headBytes = 4096;
/** What a write-ahead log begins with. */
const logMark = [0x37, 0x7f, 0x06];

/**
 * The library tries out the browser on a file that it makes and deletes each time. A full disk would
 * refuse that, and nothing kept could be opened, so here the file stays.
 */
function keepTrialFile(): void {
  const folders = FileSystemDirectoryHandle.prototype;
  const { getFileHandle, removeEntry } = folders;
  const isTrial = (name: string) => name.startsWith('.opfs-sahpool-sync-check');
  folders.getFileHandle = function (name, options) {
    return getFileHandle.call(this, isTrial(name) ? '.sync-check' : name, options);
  };
  folders.removeEntry = async function (name, options) {
    if (!isTrial(name)) await removeEntry.call(this, name, options);
  };
}

/** Gives a file its name back if that was damaged: it is the database, or its log. */
function ensureName(file: FileSystemSyncAccessHandle, databaseName: string): void {
  const head = new Uint8Array(headBytes + logMark.length);
  if (file.read(head, { at: 0 }) < head.length) return;
  const name = new TextDecoder().decode(head.subarray(0, head.indexOf(0)));
  if (/^\/[\w.-]+$/.test(name)) return;
  const isLog = logMark.every((byte, place) => byte === head[headBytes + place]);
  head.fill(0);
  new TextEncoder().encodeInto(`/${databaseName}${isLog ? '-wal' : ''}`, head);
  file.write(head.subarray(0, headBytes), { at: 0 });
}

/** The library empties each file whose name it can't read, and all that is kept would be gone. */
function keepNamelessFiles(databaseName: string): void {
  const files = FileSystemFileHandle.prototype;
  const { createSyncAccessHandle } = files;
  files.createSyncAccessHandle = async function () {
    const file = await createSyncAccessHandle.call(this);
    ensureName(file, databaseName);
    return file;
  };
}

type PoolOptions = Parameters<Sqlite3Static['installOpfsSAHPoolVfs']>[0];

/** Opens the browser's private files in which SQLite keeps a database of that name. */
export function openDatabaseFiles(
  sqlite3: Sqlite3Static,
  databaseName: string,
): Promise<SAHPoolUtil> {
  keepTrialFile();
  keepNamelessFiles(databaseName);
  return sqlite3.installOpfsSAHPoolVfs({
    name: 'tessavel',
    directory: databasesFolder,
    verbosity: 1,
    // Without this a failed start deletes the files that it could not open.
    preserveOnInitFailure: true,
    forceReinitIfPreviouslyFailed: true,
  } as PoolOptions);
}
