import {
  isJobCancelled,
  isJobDone,
  isJobOver,
  type JobStatus,
} from '#backend/answers/job-status.ts';
import { textOf } from '#base/json.ts';
import { getIntent } from '../records/intents.ts';
import { applyPulledPage, readCursor } from '../records/pulled-records.ts';
import { type RecordEntity, readableRecords, recordFromJson } from '../records/record-entity.ts';
import { readAs } from '../records/record-kinds.ts';
import type { SyncPassToken } from '../sync/sync-pass-token.ts';
import {
  type AskIntent,
  changeIntent,
  type IntentState,
  messageIdOf,
  readIntent,
} from './ask-intent.ts';
import type { ConfidantGround } from './confidant-ground.ts';
import { recordsOfKind } from './conversation-records.ts';
import { logAskResult, logAskStep } from './log-ask-step.ts';

/** Whether the record is the answer to this very question. */
function isAnswerTo(intent: AskIntent, record: RecordEntity): boolean {
  const { role, replyTo, conversationId } = readAs('message', record);
  return (
    record.kind === 'message' &&
    role === 'assistant' &&
    replyTo === messageIdOf(intent.id) &&
    conversationId === intent.conversationId
  );
}

/**
 * Keeps the answer of a job that is done, and tells whether it is here. One that didn't come along,
 * or not whole, may be here by the sync, or come with what that fetches now.
 */
async function bringAnswer(
  { store }: ConfidantGround,
  token: SyncPassToken,
  intent: AskIntent,
  { result }: JobStatus,
  fetchChanges?: () => Promise<void>,
): Promise<boolean> {
  const { recordScope: scope } = token;
  const isAnswer = (record: RecordEntity) => isAnswerTo(intent, record);
  const isHere = () => recordsOfKind(store, scope, 'message').some(isAnswer);
  const whole = readableRecords(result ? [result] : [], recordFromJson).filter(isAnswer);
  if (whole.length > 0) {
    const cursor = await token.during(readCursor(store, scope));
    await token.during(applyPulledPage(store, scope, whole, cursor));
    return true;
  }
  if (fetchChanges && !isHere()) await token.during(fetchChanges());
  return isHere();
}

/**
 * Brings a question to the end that its job has come to. Only a pass of the sync, which can fetch
 * what is new, gives up on an answer that is missing; the question waits for the next one.
 */
export async function settleJob(
  ground: ConfidantGround,
  token: SyncPassToken,
  id: string,
  status: JobStatus,
  fetchChanges?: () => Promise<void>,
): Promise<void> {
  const { store } = ground;
  const { recordScope: scope } = token;
  const stored = await token.during(getIntent(store, scope, id));
  const intent = stored && readIntent(stored);
  if (intent?.state !== 'accepted' || intent.jobId !== status.id || !isJobOver(status)) return;
  const isDone = isJobDone(status);
  const isAnswered = isDone && (await bringAnswer(ground, token, intent, status, fetchChanges));
  const isMissing = isDone && !isAnswered;
  if (isMissing && !fetchChanges) return void ground.sync.requestSync('send');
  const code = textOf(status.error?.code);
  const state = isMissing ? 'failed' : (status.state as IntentState);
  const change = { state, members: { ...(code && { error: code }) } };
  const guards = { expectedState: 'accepted', expectedValues: { jobId: status.id } };
  const isSettled = await token.during(changeIntent(store, scope, stored!, change, guards));
  if (!isSettled) return;
  store.revision.value += 1;
  // The answer has moved the head of its conversation, which the next question has to name.
  if (isAnswered) void ground.sync.requestSync('send');
  const otherwise = isJobCancelled(status) ? 'cancelled' : 'failed';
  const outcome = isAnswered ? 'success' : otherwise;
  logAskResult(intent, outcome);
  const error = code === undefined ? {} : ({ error_domain: 'api', error_code: code } as const);
  logAskStep(intent, 'result', ground.now(), { outcome, ...error });
}
