import { type JsonObject, objectIn, objectInText, textOf } from '#base/json.ts';
import { randomUuidV4 } from '#base/uuid.ts';
import type { DatabaseAccess, Row } from '#platform/database.ts';
import { conflictKey, preparedKey } from '../records/command-meta.ts';
import { updateOutboxRows } from '../records/outbox.ts';
import { type RecordEntity, recordToJson } from '../records/record-entity.ts';
import type { RecordStore, RecordWriter } from '../records/record-store.ts';
import { getShadowRecord } from '../sync/prepare-command.ts';

const requested = (conflict: JsonObject): JsonObject =>
  objectIn(objectIn(conflict.request)?.payload) ?? {};

/** What the server refused of a record or of what belongs to it. */
async function listConflictsFor(
  { database }: RecordStore,
  scope: string,
  recordId: string,
): Promise<readonly JsonObject[]> {
  const rows = await database.query(
    'SELECT value FROM records_v3_meta WHERE scope=? AND key LIKE ?',
    [scope, conflictKey('%')],
  );
  return rows.flatMap(({ value }) => {
    const conflict = objectInText(value);
    if (!conflict) return [];
    const { id, entryId } = requested(conflict);
    return [id, entryId, objectIn(conflict.local)?.id].includes(recordId) ? [conflict] : [];
  });
}

/** Why the server doesn't have a record: what it says of the record itself comes first. */
export async function recordProblemCode(
  store: RecordStore,
  scope: string,
  recordId: string,
): Promise<string> {
  const conflicts = await listConflictsFor(store, scope, recordId);
  const isDirect = (conflict: JsonObject) => requested(conflict).id === recordId;
  const inOrder = [
    ...conflicts.filter(isDirect),
    ...conflicts.filter((conflict) => !isDirect(conflict)),
  ];
  const code = inOrder.map(({ error }) => textOf(error)).find(Boolean);
  return code ?? (conflicts.length > 0 ? 'conflict' : 'record_unavailable');
}

/** Lets commands that were refused for these records wait to be sent once more. */
export function requeueConflicts(
  store: RecordStore,
  scope: string,
  recordIds: readonly string[],
): Promise<void> {
  return store.writeRecords(scope, async (writer) => {
    const { transaction } = writer;
    const rows = await transaction.query(
      "SELECT * FROM records_v3_outbox WHERE scope=? AND state='conflict' ORDER BY rowid",
      [scope],
    );
    for (const row of rows) {
      const payload = objectInText(row.payload) ?? {};
      const isTheirs = [payload.id, payload.entryId].some((id) => recordIds.includes(String(id)));
      if (!isTheirs) continue;
      const operationId = String(row.operation_id);
      const isPolicy = row.command === 'update_entry' && isContextPolicy(payload);
      const copy =
        isPolicy && (await getShadowRecord({ database: transaction }, scope, String(payload.id)));
      if (copy) await rebase(writer, scope, operationId, copy);
      else await queueAgain(transaction, operationId);
      await transaction.run('DELETE FROM records_v3_meta WHERE scope=? AND key IN (?,?)', [
        scope,
        conflictKey(operationId),
        preparedKey(operationId),
      ]);
    }
  });
}

const isContextPolicy = (payload: JsonObject): boolean =>
  Object.keys(payload).length === 2 && payload.aiPolicy === 'entry_context';

const queueAgain = (
  transaction: DatabaseAccess,
  operationId: string,
  changes: Row = {},
): Promise<void> =>
  updateOutboxRows(
    transaction,
    { state: 'queued', last_error: null, ...changes },
    { sql: 'operation_id=?', args: [operationId] },
  );

/** Makes the permission to use a reading anew, on the reading as the server has it. */
async function rebase(
  { transaction, put }: RecordWriter,
  scope: string,
  operationId: string,
  copy: RecordEntity,
): Promise<void> {
  const record = { ...copy, payload: { ...copy.payload, aiPolicy: 'entry_context' } };
  const newId = randomUuidV4();
  await queueAgain(transaction, operationId, {
    operation_id: newId,
    base_revision: copy.revision,
    depends_on: null,
    overlay: JSON.stringify([recordToJson(record)]),
  });
  const dependents = { sql: 'scope=? AND depends_on=?', args: [scope, operationId] };
  await updateOutboxRows(transaction, { depends_on: newId }, dependents);
  await put([record], { dirty: true, baseRevision: copy.revision });
}
