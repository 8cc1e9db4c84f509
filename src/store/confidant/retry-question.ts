import { randomUuidV4 } from '#base/uuid.ts';
import { getIntent, type Intent, listIntents } from '../records/intents.ts';
import { hasOutboxCommandFor } from '../records/outbox.ts';
import { newCommand } from '../records/record-command.ts';
import { readAs } from '../records/record-kinds.ts';
import { SyncStateError } from '../sync/sync-errors.ts';
import type { SyncPassToken } from '../sync/sync-pass-token.ts';
import {
  type AskIntent,
  changeIntent,
  type IntentState,
  mayBeOnServer,
  messageIdOf,
  readIntent,
} from './ask-intent.ts';
import type { ConfidantGround } from './confidant-ground.ts';
import { messagesOfConversation } from './conversation-records.ts';
import { inOrderAsked } from './message-order.ts';
import { requeueConflicts } from './record-conflicts.ts';

const endedStates: ReadonlySet<IntentState> = new Set(['failed', 'retryable_failed', 'cancelled']);

/** Nothing else of the conversation may be on its way. */
const isOpen = ({ state, cancelPending }: AskIntent): boolean =>
  state === 'queued' || state === 'accepted' || cancelPending;

const newAttempt = {
  jobId: undefined,
  headRetries: undefined,
  error: undefined,
  serverFailures: undefined,
  retryAt: undefined,
  cancelPending: undefined,
  failureStage: undefined,
  waitsForNetwork: undefined,
};

/** The intent of a question that is asked once more. */
function askedAgain(intent: AskIntent, nowMs: number, isOnline: boolean) {
  // The service may have it already, and then it must know it again.
  const isSameRequest = mayBeOnServer(intent);
  return {
    ...newAttempt,
    ...(!isSameRequest && {
      operationId: randomUuidV4(),
      dispatchedAt: undefined,
      expectedHead: undefined,
    }),
    attempt: (intent.attempt ?? 0) + 1,
    hadJob: intent.jobId !== undefined || intent.hadJob || undefined,
    queuedAt: nowMs,
    ...(!isOnline && { waitsForNetwork: true }),
  };
}

/**
 * Lets a question that failed or was stopped wait to be sent again; gives it, or nothing where that
 * can't be: only the last one of a conversation can, while nothing else of it is on its way.
 */
export async function retryQuestion(
  ground: ConfidantGround,
  token: SyncPassToken,
  id: string,
): Promise<AskIntent | undefined> {
  const { store, repository } = ground;
  const { recordScope: scope } = token;
  const stored = await token.during(getIntent(store, scope, id));
  if (!stored) throw new SyncStateError('record_unavailable');
  const intent = readIntent(stored);
  const { conversationId = '' } = intent;
  const isLast = (others: readonly AskIntent[]) =>
    inOrderAsked(messagesOfConversation(repository, scope, conversationId), [intent, ...others])
      .filter((message) => readAs('message', message).role !== 'assistant')
      .at(-1)?.id === messageIdOf(id);
  const isFree = (intents: readonly Intent[]) => {
    const others = intents
      .map(readIntent)
      .filter((other) => other.conversationId === conversationId);
    return isLast(others) && !others.some(isOpen);
  };
  if (!endedStates.has(intent.state) || !isFree(await token.during(listIntents(store, scope))))
    return undefined;

  await repairSources(ground, token, intent);
  const members = askedAgain(intent, ground.now(), ground.isOnline);
  const { state, attempt } = stored;
  const guards = { expectedState: String(state), expectedValues: { attempt }, isFree };
  const change = { state: 'queued', members } as const;
  const isQueued = await token.during(changeIntent(store, scope, stored, change, guards));
  return isQueued ? readIntent({ ...stored, ...members, state: 'queued' }) : undefined;
}

/** Sends once more what the server refused or never heard of, and the question rests on. */
async function repairSources(
  { store }: ConfidantGround,
  token: SyncPassToken,
  { entryId, conversationId }: AskIntent,
): Promise<void> {
  const { recordScope: scope } = token;
  await token.during(requeueConflicts(store, scope, [String(entryId), String(conversationId)]));
  await createAgain(store, token, 'create_entry', String(entryId));
  await createAgain(store, token, 'create_conversation', String(conversationId));
}

async function createAgain(
  store: ConfidantGround['store'],
  token: SyncPassToken,
  command: 'create_entry' | 'create_conversation',
  id: string,
): Promise<void> {
  const { recordScope: scope } = token;
  if (await token.during(hasOutboxCommandFor(store.database, scope, id, { command }))) return;
  // Looked at last: meanwhile the sync may have brought it to the service.
  const record = store.loadedRecordInScope(scope, id);
  if (record?.revision !== 0 || record.payload.imported === true) return;
  // Only an entry has one.
  const { signSnapshotId = '' } = readAs('entry', record);
  const snapshot = store.loadedRecordInScope(scope, signSnapshotId);
  const payload = { id, ...record.payload, ...(snapshot && { signSnapshot: snapshot.payload }) };
  const records = snapshot ? [record, snapshot] : [record];
  await token.during(
    store.commitRecords(scope, { records, command: newCommand(command, payload) }),
  );
}
