import { numberOf, objectInText } from '#base/json.ts';
import type { CopiedTable, FinishCopy } from '#platform/copy-readable.ts';
import type { Connection } from '#platform/database.ts';
import { insertRow, overwriteRows } from '../database/rows.ts';
import { lossKey, upgradeSchema } from '../database/schema.ts';
import { readableRecords, recordFromJson, recordKey, recordToRow } from './record-entity.ts';
import { claimedKey } from './record-meta.ts';
import { staleIndex } from './search-index.ts';

/** Goes on with what could be read of a damaged database. */
export const finishCopy: FinishCopy = (copy, tables) => {
  upgradeSchema(copy);
  const records = tables.find(({ name }) => name === 'records_v3');
  if (records && !records.isWhole) restoreQueuedRecords(copy);
  const loss = hasLost(copy, tables) ? [insertRow('meta', { key: lossKey, value: '' })] : [];
  // An account gets its missing records back from the server, if it asks for all of them.
  copy.run('DELETE FROM records_v3_sync');
  copy.run('DELETE FROM sync_state');
  // Some claims may be among what was lost.
  copy.run('DELETE FROM records_v3_meta WHERE key=?', [claimedKey]);
  for (const { sql, args } of [staleIndex, ...loss]) copy.run(sql, args);
};

const isEmpty = (copy: Connection, table: string): boolean =>
  copy.query(`SELECT 1 FROM ${table} LIMIT 1`).length === 0;

/**
 * Records that wait to be sent stand with their commands once more, and all others at the server,
 * if there is an account.
 */
function hasLost(copy: Connection, tables: readonly CopiedTable[]): boolean {
  const damaged = tables.filter(({ isWhole }) => !isWhole).map(({ name }) => name);
  if (tables.length === 0 || damaged.some((name) => name !== 'records_v3')) return true;
  return damaged.length > 0 && isEmpty(copy, 'records_v3') && isEmpty(copy, 'records_v3_sync');
}

/** Puts back each record that is missing and has yet to be sent, as it was left last. */
function restoreQueuedRecords(copy: Connection): void {
  const queued = copy.query(`
    SELECT outbox.scope, base_revision, written.value
    FROM records_v3_outbox AS outbox,
      json_each(iif(json_valid(overlay), overlay, '[]')) AS written
    WHERE state='queued' AND NOT EXISTS (SELECT 1 FROM records_v3 AS records
      WHERE records.scope=outbox.scope AND records.id=CASE WHEN written.type='object' THEN written.value ->> 'id' END)
    ORDER BY outbox.rowid`);
  const rows = queued.flatMap(({ scope, base_revision, value }) => {
    const marks = { dirty: true, baseRevision: numberOf(base_revision) };
    return readableRecords([objectInText(value) ?? {}], recordFromJson).map((record) =>
      recordToRow(String(scope), record, marks),
    );
  });
  overwriteRows(copy, 'records_v3', recordKey, rows);
}
