import type { DatabaseAccess } from '#platform/database.ts';
import { insertRow } from '../database/rows.ts';

/** Small values beside the records of a scope; those of the whole store have the empty scope. */
export function putMeta(
  database: DatabaseAccess,
  scope: string,
  key: string,
  value: unknown,
): Promise<void> {
  const text = JSON.stringify(value ?? null);
  return database.batch([insertRow('records_v3_meta', { scope, key, value: text })]);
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
