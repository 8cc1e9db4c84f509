/*
 * Turns a waiting command into the exact form in which it goes out, and keeps that form in the
 * meta table under a key made from its operation id. A take-up returns the kept form if there is
 * one; otherwise the command is set against the server's copy, its new sources get their
 * revisions, and the result is stored. Commands that may name files come back from
 * `takeQueuedCommand` unsealed, so they need a call of `sealCommand` of their own.
 */
import { canonicalJsonSha256 } from '#base/digests.ts';
import { integerOf, type JsonObject, objectIn, objectInText, textOf } from '#base/json.ts';
import type { Connection } from '#platform/database.ts';
import { groundOf } from './command-ground.ts';
import { preparedKey } from './command-meta.ts';
import { prepareImportRecords } from './import-batches.ts';
import {
  commandFromJson,
  commandFromOutboxRow,
  commandToJson,
  type QueuedCommand,
  type RecordCommand,
} from './record-command.ts';
import { metaRow } from './record-meta.ts';
import { serverCopies } from './server-copies.ts';

export const isImport = ({ command }: RecordCommand): boolean => command.startsWith('import_');

/** Whether files may have to reach the server before the command does. */
const namesFiles = (command: RecordCommand): boolean =>
  command.command === 'append_attachment' || isImport(command);

/** The command as it is by now, sealed if nothing has to go before it; nothing if it doesn't wait. */
export function takeQueuedCommand(
  connection: Connection,
  scope: string,
  operationId: string,
): QueuedCommand | undefined {
  // The left join still finds a command that has no sealed form yet; one in another state than
  // `queued` gives no row.
  const [row] = connection.query(
    `SELECT operation_id, command, base_revision, payload, meta.value AS sealed
      FROM records_v3_outbox AS outbox LEFT JOIN records_v3_meta AS meta
        ON meta.scope=outbox.scope AND meta.key=?
      WHERE outbox.scope=? AND operation_id=? AND state='queued'`,
    [preparedKey(operationId), scope, operationId],
  );
  if (!row) return undefined;
  const sealed = objectInText(row.sealed);
  if (sealed) return { ...commandFromJson(sealed), isSealed: true };
  const command = commandFromOutboxRow(row);
  return namesFiles(command) ? command : sealCommand(connection, scope, command);
}

/**
 * Gives a command the words that the server takes, and keeps them, so that whatever is sent again is
 * the very same.
 */
export function sealCommand(
  connection: Connection,
  scope: string,
  command: RecordCommand,
): QueuedCommand {
  const rested = restOnCopy(connection, scope, command);
  // A command that is settled here carries its answer and leaves no sealed form behind.
  if (rested.answer) return rested;
  const pin = (payload: JsonObject) => pinSourceRevisions(connection, scope, payload);
  const payload = isImport(command) ? sealImport(command.payload, pin) : pin(command.payload);
  const sealed = { ...rested, payload };
  const { sql, args } = metaRow(scope, preparedKey(command.operationId), commandToJson(sealed));
  connection.run(sql, args);
  return { ...sealed, isSealed: true };
}

/** The one place that says on which revision a command goes out. */
function restOnCopy(connection: Connection, scope: string, command: RecordCommand): QueuedCommand {
  const [copy] = serverCopies(connection, scope, [String(command.payload.id)]);
  if (command.baseRevision === undefined || !copy) return command;
  const ground = groundOf(connection, scope, command);
  if (ground === 'revision') return command;
  // Written on revision 3 while the copy is at 5, it goes out on 5.
  if (ground === 'copy') return { ...command, baseRevision: copy.revision };
  // An overruled command is answered with the copy as its conflict; on the grounds left over it
  // counts as committed.
  const answer =
    ground === 'overruled'
      ? { status: 'conflict', entities: [], conflicts: [copy] }
      : { status: 'committed', entities: [], conflicts: [] };
  return { ...command, answer };
}

function sealImport(payload: JsonObject, pin: (payload: JsonObject) => JsonObject): JsonObject {
  const listed = (Array.isArray(payload.records) ? payload.records : []) as readonly JsonObject[];
  // Sources are pinned first, because the manifest hash has to cover the records just as they are
  // sent.
  const records = prepareImportRecords(
    listed.map((record) => ({ ...record, payload: pin(objectIn(record.payload) ?? {}) })),
  );
  return { ...payload, records, manifestHash: canonicalJsonSha256(records) };
}

/** Sources that were new when they were named have a revision by now. */
function pinSourceRevisions(
  connection: Connection,
  scope: string,
  payload: JsonObject,
): JsonObject {
  const { sourceRef, sourceRefs } = payload;
  const pin = (source: unknown) => {
    const reference = objectIn(source);
    // Only a revision of exactly 0 is looked up; a source named at 4 stays at 4.
    if (reference?.revision !== 0) return source;
    const [copy] = connection.query(
      `SELECT value ->> 'revision' AS revision FROM records_v3_shadow
        WHERE scope=? AND id=? AND json_valid(value)`,
      [scope, textOf(reference.objectId) ?? ''],
    );
    const revision = integerOf(copy?.revision);
    // Without a readable copy the source keeps its 0.
    return revision === undefined ? source : { ...reference, revision };
  };
  // Keys that the payload lacks are not added.
  return {
    ...payload,
    ...(sourceRef !== undefined && { sourceRef: pin(sourceRef) }),
    ...(Array.isArray(sourceRefs) && { sourceRefs: sourceRefs.map(pin) }),
  };
}
