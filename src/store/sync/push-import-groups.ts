/*
 * Posts a queued import group by group and answers with one committed result that holds what all
 * groups brought. A receipt kept for each group that was taken lets a later run pass over it, so
 * an import that broke off goes on from there. Groups refused for good are gathered and rejected
 * in the store at the end, while a conflict or another error ends the run early and leaves the
 * receipts where they are.
 */
import { type JsonObject, objectIn, textOf } from '#base/json.ts';
import { utf8Bytes } from '#base/utf8-bytes.ts';
import { groupImportRecords, importGroupCommand } from '../records/import-batches.ts';
import { isCommitted, type PushResult, type RecordCommand } from '../records/record-command.ts';
import { type RecordEntity, readableRecords, recordFromJson } from '../records/record-entity.ts';
import { getMeta } from '../records/record-meta.ts';
import type { ImportedGroup } from '../records/settle-command.ts';
import { postRecordCommand } from './post-record-command.ts';
import { isPermanentSyncRejection, SyncStateError } from './sync-errors.ts';
import type { SyncParts } from './sync-parts.ts';
import type { SyncPassToken } from './sync-pass-token.ts';

const recordLimit = 100;
const byteLimit = 1_500_000;

/**
 * Sends an import in pieces that the server can each take as one. A piece that was taken is
 * remembered, one that is refused costs its own records only.
 */
export async function pushImportGroups(
  parts: SyncParts,
  token: SyncPassToken,
  parent: RecordCommand,
): Promise<PushResult> {
  const { database } = parts.store;
  const { recordScope } = token;
  const receipts = `import-group:${parent.operationId}:`;
  const entities: RecordEntity[] = [];
  const rejected: JsonObject[] = [];
  const groups = groupImportRecords((parent.payload.records ?? []) as readonly JsonObject[]);
  for (const [index, records] of groups.entries()) {
    const command = importGroupCommand({ parent, index, records, deviceId: parts.deviceId });
    // Index and hash must both match, so a group whose hash has changed is sent again.
    const receiptKey = `${receipts}${index}:${command.payload.manifestHash}`;
    const receipt = objectIn(await token.during(getMeta(database, recordScope, receiptKey)));
    if (receipt) {
      entities.push(...entitiesIn(receipt));
      continue;
    }
    refuseIfTooLarge(records);
    const result = await sendGroup(parts, token, command);
    if (!result) {
      rejected.push(...records);
      continue;
    }
    // The groups before this one keep their receipts; those refused so far are not rejected yet
    // and go out again next time.
    if (!isCommitted(result)) return result;
    const group: ImportedGroup = { records: result.entities, receiptKey };
    await token.during(parts.store.changeRecords('takeInGroup', recordScope, group));
    entities.push(...result.entities);
  }
  // This comes before the receipts go: if it fails, the next run still knows which groups were
  // taken.
  await token.during(reject(parts, recordScope, rejected));
  await token.during(
    database.run('DELETE FROM records_v3_meta WHERE scope=? AND key GLOB ?', [
      recordScope,
      `${receipts}*`,
    ]),
  );
  return { status: 'committed', entities, conflicts: [] };
}

const entitiesIn = ({ entities }: JsonObject): RecordEntity[] =>
  readableRecords(Array.isArray(entities) ? entities : [], recordFromJson);

function refuseIfTooLarge(records: readonly JsonObject[]): void {
  // Counted in UTF-8 bytes, not characters. A group of 100 records passes, one of 101 throws and
  // stops the whole import.
  const { length } = utf8Bytes(JSON.stringify(records));
  if (records.length > recordLimit || length > byteLimit)
    throw new SyncStateError('import_transaction_capacity');
}

/** Nothing for a group that the server will never take. */
async function sendGroup(
  parts: SyncParts,
  token: SyncPassToken,
  command: RecordCommand,
): Promise<PushResult | undefined> {
  try {
    return await postRecordCommand(parts, token, command);
  } catch (error) {
    // A refusal that arrives once the pass is over is thrown on, so it costs no records.
    if (token.isCurrent && isPermanentSyncRejection(error)) return undefined;
    throw error;
  }
}

async function reject(
  { store }: SyncParts,
  scope: string,
  refused: readonly JsonObject[],
): Promise<void> {
  const records = refused.flatMap(({ id }) => (textOf(id) ? [{ id: String(id) }] : []));
  if (records.length > 0)
    await store.changeRecords('rejectImports', scope, { records }, { mayGo: records });
}
