import { childrenOfKind } from '../readings/entry-index.ts';
import type { RecordRepository } from '../readings/record-repository.ts';
import { signActionRecordId } from '../readings/sign-actions.ts';
import { newCommand } from '../records/record-command.ts';
import { isPurged, type RecordEntity } from '../records/record-entity.ts';
import { type CommandName, type RecordKind, readAs } from '../records/record-kinds.ts';
import { isRecordAiEligible } from '../records/record-search.ts';
import type { RecordStore } from '../records/record-store.ts';
import type { SyncPassToken } from '../sync/sync-pass-token.ts';

const newestFirst = (a: RecordEntity, b: RecordEntity): number =>
  b.occurredAt - a.occurredAt || b.createdAt - a.createdAt;

export const recordsOfKind = (
  store: RecordStore,
  scope: string,
  kind: RecordKind,
): RecordEntity[] =>
  [...store.loadedRecords(scope).values()].filter((record) => record.kind === kind);

/** All that an entry ever had, but for what was deleted for good. */
export const countConversations = (store: RecordStore, scope: string, entryId: string): number =>
  recordsOfKind(store, scope, 'conversation').filter(
    (record) => !isPurged(record) && readAs('conversation', record).entryId === entryId,
  ).length;

/** The conversations on a reading that go on, the newest first. */
export function conversationsOfEntry(
  repository: RecordRepository,
  scope: string,
  entryId: string,
): readonly RecordEntity[] {
  const index = repository.entryIndexOf(scope);
  return childrenOfKind(index, entryId, 'conversation')
    .filter((record) => isRecordAiEligible(index.records, record))
    .sort(newestFirst);
}

/** The oldest first. */
export function messagesOfConversation(
  repository: RecordRepository,
  scope: string,
  conversationId: string,
): readonly RecordEntity[] {
  const index = repository.entryIndexOf(scope);
  const entryId = index.records.get(conversationId)?.payload.entryId;
  return childrenOfKind(index, String(entryId), 'message').filter(
    (record) =>
      readAs('message', record).conversationId === conversationId &&
      isRecordAiEligible(index.records, record),
  );
}

/** Actions that people have taken over from answers on this reading, the newest first. */
export const adoptedSteps = (
  repository: RecordRepository,
  scope: string,
  entryId: string,
): readonly RecordEntity[] =>
  childrenOfKind(repository.entryIndexOf(scope), entryId, 'action')
    .filter((action) => readAs('action', action).origin === 'ai')
    .sort((a, b) => b.createdAt - a.createdAt);

export const stepActionId = (entryId: string, messageId: string): string =>
  signActionRecordId(entryId, `step:${messageId}`);

/** The action that the step of an answer has become. */
export function stepActionFor(
  entryId: string,
  messageId: string,
  steps: readonly RecordEntity[],
): RecordEntity | undefined {
  if (steps.length === 0) return undefined;
  const id = stepActionId(entryId, messageId);
  return (
    steps.find((step) => step.id === id) ??
    steps.find((step) => readAs('action', step).sourceRef?.objectId === messageId)
  );
}

interface CommandOptions {
  readonly baseRevision?: number;
  /** In place of all that the record says. */
  readonly payload?: RecordEntity['payload'];
}

/** Keeps one record together with the command that tells the server. */
export function commitRecordCommand(
  store: RecordStore,
  token: SyncPassToken,
  name: CommandName,
  record: RecordEntity,
  { baseRevision, payload = { id: record.id, ...record.payload } }: CommandOptions = {},
): Promise<void> {
  token.throwIfOver();
  const command = newCommand(name, payload, baseRevision);
  return token.during(store.commitRecords(token.recordScope, { records: [record], command }));
}
