import { objectInText, objectsIn, textOf } from '#base/json.ts';
import type { Connection, DatabaseAccess, Statement } from '#platform/database.ts';
import { recordIdOfCommand } from '../database/schema.ts';
import type { RecordCommand } from './record-command.ts';
import { metaRow } from './record-meta.ts';
import { guestScope } from './user-scope.ts';

/** Something that was written, photographed or asked here, until its card is known to have stayed. */
export interface UnderWay {
  readonly id: string;
  readonly entryId: string;
  /** As it was sent; photos have none. */
  readonly text: string | undefined;
}

const keyPrefix = 'underway:';
/** The keys of questions, for GLOB. */
export const questionsUnderWay = `${keyPrefix}msg_*`;

export const underWayRow = (scope: string, { id, ...value }: UnderWay): Statement =>
  metaRow(scope, keyPrefix + id, value);

type Written = Pick<RecordCommand, 'command' | 'payload' | 'clears'>;

function writtenBy({ command, payload, clears }: Written): readonly UnderWay[] {
  const { id, entryId, body, title } = payload;
  if (command === 'import_guest') return objectsIn(payload.records).flatMap(importedThing);
  if (typeof id !== 'string' || clears !== undefined) return [];
  if (command === 'update_entry' && typeof title === 'string')
    return [{ id, entryId: id, text: title }];
  const isText = (command === 'append_note' || command === 'edit_note') && body !== '';
  if (typeof entryId !== 'string' || !(isText || command === 'append_attachment')) return [];
  return [{ id, entryId, text: textOf(body) }];
}

function importedThing({ id, kind, payload }: Readonly<Record<string, unknown>>) {
  const command = kind === 'note' ? 'append_note' : 'append_attachment';
  const isOne = kind === 'note' || kind === 'attachment';
  return isOne ? writtenBy({ command, payload: { ...(payload as object), id } }) : [];
}

/** An account has other devices, which may wash the card away meanwhile. */
export function noteUnderWay(connection: Connection, scope: string, command: Written): void {
  if (scope === guestScope) return;
  for (const thing of writtenBy(command)) {
    const { sql, args } = underWayRow(scope, thing);
    connection.run(sql, args);
  }
}

export async function listUnderWay(
  database: DatabaseAccess,
  scope: string,
): Promise<readonly UnderWay[]> {
  const sql = `SELECT key, value FROM records_v3_meta WHERE scope=? AND key GLOB '${keyPrefix}*'`;
  return (await database.query(sql, [scope])).map(({ key, value }) => {
    const { entryId, text } = objectInText(value) ?? {};
    const id = String(key).slice(keyPrefix.length);
    return { id, entryId: textOf(entryId) ?? '', text: textOf(text) };
  });
}

/**
 * Forgets those that the server has by now, once a pull that begins later has told whether their cards
 * stayed. What is written over them meanwhile is another thing.
 */
export async function listArrived(
  database: DatabaseAccess,
  scope: string,
): Promise<readonly Statement[]> {
  const sql = `SELECT key, value FROM records_v3_meta AS meta
    WHERE scope=?1 AND key GLOB '${keyPrefix}*'
      AND EXISTS (SELECT 1 FROM records_v3_shadow WHERE scope=?1 AND id=substr(key, ?2))
      AND NOT EXISTS (SELECT 1 FROM records_v3_outbox
        WHERE scope=?1 AND state='queued' AND ${recordIdOfCommand}=substr(key, ?2))`;
  const rows = await database.query(sql, [scope, keyPrefix.length + 1]);
  return rows.map(({ key, value }) => ({
    sql: 'DELETE FROM records_v3_meta WHERE scope=? AND key=? AND value=?',
    args: [scope, key!, value!],
  }));
}

export const withoutUnderWay = (scope: string, entryId: string): Statement => ({
  sql: `DELETE FROM records_v3_meta
    WHERE scope=? AND key GLOB '${keyPrefix}*' AND value ->> 'entryId'=?`,
  args: [scope, entryId],
});
