import type { Database } from '#platform/database.ts';

/**
 * Moves what the write-ahead log holds into the database. The first write of a run would do it
 * otherwise, while somebody waits for it; and what was erased can still be read in the log.
 */
export async function foldLog(database: Database): Promise<void> {
  await database.query('PRAGMA wal_checkpoint(TRUNCATE)').catch((error) => {
    console.warn(`The write-ahead log stays as it is: ${error}`);
  });
}
