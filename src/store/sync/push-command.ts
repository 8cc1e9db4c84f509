import { ApiException } from '#backend/account/client/api-exception.ts';
import { integerOf, objectIn } from '#base/json.ts';
import { failingKey } from '../records/command-meta.ts';
import { getQueuedCommand, listQueuedCommands, recordsOfCommand } from '../records/outbox.ts';
import {
  buildsOn,
  isCommitted,
  isConflict,
  type PushResult,
  type QueuedCommand,
  type RecordCommand,
} from '../records/record-command.ts';
import { getMeta, putMeta } from '../records/record-meta.ts';
import type { RefusedCommand, SettledCommand } from '../records/settle-command.ts';
import { postRecordCommand } from './post-record-command.ts';
import { prepareCommand } from './prepare-command.ts';
import { pushImportGroups } from './push-import-groups.ts';
import {
  isPermanentSyncRejection,
  isTransientSyncError,
  syncErrorCode,
  UnreadableAnswer,
} from './sync-errors.ts';
import type { SyncParts } from './sync-parts.ts';
import type { SyncPassToken } from './sync-pass-token.ts';

const failureLimit = 5;
const failureAgeLimitMs = 600_000;

export interface PushOutcome {
  readonly isCommitted?: boolean;
  /** The command waits for another pass, and so do those after it. */
  readonly error?: unknown;
  /** The server has other plans with the record, or won't take the command at all. */
  readonly conflictCode?: string;
}

export interface PushListener {
  readonly settled: (outcome: PushOutcome) => void;
  readonly failed: (error: unknown, step: 'media' | 'push', command: RecordCommand) => void;
}

type PushOne = (token: SyncPassToken, command: RecordCommand) => Promise<PushOutcome>;

/** Sends all that waits, one after the other, until something stops it. */
export async function pushQueued(
  { store }: Pick<SyncParts, 'store'>,
  token: SyncPassToken,
  push: PushOne,
): Promise<PushOutcome> {
  const { database } = store;
  const { recordScope } = token;
  const tried = new Set<string>();
  const listNext = async () => {
    const waiting = await token.during(listQueuedCommands(database, recordScope));
    return waiting.filter(({ operationId }) => !tried.has(operationId));
  };
  let conflictCode: string | undefined;
  /** A firewall may dislike the words of some. They wait for another pass, with what builds on them. */
  const held: RecordCommand[] = [];
  let heldBy: unknown;
  let wasPage = false;
  try {
    // What an answer leaves to be sent goes out as well.
    for (let next = await listNext(); next.length > 0; next = await listNext())
      for (const waiting of next) {
        const { operationId } = waiting;
        tried.add(operationId);
        if (held.some((other) => buildsOn(waiting, other))) {
          held.push(waiting);
          continue;
        }
        const command = await token.during(getQueuedCommand(database, recordScope, operationId));
        if (!command) continue;
        const outcome = await token.during(push(token, command));
        conflictCode = outcome.conflictCode ?? conflictCode;
        const isPage = outcome.error instanceof UnreadableAnswer;
        if (outcome.error !== undefined && (!isPage || wasPage))
          return { error: outcome.error, conflictCode };
        wasPage = isPage;
        if (isPage) {
          held.push(command);
          heldBy = outcome.error;
        }
        // A mark that is made anew goes before what was changed after it.
        if (outcome.conflictCode !== undefined) break;
      }
    return { error: heldBy, conflictCode };
  } finally {
    store.tellWaitingNews();
  }
}

/** Sends one command and does what the answer asks for. */
export async function pushCommand(
  parts: SyncParts,
  token: SyncPassToken,
  queued: RecordCommand,
  listener: PushListener,
): Promise<PushOutcome> {
  let step: 'media' | 'push' = 'media';
  let command: QueuedCommand = queued;
  try {
    command = await token.during(prepareCommand(parts, token, queued));
    step = 'push';
    const send = command.command.startsWith('import_') ? pushImportGroups : postRecordCommand;
    const result = command.answer ?? (await token.during(send(parts, token, command)));
    const settled: SettledCommand = {
      command,
      result,
      records: [...result.entities, ...result.conflicts],
    };
    const { store } = parts;
    const options = { isToldLater: true };
    await token.during(store.changeRecords('settleCommand', token.recordScope, settled, options));
    // Hundreds may follow, and no screen has to look at the revisions of each.
    store.tellWaitingNews({ isMoreComing: true });
    const outcome = outcomeOf(result);
    listener.settled(outcome);
    return outcome;
  } catch (error) {
    // Nobody is left to count it for, and the next pass begins anew.
    if (!token.isCurrent) return { error };
    await token.during(noteAttempt(parts, command, syncErrorCode(error)));
    listener.failed(error, step, command);
    if (!(await token.during(isHopeless(parts, token, command, error)))) return { error };
    const outcome = await token.during(giveUp(parts, token, command, error));
    listener.settled(outcome);
    return outcome;
  }
}

function outcomeOf(result: PushResult): PushOutcome {
  if (isCommitted(result)) return { isCommitted: true };
  if (isConflict(result)) return { conflictCode: 'conflict' };
  const { status } = result;
  throw new ApiException({ status: 503, code: status, message: status });
}

function noteAttempt(
  { store: { database } }: SyncParts,
  { operationId }: RecordCommand,
  code: string,
): Promise<void> {
  const sql = 'UPDATE records_v3_outbox SET attempts=attempts+1, last_error=? WHERE operation_id=?';
  return database.run(sql, [code, operationId]);
}

/** Whether no further attempt makes sense. What nobody knows the reason of gets some time. */
async function isHopeless(
  { store }: SyncParts,
  { recordScope }: SyncPassToken,
  { operationId }: RecordCommand,
  error: unknown,
): Promise<boolean> {
  if (isPermanentSyncRejection(error)) return true;
  if (isTransientSyncError(error)) return false;
  const key = failingKey(operationId);
  const nowMs = store.now();
  const before = objectIn(await getMeta(store.database, recordScope, key));
  const since = integerOf(before?.since) ?? nowMs;
  const n = (integerOf(before?.n) ?? 0) + 1;
  await putMeta(store.database, recordScope, key, { since, n });
  return n >= failureLimit && nowMs - since >= failureAgeLimitMs;
}

/** Takes back what the command changed here, and lets those after it go on. */
async function giveUp(
  { store }: SyncParts,
  { recordScope }: SyncPassToken,
  command: RecordCommand,
  error: unknown,
): Promise<PushOutcome> {
  const conflictCode = syncErrorCode(error);
  const records = await recordsOfCommand(store.database, recordScope, command.operationId);
  const refused: RefusedCommand = {
    command,
    error: conflictCode,
    details: error instanceof ApiException ? error.details : undefined,
    records,
  };
  await store.changeRecords('revertCommand', recordScope, refused, { mayGo: records });
  return { conflictCode };
}
