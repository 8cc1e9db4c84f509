import sqlite3InitModule from '@sqlite.org/sqlite-wasm';
import type { Database, DatabaseJobs } from './database.ts';
import { databaseHost } from './database-host.ts';
import { queuedDatabase } from './queued-database.ts';

interface MemoryDatabaseOptions {
  readonly jobs?: DatabaseJobs;
  /** The bytes of a database file to begin with. */
  readonly file?: Uint8Array;
}

/** A database that lives as long as the process: for tests and tools. */
export async function openMemoryDatabase(options: MemoryDatabaseOptions = {}): Promise<Database> {
  const { jobs = {}, file } = options;
  const sqlite3 = await sqlite3InitModule();
  const { capi, wasm } = sqlite3;
  const database = new sqlite3.oo1.DB(':memory:');
  if (file) {
    const bytes = wasm.allocFromTypedArray(new Uint8Array(file));
    const flags = capi.SQLITE_DESERIALIZE_FREEONCLOSE | capi.SQLITE_DESERIALIZE_RESIZEABLE;
    database.checkRc(
      capi.sqlite3_deserialize(database, 'main', bytes, file.length, file.length, flags),
    );
  }
  return queuedDatabase(databaseHost({ sqlite3, database, jobs }));
}
