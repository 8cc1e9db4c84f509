/*
 * Waits for the results of accepted questions over job streams and hands a finished status to
 * settleJob. Watching a conversation, or waking up, searches the stored intents and starts a
 * follow loop for each accepted job that is watched, wanted and not yet followed. A loop listens,
 * pauses and listens again until the job is over, nobody watches, or its time is up. The sets and
 * maps of the class are how the public calls reach running loops: they end pauses, cancel streams
 * and mark jobs as unwanted.
 */
import { fetchJobStatus, openJobStream } from '#backend/answers/answer-requests.ts';
import { isJobOver, type JobStatus } from '#backend/answers/job-status.ts';
import { getIntent, listIntents } from '../records/intents.ts';
import type { SyncPassToken } from '../sync/sync-pass-token.ts';
import { readIntent } from './ask-intent.ts';
import type { ConfidantGround } from './confidant-ground.ts';
import { jobStreamBackoffMs } from './failures.ts';
import { logAskStep } from './log-ask-step.ts';
import { settleJob } from './settle-job.ts';

/**
 * Three minutes for one loop. The limit is checked before a pause, so the last pause and stream
 * may run past it.
 */
const followLimitMs = 180_000;

interface Followed {
  readonly id: string;
  readonly jobId: string;
}

/**
 * Waits for answers while somebody looks at their conversation. All others come with a pass of the
 * sync, which also asks after them.
 */
export class JobFollower {
  readonly #ground: ConfidantGround;
  /**
   * Counts the watchers of each conversation: with two of them, the first to leave lowers the
   * count to 1 and the following goes on.
   */
  readonly #watched = new Map<string, number>();
  /**
   * Jobs that have a loop or a held stream; #followAccepted skips them, so no job gets a second
   * loop.
   */
  readonly #followed = new Set<string>();
  readonly #unwanted = new Set<string>();
  readonly #streams = new Map<string, () => void>();
  readonly #sleepers = new Set<() => void>();
  #isResting = false;

  constructor(ground: ConfidantGround) {
    this.#ground = ground;
  }

  /** Follows the answers of a conversation until the call that comes back. */
  watch(conversationId: string): () => void {
    this.#watched.set(conversationId, (this.#watched.get(conversationId) ?? 0) + 1);
    this.resumeFollowing();
    let isWatching = true;
    // May be called twice: the flag lets only the first call lower the count, so a repeated call
    // can't take away somebody else's watch.
    return () => {
      const others = (this.#watched.get(conversationId) ?? 0) - (isWatching ? 1 : 0);
      isWatching = false;
      if (others > 0) this.#watched.set(conversationId, others);
      else this.#watched.delete(conversationId);
    };
  }

  rest(): void {
    this.#isResting = true;
  }

  /** Nothing waits any longer: what is to come may be there already. */
  wake(): void {
    // Cleared before the sleepers wake, since a loop checks the flag right after its pause and
    // would end. Each sleeper removes itself from the set, which a Set allows while it is
    // iterated.
    this.#isResting = false;
    for (const wake of this.#sleepers) wake();
    this.resumeFollowing();
  }

  stop(): void {
    // Set first, so that the woken loops find themselves over and open no further stream.
    this.#isResting = true;
    this.#watched.clear();
    for (const wake of this.#sleepers) wake();
    for (const cancel of this.#streams.values()) cancel();
  }

  resumeFollowing(): void {
    if (this.#watched.size > 0 && !this.#isResting)
      this.#ground.runQuietly(() => this.#followAccepted());
  }

  /** Nobody wants this answer any more. */
  leave(jobId: string): void {
    // Marked before the stream is cancelled, so that a status which still arrives isn't settled
    // and the loop ends.
    this.#unwanted.add(jobId);
    this.#streams.get(jobId)?.();
    this.#streams.delete(jobId);
  }

  takeUp(jobId: string): void {
    this.#unwanted.delete(jobId);
    this.resumeFollowing();
  }

  async #followAccepted(): Promise<void> {
    const token = this.#ground.token();
    const intents = await token.during(listIntents(this.#ground.store, token.recordScope));
    for (const { id, state, jobId, conversationId } of intents.map(readIntent)) {
      const isWatched = this.#watched.has(conversationId ?? '');
      if (state !== 'accepted' || jobId === undefined || !isWatched) continue;
      if (this.#followed.has(jobId) || this.#unwanted.has(jobId)) continue;
      this.#ground.runQuietly(() => this.follow(token, { id, jobId }));
    }
  }

  /** The stream on which the question was taken brings its answer, too, unless it breaks off. */
  holdStream(jobId: string, cancel: () => void): void {
    this.#followed.add(jobId);
    this.#streams.set(jobId, cancel);
  }

  dropStream(jobId: string): void {
    this.#followed.delete(jobId);
    this.#streams.get(jobId)?.();
    this.#streams.delete(jobId);
  }

  async follow(
    token: SyncPassToken,
    job: Followed,
    dispatched?: Promise<JobStatus | undefined>,
  ): Promise<void> {
    const { jobId } = job;
    if (this.#unwanted.has(jobId)) return;
    // A job marked by holdStream passes only together with the promise of that stream; a second
    // plain call ends here.
    if (this.#followed.has(jobId) && !dispatched) return;
    this.#followed.add(jobId);
    try {
      const status = await dispatched;
      // A held stream that ended without a status is logged as lost; the loop then opens a stream
      // of its own.
      if (dispatched && !status) await this.#noteLostStream(token, job);
      await this.#followToEnd(token, job, status);
    } finally {
      this.#followed.delete(jobId);
      this.#streams.delete(jobId);
    }
  }

  #isOver(token: SyncPassToken, jobId: string): boolean {
    return this.#isResting || !token.isCurrent || this.#unwanted.has(jobId);
  }

  async #noteLostStream(token: SyncPassToken, { id, jobId }: Followed): Promise<void> {
    if (this.#isOver(token, jobId)) return;
    const intent = await getIntent(this.#ground.store, token.recordScope, id);
    if (intent) logAskStep(readIntent(intent), 'stream_lost', this.#ground.now());
  }

  async #followToEnd(token: SyncPassToken, job: Followed, known?: JobStatus): Promise<void> {
    const { id, jobId } = job;
    const startedAt = this.#ground.now();
    let status = known;
    for (let attempt = 0; ; attempt += 1) {
      // Comes before the check for an end: a final status that has arrived is stored even while
      // resting, unless the answer is unwanted.
      if (status && isJobOver(status)) {
        if (!this.#unwanted.has(jobId)) await settleJob(this.#ground, token, id, status);
        return;
      }
      if (this.#isOver(token, jobId)) return;
      // The first round listens at once. Later rounds need a watcher and time left, and check
      // again after the pause, because much can change during it.
      if (attempt > 0) {
        if (!(await this.#isStillWatched(token, id))) return;
        if (this.#ground.now() - startedAt >= followLimitMs) return;
        await this.#pause(jobStreamBackoffMs(attempt));
        if (this.#isOver(token, jobId)) return;
      }
      // A failed stream counts as no status, which leads to the next attempt instead of ending the
      // loop.
      status = await this.#listen(token, jobId).catch(() => undefined);
    }
  }

  async #isStillWatched(token: SyncPassToken, id: string): Promise<boolean> {
    // Read anew in each round, as something else may have settled or cancelled the question
    // meanwhile.
    const stored = await token.during(getIntent(this.#ground.store, token.recordScope, id));
    const intent = stored && readIntent(stored);
    return intent?.state === 'accepted' && this.#watched.has(intent.conversationId ?? '');
  }

  #pause(ms: number): Promise<void> {
    return new Promise((resolve) => {
      // Serves the timer and an early wake() alike: whichever comes first clears the timer, so the
      // pause ends once.
      const wake = () => {
        clearTimeout(timer);
        this.#sleepers.delete(wake);
        resolve();
      };
      const timer = setTimeout(wake, ms);
      this.#sleepers.add(wake);
    });
  }

  async #listen(token: SyncPassToken, jobId: string): Promise<JobStatus | undefined> {
    const { api } = this.#ground;
    const { result, cancel } = await this.#ground.call(token, (accessToken) =>
      openJobStream(api, accessToken, jobId),
    );
    // While the stream was being opened, leave() and stop() had no cancel function to call, so one
    // that is no longer needed is closed here.
    if (this.#isOver(token, jobId)) {
      cancel();
      return undefined;
    }
    this.#streams.set(jobId, cancel);
    return result;
  }

  fetchStatus(token: SyncPassToken, jobId: string): Promise<JobStatus> {
    const { api } = this.#ground;
    return this.#ground.call(token, (accessToken) => fetchJobStatus(api, accessToken, jobId));
  }
}
