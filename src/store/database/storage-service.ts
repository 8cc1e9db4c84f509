import { pause } from '#base/pause.ts';
import { isUuidV4, randomUuidV4 } from '#base/uuid.ts';
import { comingDatabase } from '#platform/coming-database.ts';
import type { Database, DatabaseAccess } from '#platform/database.ts';
import type { Platform } from '#platform/platform.ts';
import { takeDatabaseWorker } from './database-worker.ts';
import { insertRow } from './rows.ts';
import { databaseFile, lossKey } from './schema.ts';

const retryAfterMs = 300;

/** Owns the app's one open database. */
export class StorageService {
  readonly database: Database;
  /** On a new device the start doesn't wait for the file, which is still being made. */
  readonly making: Promise<unknown> | undefined;

  constructor(database: Database, making?: Promise<unknown>) {
    this.database = database;
    this.making = making;
  }

  /** Lets the start wait for what it reads or writes, unless there can be nothing to read. */
  async unlessNew<T>(work: Promise<T>): Promise<T | undefined> {
    if (!this.making) return work;
    work.catch(() => {});
    return undefined;
  }

  async readMeta(key: string): Promise<string | undefined> {
    const [row] = await this.database.query('SELECT value FROM meta WHERE key = ?', [key]);
    return row && String(row.value);
  }

  writeMeta(key: string, value: string, transaction?: DatabaseAccess): Promise<void> {
    return (transaction ?? this.database).batch([insertRow('meta', { key, value })]);
  }

  /** Names this installation towards the server, for as long as its database lives. */
  async installationId(): Promise<string> {
    const stored = await this.unlessNew(this.readMeta('device_id'));
    if (stored !== undefined && isUuidV4(stored)) return stored;
    const made = randomUuidV4();
    await this.unlessNew(this.writeMeta('device_id', made));
    return made;
  }

  /** Whether damage has cost something of what was kept, and nobody has closed the notice yet. */
  async hasLossNotice(): Promise<boolean> {
    return (await this.readMeta(lossKey)) !== undefined;
  }

  closeLossNotice(): Promise<void> {
    return this.database.run('DELETE FROM meta WHERE key = ?', [lossKey]);
  }
}

export async function openLocalDatabase(
  platform: Pick<Platform, 'openDatabase'>,
): Promise<StorageService> {
  const database = await platform.openDatabase(databaseFile, takeDatabaseWorker);
  try {
    // Where there is no write-ahead log, the mode that comes back serves as well.
    await Promise.all([
      database.query('PRAGMA journal_mode=WAL'),
      database.change('upgradeSchema'),
    ]);
  } catch (error) {
    // Held open, the file would refuse the second attempt.
    await database.close().catch(() => {});
    throw error;
  }
  return new StorageService(database);
}

export async function openLocalDatabaseWithRetry(
  platform: Pick<Platform, 'openDatabase'>,
): Promise<StorageService> {
  try {
    return await openLocalDatabase(platform);
  } catch (error) {
    console.warn(`StorageService: database did not open, retrying: ${error}`);
    await pause(retryAfterMs);
    return openLocalDatabase(platform);
  }
}

/** For a device that has kept nothing yet. */
export function makeLocalDatabase(
  platform: Pick<Platform, 'openDatabase'>,
  before: Promise<unknown> = Promise.resolve(),
): StorageService {
  const making = before
    .then(() => openLocalDatabaseWithRetry(platform))
    .then(({ database }) => database);
  return new StorageService(comingDatabase(making), making);
}
