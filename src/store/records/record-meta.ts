import type { DatabaseAccess, Statement } from '#platform/database.ts';
import { insertRow } from '../database/rows.ts';

/** Small values beside the records of a scope; those of the whole store have the empty scope. */
export function metaRow(scope: string, key: string, value: unknown): Statement {
  return insertRow('records_v3_meta', { scope, key, value: JSON.stringify(value ?? null) });
}

export function putMeta(
  database: DatabaseAccess,
  scope: string,
  key: string,
  value: unknown,
): Promise<void> {
  return database.batch([metaRow(scope, key, value)]);
}

/** The value, or nothing when there is none or it is null. */
export async function getMeta(
  database: DatabaseAccess,
  scope: string,
  key: string,
): Promise<unknown> {
  const sql = 'SELECT value FROM records_v3_meta WHERE scope=? AND key=?';
  const [row] = await database.query(sql, [scope, key]);
  return row ? (JSON.parse(String(row.value)) ?? undefined) : undefined;
}

export const dropMeta = (scope: string, key: string): Statement => ({
  sql: 'DELETE FROM records_v3_meta WHERE scope=? AND key=?',
  args: [scope, key],
});

/** Stands in the meta of a scope until one of its records is written. Earlier versions had another. */
export const claimedKey = 'readings_claimed';

export const unclaim = (scope: string): Statement => dropMeta(scope, claimedKey);
