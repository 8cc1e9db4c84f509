import { numberOf } from '#base/json.ts';
import type { Database } from '#platform/database.ts';
import { insertRow } from '../../database/rows.ts';

/** Under which a scope's cursor stands beside those of earlier versions. */
export const cursorScopeOf = (accountId: string): string => `settings:${accountId}`;

/** How far the account's settings were fetched. */
export async function readSettingsCursor(database: Database, accountId: string): Promise<number> {
  const sql = 'SELECT cursor FROM sync_state WHERE scope=?';
  const [row] = await database.query(sql, [cursorScopeOf(accountId)]);
  return numberOf(row?.cursor) ?? 0;
}

export function writeSettingsCursor(
  database: Database,
  accountId: string,
  cursor: number,
  nowMs: number,
): Promise<void> {
  const row = { scope: cursorScopeOf(accountId), cursor, last_synced_at: nowMs, last_error: null };
  return database.batch([insertRow('sync_state', row)]);
}
