import type { Connection, Database, DatabaseAccess, Statement } from '#platform/database.ts';
import { isDatabaseError } from '#platform/store-error.ts';
import { readWithBodies } from './read-records.ts';
import { getMeta, metaRow } from './record-meta.ts';
import type { RecordMap } from './scope-records.ts';
import { isSearchable, searchRowText } from './search-text.ts';

/** Rises when the index holds other texts than before, so that it is filled anew. */
const indexVersion = 4;
const versionKey = 'fts_version';
export const staleIndex = metaRow('', versionKey, undefined);

/**
 * The words of all records, as a full-text table: part of the database's form, for whoever reads the
 * file. The app itself searches its memory, so what fails here is told to the log alone.
 */
async function attempt(
  operation: 'write' | 'delete' | 'reindex',
  work: () => Promise<void>,
): Promise<void> {
  try {
    await work();
  } catch (error) {
    if (!isDatabaseError(error)) throw error;
    // What follows can hold what people wrote.
    const detail = error.message.split(/ sql | args |\n/, 1)[0]!.trim();
    console.warn(`records_v3_search ${operation} failed: ${detail}`);
  }
}

/** Brings the index up to these records, as they are stored now. */
export function indexWords(connection: Connection, scope: string, ids: readonly string[]): void {
  // The index knows no ids: to find one it reads all rows, so it looks for all ids at once.
  connection.run(
    'DELETE FROM records_v3_search WHERE scope=? AND id IN (SELECT value FROM json_each(?))',
    [scope, JSON.stringify(ids)],
  );
  const records = readWithBodies(connection, scope, ids).filter(isSearchable);
  connection.runEach(
    'INSERT INTO records_v3_search (scope, id, text) VALUES (?, ?, ?)',
    records.map((record) => [scope, record.id, searchRowText(record)]),
  );
}

/** Has the index follow records that were written; if it can't, the next start makes it anew. */
export function refreshSearchRows(
  database: Database,
  scope: string,
  ids: Iterable<string>,
): Promise<void> {
  return attempt('write', async () => {
    try {
      await database.change('indexWords', scope, [...ids]);
    } catch (error) {
      await database.batch([staleIndex]).catch(() => {});
      throw error;
    }
  });
}

export function deleteSearchRows(database: DatabaseAccess, scope: string): Promise<void> {
  return attempt('delete', () =>
    database.run('DELETE FROM records_v3_search WHERE scope=?', [scope]),
  );
}

/** So many at once keep nobody waiting who wants to write meanwhile. */
const recordsAtOnce = 500;

/** Makes the index anew when it is missing, damaged or holds the texts of an older version. */
export async function checkSearchIndex(store: {
  readonly database: Database;
  readonly scopes: readonly string[];
  loadedRecords(scope: string): RecordMap;
}): Promise<void> {
  const { database } = store;
  await attempt('reindex', async () => {
    if ((await getMeta(database, '', versionKey)) === indexVersion) return;
    await database.batch(newTable);
    for (const scope of store.scopes) {
      const ids = [...store.loadedRecords(scope).keys()];
      for (let start = 0; start < ids.length; start += recordsAtOnce) {
        const some = ids.slice(start, start + recordsAtOnce);
        await database.change('indexWords', scope, some);
      }
    }
    await database.batch([metaRow('', versionKey, indexVersion)]);
  });
}

const drop = (table: string) => ({ sql: `DROP TABLE IF EXISTS ${table}` });

/** A damaged full-text table can't be dropped by its name, but its entry and its parts can. */
const newTable: readonly Statement[] = [
  drop('records_v3_fts'),
  { sql: 'PRAGMA writable_schema=ON' },
  { sql: "DELETE FROM sqlite_schema WHERE name='records_v3_search'" },
  { sql: 'PRAGMA writable_schema=RESET' },
  ...['data', 'idx', 'content', 'docsize', 'config'].map((part) =>
    drop(`records_v3_search_${part}`),
  ),
  {
    sql: "CREATE VIRTUAL TABLE records_v3_search USING fts5(scope UNINDEXED,id UNINDEXED,text,tokenize='unicode61')",
  },
  // Otherwise it goes on to hold the words of what was deleted.
  {
    sql: "INSERT INTO records_v3_search (records_v3_search, rank) VALUES ('secure-delete', 1)",
  },
];
