/*
 * Sends feedback on one answer, naming the answer and the question it replies to by id, kind and
 * revision. The answer must be an active record, while the question may be absent. Listeners of
 * trouble are notified only after the call has succeeded, as a failure leaves by the await.
 */
import { postSourceFeedback } from '#backend/answers/answer-requests.ts';
import { msPerDay } from '#calendar/clock-reading.ts';
import { readAs } from '../records/record-kinds.ts';
import type { SyncPassToken } from '../sync/sync-pass-token.ts';
import { type ConfidantGround, requireActiveRecord } from './confidant-ground.ts';
import { type FeedbackCategory, feedbackCategories } from './vocabulary.ts';

const consentMs = 7 * msPerDay;

/** Says what is wrong with an answer, and lets the makers read it with its question for a week. */
export async function sendSourceFeedback(
  ground: ConfidantGround,
  token: SyncPassToken,
  messageId: string,
  category: FeedbackCategory,
  note = '',
): Promise<void> {
  const { api, store } = ground;
  const { recordScope: scope } = token;
  const answer = requireActiveRecord(store, scope, messageId);
  const question = store.loadedRecordInScope(scope, readAs('message', answer).replyTo ?? '');
  // A missing question or a record still at revision 0 is left out, so the list may hold two, one
  // or no sources, with the question first.
  const selectedSources = [question, answer].flatMap((record) =>
    record && record.revision > 0
      ? [{ objectId: record.id, kind: record.kind, revision: record.revision }]
      : [],
  );
  const feedback = {
    selectedSources,
    comment: `${feedbackCategories[category]}\n${note}`,
    consentReceipt: { version: 'feedback-v1', expiresAt: ground.now() + consentMs },
  };
  await ground.call(token, (accessToken) => postSourceFeedback(api, accessToken, feedback));
  ground.trouble.notify();
}
