import { objectsInText, textOf } from '#base/json.ts';
import type { Connection, Row } from '#platform/database.ts';
import { recordIdOfCommand } from '../database/schema.ts';
import { endConflict, queueAgain } from './command-meta.ts';
import { isPurged, type RecordEntity } from './record-entity.ts';
import { serverCopies, takeInCopies } from './take-in-page.ts';

/** Of two notes both texts stand there already, and what is deleted everywhere needs no change. */
const isSettled = ({ command, last_error }: Row, copy: RecordEntity | undefined): boolean =>
  (command === 'edit_note' && last_error === 'conflict') || (copy !== undefined && isPurged(copy));

/**
 * Lets all that the account didn't take go out once more, over what it has now. Gives the records as
 * they are stored then.
 */
export function retryConflicts(connection: Connection, scope: string): RecordEntity[] {
  const conflicts = connection.query(
    `SELECT operation_id, command, last_error, overlay, ${recordIdOfCommand} AS id
      FROM records_v3_outbox WHERE scope=? AND state='conflict' ORDER BY rowid`,
    [scope],
  );
  const written = new Set<string>();
  for (const conflict of conflicts) {
    const operationId = String(conflict.operation_id);
    const [copy] = serverCopies(connection, scope, [String(conflict.id)]);
    if (isSettled(conflict, copy)) {
      endConflict(connection, scope, operationId);
      continue;
    }
    queueAgain(connection, scope, operationId, copy?.revision);
    for (const { id } of objectsInText(conflict.overlay)) written.add(textOf(id) ?? '');
  }
  return takeInCopies(connection, scope, serverCopies(connection, scope, [...written]));
}
