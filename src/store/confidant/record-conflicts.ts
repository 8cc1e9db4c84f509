import { type JsonObject, objectIn, objectInText, textOf } from '#base/json.ts';
import { conflictKey } from '../records/command-meta.ts';
import type { RecordStore } from '../records/record-store.ts';
import type { RetriedConflicts } from '../records/retry-conflicts.ts';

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

/** Lets what was refused for these records wait to be sent once more. */
export const requeueConflicts = (
  store: RecordStore,
  scope: string,
  recordIds: readonly string[],
): Promise<void> => {
  const retried: RetriedConflicts = { recordIds };
  return store.changeRecords('retryConflicts', scope, retried);
};
