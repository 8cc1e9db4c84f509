/*
 * Builds the views of one conversation from its message records, the stored intents and the
 * helpful votes. The intents give the messages their order and the questions their state, and the
 * replyTo of an answer leads back to the question whose sources it shows. Everything is read
 * afresh on each call, and nothing is written.
 */
import type { RecordRepository } from '../readings/record-repository.ts';
import { entryNoteBody } from '../readings/sign-notes.ts';
import { listIntents } from '../records/intents.ts';
import type { RecordEntity } from '../records/record-entity.ts';
import { readAs } from '../records/record-kinds.ts';
import type { SyncPassToken } from '../sync/sync-pass-token.ts';
import { type AskIntent, intentIdOf, readIntent } from './ask-intent.ts';
import type { ConfidantGround } from './confidant-ground.ts';
import { adoptedSteps, messagesOfConversation, stepActionFor } from './conversation-records.ts';
import { readHelpfulVotes } from './helpful-votes.ts';
import { inOrderAsked } from './message-order.ts';
import {
  type MessageView,
  messageAttachments,
  messageViewOf,
  type SourceChip,
} from './message-view.ts';

/** What the answer to this question could draw on. */
function messageSources(
  repository: RecordRepository,
  scope: string,
  question: RecordEntity,
  intent: AskIntent | undefined,
): readonly SourceChip[] {
  // The two permissions differ when the policy leaves them out: the note needs an entryContext of
  // exactly true, while photos count unless attachments is false. Without a stored intent only
  // 'asked' remains.
  const { entryId, assetIds } = readAs('message', question);
  const policy = intent?.contextPolicy;
  const entry = repository.entryIndexOf(scope).records.get(entryId ?? '');
  const signId = entry && readAs('entry', entry).signId;
  const hasNote =
    policy?.entryContext === true &&
    signId !== undefined &&
    entryNoteBody(repository, scope, signId).trim() !== '';
  const hasPhotos = policy !== undefined && policy.attachments !== false && assetIds.length > 0;
  const kinds = ['asked', hasNote && 'note', hasPhotos && 'photo'] as const;
  // All chips carry the time of the question, not that of the note or the photo.
  return kinds.flatMap((kind) => (kind ? { kind, atMs: question.createdAt } : []));
}

/** All messages of a conversation, the oldest first. */
export async function loadMessages(
  { repository, store }: ConfidantGround,
  token: SyncPassToken,
  conversationId: string,
): Promise<readonly MessageView[]> {
  const { recordScope: scope } = token;
  const asked = (await token.during(listIntents(store, scope))).map(readIntent);
  const intents = new Map(asked.map((intent) => [intent.id, intent]));
  const votes = await token.during(readHelpfulVotes(store.database, scope));
  // The order may come with changed dates: a question dated 100 with an answer dated 90 becomes
  // 89, if its intent is still stored. The views and source chips below use these dates, so they
  // agree with each other.
  const messages = inOrderAsked(messagesOfConversation(repository, scope, conversationId), asked);
  const byId = new Map(messages.map((message) => [message.id, message]));
  const intentOf = ({ id }: RecordEntity) => intents.get(intentIdOf(id));
  const records = store.loadedRecords(scope);
  return messages.map((record) => {
    const { replyTo, entryId = '' } = readAs('message', record);
    // An answer whose question isn't in this conversation gets no sources.
    const question = byId.get(replyTo ?? '');
    const steps = adoptedSteps(repository, scope, entryId);
    return messageViewOf(record, {
      intent: intentOf(record),
      photos: messageAttachments(records, record),
      isHelpful: votes[record.id]?.v === true,
      sources: question && messageSources(repository, scope, question, intentOf(question)),
      stepAction: stepActionFor(entryId, record.id, steps),
    });
  });
}
