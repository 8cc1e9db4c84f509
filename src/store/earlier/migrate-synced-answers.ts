/*
 * Turns an account's old AI rows that are neither deleted nor dirty into conversations, messages,
 * actions, notes and memories. They go through `keep`, not `commit`, so no command is queued for
 * them. A thread leaves its conversation in a map where later rows look it up, so it has to come
 * before them. New ids are derived from the old ones, which lets a second run recognise what it
 * has already made.
 */
import { sha256Hex } from '#base/digests.ts';
import { type JsonObject, objectIn, textOf } from '#base/json.ts';
import type { ItemRecord } from '../records/item-record.ts';
import { newRecordEntity, type RecordEntity } from '../records/record-entity.ts';
import type { RecordKind } from '../records/record-kinds.ts';
import { guestScope } from '../records/user-scope.ts';
import { aiDataOf, paragraphs } from './legacy-answer-data.ts';
import { syncedAnswerRows } from './legacy-answers.ts';
import type { ScopeMigration } from './scope-migration.ts';

/** Conversations that the server has, too: they are only shown here. */
export async function migrateSyncedAnswers(migration: ScopeMigration): Promise<void> {
  if (migration.scope === guestScope) return;
  const synced = migration.waiting.filter(
    ({ kind, deleted, dirty }) => kind.startsWith('ai_') && !deleted && !dirty,
  );
  const conversations = new Map<unknown, RecordEntity>();
  for (const item of syncedAnswerRows(synced))
    await migration.step(item.kind, item.recordId, () => {
      const data = aiDataOf(migration, item);
      if (item.kind === 'ai_thread') {
        const conversation = conversationOf(migration, item, data);
        // Set before `keepNew` filters: a conversation that is already stored is not written
        // again, yet its rows still need its id and `entryId`.
        conversations.set(item.recordId, conversation);
        return keepNew(migration, [conversation]);
      }
      // A row that finds its thread under neither id is passed over without being set aside. So a
      // thread whose step failed takes its rows with it.
      const conversation =
        conversations.get(data.threadId) ?? conversations.get(data.sourceThreadId);
      if (conversation) keepNew(migration, recordsOf(item, data, conversation));
    });
}

/**
 * Looks among the records not yet flushed and those loaded from the store; one that is there is
 * left as it stands, with whatever was changed in it since.
 */
const keepNew = (migration: ScopeMigration, records: readonly RecordEntity[]): void =>
  migration.keep(records.filter(({ id }) => !migration.record(id)));

function conversationOf(
  migration: ScopeMigration,
  item: ItemRecord,
  data: JsonObject,
): RecordEntity {
  const { recordId, updatedAt } = item;
  // A thread without a sign gets one named after itself: thread `t1` has `orphan:t1`, for which
  // `entryFor` finds or makes an empty entry.
  const signId = textOf(objectIn(data.sign)?.id) ?? `orphan:${recordId}`;
  const payload = {
    entryId: migration.entryFor(signId, item).id,
    title: textOf(data.title) ?? '',
    activeHead: null,
    imported: true,
    legacyId: recordId,
  };
  const id = `legacy-conversation:${sha256Hex(recordId)}`;
  return newRecordEntity({ id, kind: 'conversation', payload }, updatedAt);
}

function recordsOf(
  { kind, recordId, updatedAt }: ItemRecord,
  data: JsonObject,
  conversation: RecordEntity,
): readonly RecordEntity[] {
  // The kind is hashed too, so a turn and an action that share a `recordId` get different ids.
  const id = `legacy:${sha256Hex(`${kind}:${recordId}`)}`;
  const { entryId } = conversation.payload;
  const made = (recordKind: RecordKind, payload: JsonObject, ownId = id) =>
    newRecordEntity(
      { id: ownId, kind: recordKind, payload: { entryId, ...payload, imported: true } },
      updatedAt,
    );
  const own = { conversationId: conversation.id };
  const text = textOf(data.text) ?? '';
  if (kind === 'ai_turn') {
    const reading = objectIn(data.reading) ?? {};
    // One turn makes two records, so the question needs an id of its own; `replyTo` ties the
    // answer to it.
    const question = `user:${id}`;
    const body = paragraphs(reading.heard, reading.angle);
    const answer = { ...own, role: 'assistant', body, legacyReading: reading, replyTo: question };
    return [
      made('message', { ...own, role: 'user', body: textOf(data.message) ?? '' }, question),
      made('message', answer),
    ];
  }
  if (kind === 'ai_action') return [made('action', { text, origin: 'ai', state: 'accepted' })];
  if (kind === 'ai_progress') return [made('note', { ...own, type: 'progress', body: text })];
  // Whatever kind was not matched above ends here.
  const memory = { scope: 'entry', scopeId: entryId, proposition: text, status: 'candidate' };
  return [made('memory', memory)];
}
