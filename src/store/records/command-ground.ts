import { type JsonObject, objectInText, textOf } from '#base/json.ts';
import type { Connection } from '#platform/database.ts';
import { recordIdOfCommand } from '../database/schema.ts';
import { groundKey } from './command-meta.ts';
import { readWithBodies } from './read-records.ts';
import type { RecordCommand } from './record-command.ts';
import { type CommandName, readAs } from './record-kinds.ts';
import { metaRow } from './record-meta.ts';
import { serverCopies } from './server-copies.ts';

type Change = Pick<RecordCommand, 'command' | 'payload'>;

/** What people write stands in one member of a record. */
function textMemberOf({ command, payload }: Change): 'body' | 'title' | undefined {
  if (command === 'edit_note') return 'body';
  return command === 'update_entry' && payload.title != null ? 'title' : undefined;
}

export const writesText = (change: Change): boolean => textMemberOf(change) !== undefined;

const marks: ReadonlySet<CommandName> = new Set([
  'trash',
  'restore',
  'undo',
  'purge',
  'update_entry',
  'complete_action',
  'reopen_action',
] as const);

/** Of marks the last one stays; a text stays until its writer has seen the other. */
export const isMark = (change: Change): boolean => marks.has(change.command) && !writesText(change);

/** Remembers with a command on what its writer made it. */
export function noteGround(connection: Connection, scope: string, command: RecordCommand): void {
  const { operationId, clears } = command;
  const isText = writesText(command);
  if (!isText && clears === undefined) return;
  const isDecision = isText && isInQuarrel(connection, scope, command);
  const over = isDecision ? undefined : command.over;
  const ground = {
    clears,
    ...(isText && { over: over ?? textBefore(connection, scope, command) }),
  };
  const { sql, args } = metaRow(scope, groundKey(operationId), ground);
  connection.run(sql, args);
}

/** Whoever names a card about which devices disagree has decided, whichever names they saw. */
function isInQuarrel(connection: Connection, scope: string, { command, payload }: Change): boolean {
  if (command !== 'update_entry') return false;
  const sql = `SELECT 1 FROM records_v3_outbox WHERE scope=? AND state='conflict'
    AND command='update_entry' AND ${recordIdOfCommand}=? AND payload ->> 'title' IS NOT NULL LIMIT 1`;
  return connection.query(sql, [scope, String(payload.id)]).length > 0;
}

/** What the command before it leaves there, or else what the server has. */
function textBefore(connection: Connection, scope: string, command: RecordCommand): string {
  const member = textMemberOf(command)!;
  const id = String(command.payload.id);
  const [before] = connection.query(
    `SELECT payload ->> ? AS text FROM records_v3_outbox
      WHERE scope=? AND ${recordIdOfCommand}=? AND state='queued' AND payload ->> ? IS NOT NULL
        AND rowid < (SELECT rowid FROM records_v3_outbox WHERE operation_id=?)
      ORDER BY rowid DESC LIMIT 1`,
    [member, scope, id, member, command.operationId],
  );
  return textOf(before?.text) ?? textAtServer(connection, scope, command);
}

/** The text that the server has where the command writes; long ones stand in other records. */
export function textAtServer(connection: Connection, scope: string, command: Change): string {
  const [copy] = readWithBodies(connection, scope, [String(command.payload.id)], serverCopies);
  return textOf(copy?.payload[textMemberOf(command)!]) ?? '';
}

function notedGround(
  connection: Connection,
  scope: string,
  { operationId }: Pick<RecordCommand, 'operationId'>,
): JsonObject {
  const sql = 'SELECT value FROM records_v3_meta WHERE scope=? AND key=?';
  const [row] = connection.query(sql, [scope, groundKey(operationId)]);
  return objectInText(row?.value) ?? {};
}

/** Whether the command only takes something away: never more than its writer has seen. */
export const takesAway = (connection: Connection, scope: string, command: RecordCommand): boolean =>
  command.payload.body === '' ||
  textOf(notedGround(connection, scope, command).clears) !== undefined;

/**
 * What a command rests on: the server's last copy, the revision that it was made on, or nothing, where
 * another text has come since, or nothing is left to clear.
 */
export type Ground = 'copy' | 'revision' | 'overruled' | 'needless';

export function groundOf(connection: Connection, scope: string, command: RecordCommand): Ground {
  const { payload } = command;
  const { over, clears } = notedGround(connection, scope, command);
  if (textOf(clears) !== undefined && isOnShelf(connection, scope, String(clears)))
    return 'needless';
  if (!writesText(command)) return isMark(command) ? 'copy' : 'revision';
  if (textOf(over) === undefined) return 'revision';
  const there = textAtServer(connection, scope, command);
  if (there === over || there === payload[textMemberOf(command)!]) return 'copy';
  return textOf(clears) === undefined ? 'overruled' : 'needless';
}

function isOnShelf(connection: Connection, scope: string, entryId: string): boolean {
  const [entry] = serverCopies(connection, scope, [entryId]);
  return entry !== undefined && !readAs('entry', entry).signShelfHidden;
}

/** Lets the command that writes the same text anew rest on what this one was written over. */
export function handGroundOn(
  connection: Connection,
  scope: string,
  command: RecordCommand,
): boolean {
  const { operationId, payload } = command;
  const member = textMemberOf(command);
  if (!member) return false;
  const [next] = connection.query(
    `SELECT operation_id FROM records_v3_outbox
      WHERE scope=? AND ${recordIdOfCommand}=? AND command=? AND state='queued' AND operation_id<>?
        AND payload ->> ? IS NOT NULL
      ORDER BY rowid LIMIT 1`,
    [scope, String(payload.id), command.command, operationId, member],
  );
  if (!next) return false;
  connection.run(
    `INSERT OR REPLACE INTO records_v3_meta (scope, key, value)
      SELECT scope, ?, value FROM records_v3_meta WHERE scope=? AND key=?`,
    [groundKey(String(next.operation_id)), scope, groundKey(operationId)],
  );
  return true;
}
