import { postJobCancel } from '#backend/answers/answer-requests.ts';
import {
  isJobCancelled,
  isJobOver,
  isJobSucceeded,
  type JobStatus,
} from '#backend/answers/job-status.ts';
import { getIntent, type Intent } from '../records/intents.ts';
import type { SyncPassToken } from '../sync/sync-pass-token.ts';
import {
  type AskIntent,
  changeIntent,
  type IntentChange,
  type IntentState,
  readIntent,
} from './ask-intent.ts';
import type { ConfidantGround } from './confidant-ground.ts';
import { isServerError, isStateError, isTurnedDown, serverFailureBackoffMs } from './failures.ts';
import type { JobFollower } from './job-follower.ts';
import { settleJob } from './settle-job.ts';
import { syncedJobId } from './synced-job-id.ts';
import { postTurn, turnBody, uploadAssets } from './turn-request.ts';

const withoutDispatch = {
  dispatchedAt: undefined,
  expectedHead: undefined,
  serverFailures: undefined,
  retryAt: undefined,
  cancelPending: undefined,
  waitsForNetwork: undefined,
};

/**
 * What becomes of a question whose job was told to stop, by what the service says of the job then.
 * One that stays "accepted" is settled as its job has ended.
 */
export function afterCancel(state: IntentState, status: JobStatus): IntentChange {
  const endedByItself = isJobOver(status) && !isJobCancelled(status);
  const isKept = isJobSucceeded(status) || (endedByItself && state === 'accepted');
  if (isKept) return { state: 'accepted', members: { cancelPending: undefined } };
  // It may have heard of it and go on all the same: nobody knows yet how that ends.
  return { state: 'cancelled', members: { cancelPending: isJobOver(status) ? undefined : true } };
}

/** Stops questions, here at once and at the service as soon as it can be reached. */
export class QuestionCanceller {
  readonly #ground: ConfidantGround;
  readonly #follower: JobFollower;
  readonly #running = new Map<string, Promise<void>>();

  constructor(ground: ConfidantGround, follower: JobFollower) {
    this.#ground = ground;
    this.#follower = follower;
  }

  /** Stops a question as far as is known of it: a job is told so at once, all else later. */
  async cancel(token: SyncPassToken, id: string): Promise<void> {
    this.#ground.store.refuseIfClosed(token.recordScope);
    for (;;) {
      const stored = await token.during(getIntent(this.#ground.store, token.recordScope, id));
      if (!stored) return;
      const intent = readIntent(stored);
      if (intent.jobId !== undefined) return this.#cancelJobOnce(token, intent.jobId, stored);
      const change: IntentChange = {
        state: 'cancelled',
        members:
          intent.dispatchedAt === undefined
            ? withoutDispatch
            : { serverFailures: undefined, retryAt: undefined, cancelPending: true },
      };
      // It may have been taken, or asked again, in this very moment.
      if (await this.#change(token, stored, change)) return;
    }
  }

  #change(token: SyncPassToken, stored: Intent, change: IntentChange): Promise<boolean> {
    const { state, operationId, attempt, jobId } = stored;
    const guards = {
      expectedState: String(state),
      expectedValues: { operationId, attempt, jobId },
    };
    const { store } = this.#ground;
    return token.during(changeIntent(store, token.recordScope, stored, change, guards));
  }

  #cancelJobOnce(token: SyncPassToken, jobId: string, stored: Intent): Promise<void> {
    const running =
      this.#running.get(jobId) ??
      this.#cancelJob(token, jobId, stored).finally(() => this.#running.delete(jobId));
    this.#running.set(jobId, running);
    return running;
  }

  async #cancelJob(token: SyncPassToken, jobId: string, stored: Intent): Promise<void> {
    const { api } = this.#ground;
    this.#follower.leave(jobId);
    try {
      await this.#ground.call(token, (accessToken) => postJobCancel(api, accessToken, jobId));
    } catch (error) {
      this.#follower.takeUp(jobId);
      throw error;
    }
    const status = await this.#follower.fetchStatus(token, jobId);
    await this.#change(token, stored, afterCancel(readIntent(stored).state, status));
    await settleJob(this.#ground, token, String(stored.id), status);
  }

  /** Tells the service of a question that was stopped while it may have been on its way there. */
  async finish(token: SyncPassToken, stored: Intent): Promise<void> {
    const intent = readIntent(stored);
    try {
      if (intent.jobId === undefined && !(await this.#learnJob(token, stored, intent))) return;
      await this.cancel(token, intent.id);
    } catch (error) {
      if (!token.isCurrent) throw error;
      if (isServerError(error)) await this.#putOff(token, intent.id);
    }
  }

  /**
   * Where the sync knows no job of it, asks the question once more, by which the service tells the
   * one that it has made of it. Gives whether there is one.
   */
  async #learnJob(token: SyncPassToken, stored: Intent, intent: AskIntent): Promise<boolean> {
    try {
      const known = await syncedJobId(this.#ground, token, intent);
      if (known !== undefined) return await this.#noteJob(token, stored, known);
      const body = turnBody(intent, await uploadAssets(this.#ground, token, intent));
      const { jobId, cancel } = await this.#ground.call(token, (accessToken) =>
        postTurn(this.#ground, accessToken, intent, body),
      );
      cancel();
      return await this.#noteJob(token, stored, jobId);
    } catch (error) {
      if (!token.isCurrent || !(isStateError(error) || isTurnedDown(error))) throw error;
      await this.forgetDispatch(token, intent.id);
      return false;
    }
  }

  #noteJob(token: SyncPassToken, stored: Intent, jobId: string): Promise<boolean> {
    const members = { jobId, cancelPending: true };
    return this.#change(token, stored, { state: 'cancelled', members });
  }

  /** The service has taken a question that was stopped in that moment. */
  async cancelTaken(token: SyncPassToken, id: string, jobId: string): Promise<void> {
    const stored = await token.during(getIntent(this.#ground.store, token.recordScope, id));
    if (stored?.state !== 'cancelled' || stored.jobId !== undefined) return;
    if (await this.#noteJob(token, stored, jobId)) await this.finish(token, { ...stored, jobId });
  }

  /** The service has certainly never taken the question. */
  async forgetDispatch(token: SyncPassToken, id: string): Promise<void> {
    const stored = await token.during(getIntent(this.#ground.store, token.recordScope, id));
    const intent = stored && readIntent(stored);
    if (intent?.state !== 'cancelled' || intent.jobId !== undefined) return;
    await this.#change(token, stored!, { state: 'cancelled', members: withoutDispatch });
  }

  async #putOff(token: SyncPassToken, id: string): Promise<void> {
    const stored = await token.during(getIntent(this.#ground.store, token.recordScope, id));
    const intent = stored && readIntent(stored);
    if (!intent?.cancelPending) return;
    const serverFailures = (intent.serverFailures ?? 0) + 1;
    const retryAt = this.#ground.now() + serverFailureBackoffMs(serverFailures);
    const change: IntentChange = { state: 'cancelled', members: { serverFailures, retryAt } };
    await this.#change(token, stored!, change);
  }
}
