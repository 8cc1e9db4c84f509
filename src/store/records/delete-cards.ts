import type { Connection, Statement } from '#platform/database.ts';
import { overwriteRows } from '../database/rows.ts';
import { entryIdOfCommand, recordIdOfCommand } from '../database/schema.ts';
import { endCommand, runAll } from './command-meta.ts';
import { type RecordEntity, recordKey, recordToRow } from './record-entity.ts';
import { unclaim } from './record-meta.ts';

export interface DeletedCards {
  /** Empty by now; they stay, so that their ids are never taken again. */
  readonly entries: readonly RecordEntity[];
  /** What stood on them. */
  readonly ids: readonly string[];
  readonly alongside: readonly Statement[];
}

/** Deletes cards that no server knows, with every wording and command that has ever told of them. */
export function deleteCards(
  connection: Connection,
  scope: string,
  { entries, ids, alongside }: DeletedCards,
): RecordEntity[] {
  const gone = JSON.stringify([...entries.map(({ id }) => id), ...ids]);
  const commands = connection.query(
    `SELECT operation_id FROM records_v3_outbox
      WHERE scope=?1 AND (${recordIdOfCommand} IN (SELECT value FROM json_each(?2))
        OR ${entryIdOfCommand} IN (SELECT value FROM json_each(?2)))`,
    [scope, gone],
  );
  for (const { operation_id: id } of commands) endCommand(connection, scope, String(id));
  const rows = ids.map((id) => [scope, id]);
  connection.runEach('DELETE FROM records_v3 WHERE scope=? AND id=?', rows);
  connection.runEach('DELETE FROM records_v3_revisions WHERE scope=? AND note_id=?', rows);
  overwriteRows(
    connection,
    'records_v3',
    recordKey,
    entries.map((entry) => recordToRow(scope, entry)),
  );
  runAll(connection, [unclaim(scope), ...alongside]);
  return [...entries];
}
