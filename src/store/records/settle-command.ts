import { objectsInText, textOf, textsOf, valueInText } from '#base/json.ts';
import type { Connection, Statement } from '#platform/database.ts';
import { overwriteRows } from '../database/rows.ts';
import { groundOf, handGroundOn } from './command-ground.ts';
import {
  conflictKey,
  endCommand,
  failingKey,
  queueAgain,
  runAll,
  withoutMeta,
} from './command-meta.ts';
import { readRecords } from './read-records.ts';
import {
  commandToJson,
  isCommitted,
  isConflict,
  type PushResult,
  type RecordCommand,
} from './record-command.ts';
import { type RecordEntity, recordKey, recordToJson, recordToRow } from './record-entity.ts';
import { metaRow } from './record-meta.ts';
import { serverCopies } from './server-copies.ts';
import { takeInCopies } from './take-in-page.ts';
import { endTextConflicts, keepOwnNote } from './text-conflicts.ts';

/** Records that the account refused, and that no import brings again. */
export const rejectedKey = 'import-rejected';

/** A command with the server's answer to it; `records` are all that the answer holds. */
export interface SettledCommand {
  readonly records: readonly RecordEntity[];
  readonly command: RecordCommand;
  readonly result: PushResult;
}

const asConflict = (scope: string, operationId: string): Statement => ({
  sql: "UPDATE records_v3_outbox SET state='conflict' WHERE scope=? AND operation_id=?",
  args: [scope, operationId],
});

/** Does what the answer to a command asks for, and gives the records as they are stored then. */
export function settleCommand(
  connection: Connection,
  scope: string,
  settled: SettledCommand,
  nowMs: number,
): RecordEntity[] {
  if (isCommitted(settled.result)) return takeInCommitted(connection, scope, settled);
  if (isConflict(settled.result)) return noteConflict(connection, scope, settled, nowMs);
  return readRecords(connection, scope, idsOf(settled.records));
}

const idsOf = (records: readonly Pick<RecordEntity, 'id'>[]): string[] =>
  records.map(({ id }) => id);

function takeInCommitted(
  connection: Connection,
  scope: string,
  { command: { operationId }, result: { entities } }: SettledCommand,
): RecordEntity[] {
  const written = writtenBy(connection, scope, operationId);
  connection.run('UPDATE records_v3_outbox SET depends_on=NULL WHERE scope=? AND depends_on=?', [
    scope,
    operationId,
  ]);
  endCommand(connection, scope, operationId);
  endTextConflicts(connection, scope, entities);
  const answered = new Set(idsOf(entities));
  const unanswered = serverCopies(
    connection,
    scope,
    written.filter((id) => !answered.has(id)),
  );
  return takeInCopies(connection, scope, [...entities, ...unanswered]);
}

/** Whether the server has another copy by now than the one on which the command came. */
const isOvertaken = ({ command, records }: SettledCommand): boolean =>
  records.some(
    ({ id, lifecycle, revision }) =>
      id === command.payload.id &&
      lifecycle !== 'purged' &&
      revision > (command.baseRevision ?? revision),
  );

/**
 * A mark is simply made anew, and so is a text over which nobody else has written. Otherwise a note
 * stands beside the other one, and a name stays to be seen until its writer has decided.
 */
function noteConflict(
  connection: Connection,
  scope: string,
  settled: SettledCommand,
  nowMs: number,
): RecordEntity[] {
  const {
    command,
    records,
    result: { entities, conflicts },
  } = settled;
  const { operationId, payload } = command;
  const ids = [...new Set([...idsOf(records), ...writtenBy(connection, scope, operationId)])];
  /** Without what the command wrote, once it doesn't wait any more. */
  const asAtServer = () => takeInCopies(connection, scope, serverCopies(connection, scope, ids));
  // Of one note the last conflict counts.
  endTextConflicts(connection, scope, records);
  takeInCopies(connection, scope, records);
  const ground = groundOf(connection, scope, command);
  if (isOvertaken(settled) && (ground === 'copy' || ground === 'needless')) {
    // Whether anything is left to do is asked once more before it goes out.
    queueAgain(connection, scope, operationId);
    return readRecords(connection, scope, ids);
  }
  if (handGroundOn(connection, scope, command)) {
    endCommand(connection, scope, operationId);
    return asAtServer();
  }
  runAll(connection, [
    asConflict(scope, operationId),
    {
      sql: "UPDATE records_v3_outbox SET last_error='conflict' WHERE scope=? AND operation_id=?",
      args: [scope, operationId],
    },
    metaRow(scope, conflictKey(operationId), {
      request: commandToJson(command),
      candidates: conflicts.map(recordToJson),
      canonical: entities.map(recordToJson),
    }),
    withoutMeta(scope, failingKey(operationId)),
  ]);
  const taken = asAtServer();
  if (command.command === 'edit_note')
    return [...taken, ...keepOwnNote(connection, scope, command, nowMs)];
  const { id, ...changes } = payload;
  const named = taken
    .filter((record) => record.id === id && record.lifecycle === 'active')
    .map((record) => ({ ...record, payload: { ...record.payload, ...changes } }));
  writeRows(connection, scope, named);
  return readRecords(connection, scope, ids);
}

function writeRows(connection: Connection, scope: string, records: readonly RecordEntity[]): void {
  const rows = records.map((record) => recordToRow(scope, record));
  overwriteRows(connection, 'records_v3', recordKey, rows);
}

/** The ids of the records that a command wrote here. */
function writtenBy(connection: Connection, scope: string, operationId: string): string[] {
  const [row] = connection.query(
    'SELECT overlay FROM records_v3_outbox WHERE scope=? AND operation_id=?',
    [scope, operationId],
  );
  return objectsInText(row?.overlay).flatMap(({ id }) => textOf(id) ?? []);
}

/** A command that the server won't take; `records` are those that it wrote here. */
export interface RefusedCommand {
  readonly records: readonly Pick<RecordEntity, 'id'>[];
  readonly command: RecordCommand;
  readonly error: string;
  readonly details: unknown;
}

/**
 * Takes back what a refused command wrote here, but for what other commands still change. The new words
 * of a note go on at once as a note of their own.
 */
export function revertCommand(
  connection: Connection,
  scope: string,
  { records, command, error, details }: RefusedCommand,
  nowMs: number,
): RecordEntity[] {
  const { operationId } = command;
  const ids = idsOf(records);
  if (isRewrittenNote(connection, scope, command)) {
    const isWrittenAgain = handGroundOn(connection, scope, command);
    endCommand(connection, scope, operationId);
    takeInCopies(connection, scope, serverCopies(connection, scope, ids));
    const own = isWrittenAgain ? [] : keepOwnNote(connection, scope, command, nowMs);
    return [...readRecords(connection, scope, ids), ...own];
  }
  runAll(connection, [
    asConflict(scope, operationId),
    metaRow(scope, conflictKey(operationId), {
      request: commandToJson(command),
      error,
      details: details ?? null,
    }),
    withoutMeta(scope, failingKey(operationId)),
  ]);
  const changed = idsStillChanged(connection, scope);
  const reverted = ids.filter((id) => !changed.has(id));
  const copies = serverCopies(connection, scope, reverted);
  writeRows(connection, scope, copies);
  if (command.command.startsWith('import_')) {
    const known = new Set(idsOf(copies));
    dropImported(
      connection,
      scope,
      reverted.filter((id) => !known.has(id)),
    );
  }
  return readRecords(connection, scope, ids);
}

const isRewrittenNote = (
  connection: Connection,
  scope: string,
  { command, payload }: RecordCommand,
): boolean =>
  command === 'edit_note' &&
  payload.body !== '' &&
  serverCopies(connection, scope, [String(payload.id)]).length > 0;

function idsStillChanged(connection: Connection, scope: string): ReadonlySet<unknown> {
  const rows = connection.query(
    `SELECT DISTINCT written.value ->> 'id' AS id
      FROM records_v3_outbox AS outbox,
        json_each(iif(json_valid(overlay), overlay, '[]')) AS written
      WHERE scope=? AND state='queued' AND written.type='object'`,
    [scope],
  );
  return new Set(rows.map(({ id }) => id));
}

/** Removes records of an import that the server refused, and remembers them. */
export function rejectImports(
  connection: Connection,
  scope: string,
  { records }: { readonly records: readonly Pick<RecordEntity, 'id'>[] },
): RecordEntity[] {
  const ids = records.map(({ id }) => id);
  dropImported(connection, scope, ids);
  return readRecords(connection, scope, ids);
}

function dropImported(connection: Connection, scope: string, ids: readonly string[]): void {
  if (ids.length === 0) return;
  connection.runEach(
    'DELETE FROM records_v3 WHERE scope=? AND id=? AND revision=0',
    ids.map((id) => [scope, id]),
  );
  const [row] = connection.query('SELECT value FROM records_v3_meta WHERE scope=? AND key=?', [
    scope,
    rejectedKey,
  ]);
  const rejected = new Set([...textsOf(valueInText(row?.value)), ...ids]);
  runAll(connection, [metaRow(scope, rejectedKey, [...rejected])]);
}

/** Some records of an import, as the server took them, and the receipt for them. */
export interface ImportedGroup {
  readonly records: readonly RecordEntity[];
  readonly receiptKey: string;
}

export function takeInGroup(
  connection: Connection,
  scope: string,
  { records, receiptKey }: ImportedGroup,
): RecordEntity[] {
  const receipt = metaRow(scope, receiptKey, { entities: records.map(recordToJson) });
  runAll(connection, [receipt]);
  return takeInCopies(connection, scope, records);
}
