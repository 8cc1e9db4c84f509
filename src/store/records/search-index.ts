import type { DatabaseAccess, Statement } from '#platform/database.ts';
import { isDatabaseError } from '#platform/store-error.ts';
import { insertRow } from '../database/rows.ts';
import type { RecordEntity } from './record-entity.ts';
import { getMeta, putMeta } from './record-meta.ts';
import { isSearchable, searchRowText } from './search-text.ts';

/** Rises when the index holds other texts than before, so that it is filled anew. */
const indexVersion = 3;
const versionKey = 'fts_version';

type SearchOperation = 'write' | 'reindex' | 'create' | 'search';

/** The app works on without its search index, so a failure is told to the log alone. */
export function logSearchFailure(operation: SearchOperation, error: Error): void {
  // What follows can hold what people wrote.
  const detail = error.message.split(/ sql | args |\n/, 1)[0]!.trim();
  console.warn(`records_v3_search ${operation} failed: ${detail}`);
}

export function searchRowStatements(
  scope: string,
  ids: Iterable<string>,
  records: Iterable<RecordEntity>,
): Statement[] {
  const sql = 'DELETE FROM records_v3_search WHERE scope=? AND id=?';
  const removals = [...ids].map((id) => ({ sql, args: [scope, id] }));
  const rows = [...records]
    .filter(isSearchable)
    .map((record) =>
      insertRow('records_v3_search', { scope, id: record.id, text: searchRowText(record) }),
    );
  return [...removals, ...rows];
}

/**
 * Keeps the index in step with records written in the same transaction. When only the index fails,
 * the records stay, and the next start fills it anew.
 */
export async function refreshSearchRows(
  transaction: DatabaseAccess,
  scope: string,
  ids: Iterable<string>,
  records: Iterable<RecordEntity>,
): Promise<void> {
  const statements = searchRowStatements(scope, ids, records);
  try {
    await transaction.batch([
      { sql: 'SAVEPOINT search' },
      ...statements,
      { sql: 'RELEASE search' },
    ]);
  } catch (error) {
    if (!isDatabaseError(error)) throw error;
    // A full disk has taken the whole transaction along; then this fails as well.
    await transaction.run('ROLLBACK TO search').catch(() => {
      throw error;
    });
    logSearchFailure('write', error);
    await putMeta(transaction, '', versionKey, null);
  }
}

type LoadedScopes = Iterable<readonly [string, ReadonlyMap<string, RecordEntity>]>;

/** Fills the index when it is missing or holds the texts of an older version. */
export async function checkSearchIndex(
  database: DatabaseAccess,
  scopes: () => LoadedScopes,
): Promise<void> {
  if ((await getMeta(database, '', versionKey)) === indexVersion) return;
  if (!(await createSearchTable(database))) return;
  const rows = [...scopes()].flatMap(([scope, loaded]) =>
    searchRowStatements(scope, [], loaded.values()),
  );
  try {
    await database.batch([{ sql: 'DELETE FROM records_v3_search' }, ...rows]);
    await putMeta(database, '', versionKey, indexVersion);
  } catch (error) {
    if (!isDatabaseError(error)) throw error;
    logSearchFailure('reindex', error);
  }
}

async function createSearchTable(database: DatabaseAccess): Promise<boolean> {
  try {
    await database.batch([
      { sql: 'DROP TABLE IF EXISTS records_v3_fts' },
      {
        sql: "CREATE VIRTUAL TABLE IF NOT EXISTS records_v3_search USING fts5(scope UNINDEXED,id UNINDEXED,text,tokenize='unicode61')",
      },
    ]);
    return true;
  } catch (error) {
    if (!isDatabaseError(error)) throw error;
    logSearchFailure('create', error);
    return false;
  }
}
