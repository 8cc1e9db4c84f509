import {
  isJobCancelled,
  isJobOver,
  isJobSucceeded,
  type JobStatus,
} from '#backend/answers/job-status.ts';
import { textOf } from '#base/json.ts';
import { getIntent } from '../records/intents.ts';
import { applyPulledPage, readCursor } from '../records/pulled-records.ts';
import { recordFromJson } from '../records/record-entity.ts';
import type { SyncPassToken } from '../sync/sync-pass-token.ts';
import { changeIntent, type IntentState, readIntent } from './ask-intent.ts';
import type { ConfidantGround } from './confidant-ground.ts';
import { logAskResult, logAskStep } from './log-ask-step.ts';

/** Brings a question to the end that its job has come to, and keeps the answer. */
export async function settleJob(
  ground: ConfidantGround,
  token: SyncPassToken,
  id: string,
  status: JobStatus,
): Promise<void> {
  const { store } = ground;
  const { recordScope: scope } = token;
  const stored = await token.during(getIntent(store, scope, id));
  const intent = stored && readIntent(stored);
  if (intent?.state !== 'accepted' || intent.jobId !== status.id || !isJobOver(status)) return;
  if (isJobSucceeded(status)) {
    const answer = recordFromJson(status.result!);
    const cursor = await token.during(readCursor(store, scope));
    await token.during(applyPulledPage(store, scope, [answer], cursor));
  }
  const code = textOf(status.error?.code);
  const change = { state: status.state as IntentState, members: { ...(code && { error: code }) } };
  const guards = { expectedState: 'accepted', expectedValues: { jobId: status.id } };
  const isSettled = await token.during(changeIntent(store, scope, stored!, change, guards));
  if (!isSettled) return;
  store.revision.value += 1;
  // The answer has moved the head of its conversation, which the next question has to name.
  if (isJobSucceeded(status)) void ground.sync.requestSync('send');
  const otherwise = isJobCancelled(status) ? 'cancelled' : 'failed';
  const outcome = isJobSucceeded(status) ? 'success' : otherwise;
  logAskResult(intent, outcome);
  const error = code === undefined ? {} : ({ error_domain: 'api', error_code: code } as const);
  logAskStep(intent, 'result', ground.now(), { outcome, ...error });
}
