import { numberOf, objectIn, textsOf } from '#base/json.ts';
import type { Database } from '#platform/database.ts';
import { insertRow } from '../../database/rows.ts';
import { getMeta, metaRow } from '../../records/record-meta.ts';
import { sharedSettings } from '../shared-settings.ts';

/** Under which a scope's cursor stands beside those of earlier versions. */
export const cursorScopeOf = (accountId: string): string => `settings:${accountId}`;

const takenInKey = 'settings_taken_in';

interface SettingsCursor {
  /** How far the account's settings were fetched. */
  readonly fetched: number;
  /** Up to there a version of the app may have passed over settings that it didn't know. */
  readonly lacksSome: boolean;
}

export async function readSettingsCursor(
  database: Database,
  accountId: string,
): Promise<SettingsCursor> {
  const sql = 'SELECT cursor FROM sync_state WHERE scope=?';
  const [row] = await database.query(sql, [cursorScopeOf(accountId)]);
  const fetched = numberOf(row?.cursor) ?? 0;
  const takenIn = objectIn(await getMeta(database, accountId, takenInKey));
  const names = textsOf(takenIn?.names);
  const isAllTakenIn =
    takenIn?.cursor === fetched &&
    Object.keys(sharedSettings).every((name) => names.includes(name));
  return { fetched, lacksSome: !isAllTakenIn };
}

export function writeSettingsCursor(
  database: Database,
  accountId: string,
  cursor: number,
  nowMs: number,
): Promise<void> {
  const row = { scope: cursorScopeOf(accountId), cursor, last_synced_at: nowMs, last_error: null };
  const takenIn = { cursor, names: Object.keys(sharedSettings) };
  return database.batch([insertRow('sync_state', row), metaRow(accountId, takenInKey, takenIn)]);
}
