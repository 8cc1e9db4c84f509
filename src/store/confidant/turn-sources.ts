/*
 * Works out which waiting changes the service must have before a question can be answered, and
 * gets them there in one of two ways: gathered to travel inside the question's request, or pushed
 * ahead of it one by one. Both ways pick their commands by the same rule, so they agree on what
 * belongs to the question. A last check then looks at the outbox, the records and the server's
 * copies, and either lets the question go, names what it waits for, or throws when waiting can't
 * help.
 */
import { integerOf, objectIn, textOf } from '#base/json.ts';
import { getQueuedCommand, hasOutboxCommandFor, listQueuedCommands } from '../records/outbox.ts';
import type { RecordCommand } from '../records/record-command.ts';
import type { RecordEntity } from '../records/record-entity.ts';
import type { RecordStore } from '../records/record-store.ts';
import { serverCopyOf } from '../records/server-copies.ts';
import { prepareCommand } from '../sync/prepare-command.ts';
import { SyncStateError } from '../sync/sync-errors.ts';
import type { SyncPassToken } from '../sync/sync-pass-token.ts';
import { type ConfidantGround, requireActiveRecord } from './confidant-ground.ts';
import { SourcePushFailed } from './failures.ts';
import { recordProblemCode } from './record-conflicts.ts';

/** The records that the service needs before it can answer. */
export interface TurnSources {
  readonly entryId: string;
  readonly conversationId: string;
  /** The answer may use what belongs to the entry. */
  readonly usesEntry: boolean;
}

function concerns({ command, payload }: RecordCommand, sources: TurnSources): boolean {
  const ids: readonly unknown[] = [sources.entryId, sources.conversationId];
  if (ids.includes(payload.id)) return true;
  // A change to something that hangs on the entry, not to the entry itself, counts only if the
  // answer may draw on it.
  if (sources.usesEntry && payload.entryId === sources.entryId) return true;
  const { records } = payload;
  // An import holds many records in one command and names them in a list. One match is enough, so
  // the whole import then counts as a source.
  if (!command.startsWith('import_') || !Array.isArray(records)) return false;
  return records.some((record) => ids.includes(objectIn(record)?.id));
}

async function waitingCommands(
  { database }: RecordStore,
  token: SyncPassToken,
  sources: TurnSources,
): Promise<readonly RecordCommand[]> {
  const queued = await token.during(listQueuedCommands(database, token.recordScope));
  return queued.filter((command) => concerns(command, sources));
}

const carriedCommands: ReadonlySet<string> = new Set([
  'create_entry',
  'create_conversation',
  'update_entry',
]);
/**
 * Eight waiting commands can still go along; with a ninth none do, as the list is never cut short.
 */
const mostCarried = 8;

/** Changes that can go along with the question itself; none when they have to go before it. */
export async function collectEnsureCommands(
  { store, syncParts }: ConfidantGround,
  token: SyncPassToken,
  sources: TurnSources,
): Promise<readonly RecordCommand[]> {
  const commands = await waitingCommands(store, token, sources);
  // Two changes to one record can't go along. A create_entry and an update_entry for the same id
  // make two commands but one id, and 1 < 2 gives an empty list.
  const ids = new Set(commands.map(({ payload }) => payload.id));
  const canGo = commands.every(({ command }) => carriedCommands.has(command));
  if (commands.length > mostCarried || ids.size < commands.length || !canGo) return [];
  for (const { payload } of commands)
    if (!(await token.during(areSourcesKnown(store, token.recordScope, payload)))) return [];
  const prepared: RecordCommand[] = [];
  for (const { operationId } of commands) {
    // Read again by its operation, because the awaits since the listing leave time for the queue
    // to change. A command that has gone by now is left out.
    const command = await token.during(
      getQueuedCommand(store.database, token.recordScope, operationId),
    );
    // One that already has an answer gives up the whole list, also what was prepared before it.
    if (command?.answer) return [];
    if (command) prepared.push(await token.during(prepareCommand(syncParts, token, command)));
  }
  return prepared;
}

async function areSourcesKnown(
  store: RecordStore,
  scope: string,
  { sourceRef, sourceRefs }: RecordCommand['payload'],
): Promise<boolean> {
  const references = [sourceRef, ...(Array.isArray(sourceRefs) ? sourceRefs : [])];
  for (const reference of references.map(objectIn)) {
    // Only a reference to revision 0 needs a look at the server's copies. Any other revision, or
    // none at all, passes without one.
    if (integerOf(reference?.revision) !== 0) continue;
    if (!(await serverCopyOf(store, scope, textOf(reference?.objectId) ?? ''))) return false;
  }
  return true;
}

/** Sends what the question rests on before it. */
export async function pushSources(
  { store, sync }: ConfidantGround,
  token: SyncPassToken,
  sources: TurnSources,
): Promise<void> {
  for (const { operationId } of await waitingCommands(store, token, sources)) {
    const command = await token.during(
      getQueuedCommand(store.database, token.recordScope, operationId),
    );
    // Pushed in the order of the queue, each finished before the next begins. The first error
    // stops the rest, which stay unsent by this call.
    const outcome = command && (await token.during(sync.pushCommandOnce(token, command)));
    if (outcome?.error !== undefined) throw new SourcePushFailed(outcome.error);
  }
}

export type TurnBlocker = 'entry_pending' | 'conversation_pending';

/**
 * Imported records are left out: they may stand at revision 0 without counting as local only.
 */
const isLocalOnly = ({ revision, payload }: RecordEntity): boolean =>
  revision === 0 && payload.imported !== true;

interface BlockerOptions {
  /** What waits goes along with the question. */
  readonly isCarried: boolean;
  /** The writer let the answer use the note. */
  readonly needsPolicy: boolean;
}

/** What still keeps the question back. Fails when that can't get better by itself. */
export async function turnBlocker(
  { store }: ConfidantGround,
  token: SyncPassToken,
  { entryId, conversationId, usesEntry }: TurnSources,
  { isCarried, needsPolicy }: BlockerOptions,
): Promise<TurnBlocker | undefined> {
  const { recordScope: scope } = token;
  const { database } = store;
  // Never returns, it only throws; the callers still write return so that the compiler sees the
  // path end.
  const refuse = async (id: string): Promise<never> => {
    throw new SyncStateError(await token.during(recordProblemCode(store, scope, id)));
  };
  const withEntry = { includeEntry: usesEntry };
  const isEntryPending = await token.during(
    hasOutboxCommandFor(database, scope, entryId, withEntry),
  );
  const isConversationPending = await token.during(
    hasOutboxCommandFor(database, scope, conversationId),
  );
  // Looked at last: meanwhile the sync may have brought them to the service.
  const entry = requireActiveRecord(store, scope, entryId);
  const conversation = requireActiveRecord(store, scope, conversationId);
  // A record that is only here and has no command waiting would never reach the service, so
  // waiting for it would have no end.
  if (isLocalOnly(entry) && !isEntryPending) return refuse(entryId);
  if (isLocalOnly(conversation) && !isConversationPending) return refuse(conversationId);
  // What is carried counts as settled, and the checks for conflict and policy below are then
  // passed over. The entry is asked about first, so with both pending the answer is entry_pending.
  if (isEntryPending) return isCarried ? undefined : 'entry_pending';
  if (isConversationPending) return isCarried ? undefined : 'conversation_pending';
  const inConflict = { ...withEntry, state: 'conflict' } as const;
  // A conflict over the entry matters only if the answer uses it.
  if (usesEntry && (await token.during(hasOutboxCommandFor(database, scope, entryId, inConflict))))
    return refuse(entryId);
  if (!needsPolicy) return undefined;
  const copy = await token.during(serverCopyOf(store, scope, entryId));
  // The policy is read from the server's copy, not from the local record, so a permission given
  // here that the copy doesn't show yet is refused, as is an entry without a copy.
  return copy?.payload.aiPolicy === 'entry_context' ? undefined : refuse(entryId);
}
