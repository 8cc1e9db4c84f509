import { type JsonObject, objectInText, objectsInText, textOf } from '#base/json.ts';
import type { Connection } from '#platform/database.ts';
import { isMark, noteGround, takesAway } from './command-ground.ts';
import { endCommand, queueAgain } from './command-meta.ts';
import { isPurged, type RecordEntity } from './record-entity.ts';
import type { CommandName } from './record-kinds.ts';
import { serverCopies } from './server-copies.ts';
import { takeInCopies } from './take-in-page.ts';

/** A command that the account didn't take. */
interface Conflict {
  readonly operationId: string;
  readonly command: CommandName;
  readonly payload: JsonObject;
  readonly lastError: unknown;
  /** The ids of the records that it wrote here. */
  readonly written: readonly string[];
}

const conflictsOf = (connection: Connection, scope: string): readonly Conflict[] =>
  connection
    .query("SELECT * FROM records_v3_outbox WHERE scope=? AND state='conflict' ORDER BY rowid", [
      scope,
    ])
    .map((row) => ({
      operationId: String(row.operation_id),
      command: String(row.command) as CommandName,
      payload: objectInText(row.payload) ?? {},
      lastError: row.last_error,
      written: objectsInText(row.overlay).flatMap(({ id }) => textOf(id) ?? []),
    }));

/** Lets the answering service read what belongs to the reading. */
const isPermission = ({ command, payload }: Conflict): boolean =>
  command === 'update_entry' && payload.aiPolicy !== undefined;

/**
 * A mark was taken back, and is soon set again. Of two notes both texts stand there already. And what
 * is deleted everywhere needs no change.
 */
const isSettled = (conflict: Conflict, copy: RecordEntity | undefined): boolean =>
  (isMark(conflict) && !isPermission(conflict)) ||
  (conflict.command === 'edit_note' && conflict.lastError === 'conflict') ||
  (copy !== undefined && isPurged(copy));

export interface RetriedConflicts {
  /** Only what was refused of these records and of what belongs to them. */
  readonly recordIds?: readonly string[];
}

/**
 * Lets what people wrote, and the account didn't take, go out once more over what it has now. Gives the
 * records as they are stored then.
 */
export function retryConflicts(
  connection: Connection,
  scope: string,
  { recordIds }: RetriedConflicts,
): RecordEntity[] {
  const conflicts = conflictsOf(connection, scope).filter(
    ({ payload: { id, entryId } }) =>
      !recordIds || [id, entryId].some((known) => recordIds.includes(String(known))),
  );
  const nameOf = ({ command, payload }: Conflict) => `${command} ${payload.id}`;
  /** Of each text the last wording. */
  const latest = new Map(conflicts.map((conflict) => [nameOf(conflict), conflict]));
  const sentFor = new Map<unknown, string>();
  for (const conflict of conflicts) {
    const { operationId, command, payload } = conflict;
    const [copy] = serverCopies(connection, scope, [String(payload.id)]);
    if (latest.get(nameOf(conflict)) !== conflict || isSettled(conflict, copy)) {
      endCommand(connection, scope, operationId);
      continue;
    }
    const newId = queueAgain(connection, scope, operationId, sentFor.get(payload.id));
    const again = { operationId: newId, command, payload };
    if (!takesAway(connection, scope, again)) noteGround(connection, scope, again);
    sentFor.set(payload.id, newId);
  }
  const written = new Set(conflicts.flatMap((conflict) => conflict.written));
  return takeInCopies(connection, scope, serverCopies(connection, scope, [...written]));
}
