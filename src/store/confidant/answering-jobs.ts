/*
 * Asks the service about each question that it has accepted and settles those whose job is over. A
 * round first turns failed questions that reached the service after all into accepted ones, then
 * polls the accepted ones in turn. Rounds don't overlap within one instance: a dispatch that comes
 * during a round only asks for another.
 */
import type { ApiException } from '#backend/account/client/api-exception.ts';
import { isJobOver } from '#backend/answers/job-status.ts';
import { listIntents } from '../records/intents.ts';
import type { SyncPassToken } from '../sync/sync-pass-token.ts';
import { changeIntent, mayBeOnServer, readIntent } from './ask-intent.ts';
import type { ConfidantGround } from './confidant-ground.ts';
import { classifyConfidantFailure } from './failures.ts';
import type { JobFollower } from './job-follower.ts';
import { logAskStep } from './log-ask-step.ts';
import { settleJob } from './settle-job.ts';
import { syncedJobId } from './synced-job-id.ts';

/**
 * With every pass of the sync, asks after all answers that are still awaited: so they arrive also
 * where nobody has followed them.
 */
export class AnsweringJobs {
  readonly #ground: ConfidantGround;
  readonly #follower: JobFollower;
  #isRunning = false;
  #isAgain = false;

  constructor(ground: ConfidantGround, follower: JobFollower) {
    this.#ground = ground;
    this.#follower = follower;
  }

  async dispatch(token: SyncPassToken, fetchChanges: () => Promise<void>): Promise<void> {
    // A call during a round returns at once, without waiting for the polling. Three such calls in
    // one round lead to one more round, which goes on with the token and fetchChanges of the first
    // call.
    this.#isAgain = this.#isRunning;
    if (this.#isRunning) return;
    this.#isRunning = true;
    try {
      do {
        // Cleared before the polling, so that a call which arrives while it waits is not lost.
        this.#isAgain = false;
        await this.#pollAccepted(token, fetchChanges);
      } while (this.#isAgain);
    } finally {
      this.#isRunning = false;
    }
  }

  /** The service has some questions without us having heard of it; their messages came by the sync. */
  async #recoverDispatched(token: SyncPassToken): Promise<void> {
    const { store } = this.#ground;
    const { recordScope: scope } = token;
    for (const stored of await token.during(listIntents(store, scope))) {
      const intent = readIntent(stored);
      const hasFailed = intent.state === 'retryable_failed' || intent.state === 'failed';
      if (!hasFailed || !mayBeOnServer(intent)) continue;
      const jobId = await syncedJobId(this.#ground, token, intent);
      if (jobId === undefined) continue;
      const { operationId, attempt } = stored;
      // The change is tied to the state, operation and attempt that were read, since the question
      // may have been asked anew while its job was looked up.
      const guards = { expectedState: intent.state, expectedValues: { operationId, attempt } };
      const change = { state: 'accepted', members: { jobId, error: undefined } } as const;
      if (await token.during(changeIntent(store, scope, stored, change, guards)))
        logAskStep(intent, 'accepted', this.#ground.now());
    }
  }

  async #pollAccepted(token: SyncPassToken, fetchChanges: () => Promise<void>): Promise<void> {
    // This goes first, so that the list read next already holds the questions it has made
    // accepted.
    await this.#recoverDispatched(token);
    const intents = await token.during(listIntents(this.#ground.store, token.recordScope));
    const failures: unknown[] = [];
    for (const { id, state, jobId } of intents.map(readIntent)) {
      if (state !== 'accepted' || jobId === undefined) continue;
      try {
        await this.#poll(token, { id, jobId }, fetchChanges);
      } catch (error) {
        // A token that is no longer current ends the whole round. Other errors wait, so that one
        // failing job doesn't keep the later ones from being asked.
        if (!token.isCurrent) throw error;
        failures.push(error);
      }
    }
    // With two failures among five jobs all five have been asked, and the caller gets the first
    // error.
    if (failures.length > 0) throw failures[0];
  }

  async #poll(
    token: SyncPassToken,
    { id, jobId }: { readonly id: string; readonly jobId: string },
    fetchChanges: () => Promise<void>,
  ): Promise<void> {
    try {
      const status = await this.#follower.fetchStatus(token, jobId);
      // A job that isn't over stays accepted and is asked about again in a later round.
      if (isJobOver(status))
        await token.during(settleJob(this.#ground, token, id, status, fetchChanges));
    } catch (error) {
      const isRefused = classifyConfidantFailure(error, 'job') === 'refused';
      // Only a refusal under a current token settles the question, as withheld and with the code
      // of the refusal. After any other error it stays as it was, for a later round.
      if (!token.isCurrent || !isRefused) throw error;
      const { code } = error as ApiException;
      const withheld = { id: jobId, state: 'withheld', result: undefined, error: { code } };
      await token.during(settleJob(this.#ground, token, id, withheld));
    }
  }
}
