/*
 * Drives the queued questions to the service in passes, of which one runs at a time. A pass
 * finishes due cancellations, starts a send for each queued question, the oldest first, and then
 * sends the votes. After each send the stored intent decides what follows: nothing, another try
 * after a pause, or giving up. The stored intents are the truth, while the clocks hold only
 * deadlines, retries and counts for this run. Being offline stops the clocks instead of using up
 * time.
 */
import { getIntent, type Intent, listIntents } from '../records/intents.ts';
import { guestScope } from '../records/user-scope.ts';
import type { SyncPassToken } from '../sync/sync-pass-token.ts';
import { faultOfCode } from './ask-faults.ts';
import { type AskIntent, changeIntent, readIntent } from './ask-intent.ts';
import type { QuestionCanceller } from './cancel-question.ts';
import type { ConfidantGround } from './confidant-ground.ts';
import type { Send, TurnSender } from './dispatch-turn.ts';
import { codeFields, logAskStep } from './log-ask-step.ts';
import type { SendClocks } from './send-clocks.ts';

const second = 1000;
/**
 * Three limits work together: 20 seconds to reach the service, ten minutes of waiting in the
 * store, and three minutes while another question is being answered.
 */
const deadlineMs = 20 * second;
const waitingLimitMs = 600 * second;
const busyPauseMs = 5 * second;
const busyLimitMs = 180 * second;
const resendPausesMs = [2 * second, 5 * second, 15 * second] as const;

interface PendingParts {
  readonly ground: ConfidantGround;
  readonly clocks: SendClocks;
  readonly sender: TurnSender;
  readonly canceller: QuestionCanceller;
  /** What else goes out at the end of a pass. */
  readonly sendVotes: (token: SyncPassToken) => Promise<void>;
}

const isBusy = ({ error }: AskIntent): boolean => error === 'turn_in_progress';
const attemptOf = ({ attempt = 0 }: AskIntent): number => attempt;

/** Sends the questions that wait, and gives up on those that can't be sent in time. */
export class PendingQuestions {
  readonly #parts: PendingParts;
  readonly #startedAt: number;
  /**
   * Sends on their way, by question and attempt. They outlive the pass that began them, and pump
   * waits for them at its end.
   */
  readonly #sends = new Map<string, Promise<void>>();
  #running: Promise<void> | undefined;
  #isAgain = false;
  #isStopped = false;

  constructor(parts: PendingParts) {
    this.#parts = parts;
    this.#startedAt = parts.ground.now();
  }

  stop(): void {
    this.#isStopped = true;
  }

  /** Runs one pass, and one more for all who ask during it. Completes when its sends have ended. */
  async pump(): Promise<void> {
    if (this.#isStopped) return;
    // A call during a pass starts no second one; it sets the flag and waits for the same promise.
    if (this.#running) this.#isAgain = true;
    else
      this.#running = this.#parts.ground
        .run(() => this.#runPasses())
        .finally(() => {
          this.#running = undefined;
          // Somebody asked in the very moment when the last pass had ended.
          if (this.#isAgain) void this.pump();
        });
    await this.#running;
    await Promise.all(this.#sends.values());
  }

  async #runPasses(): Promise<void> {
    const { ground } = this.#parts;
    do {
      // Cleared before the pass reads the store, so that a call made during the pass leads to
      // another round.
      this.#isAgain = false;
      const token = ground.token();
      const isSignedIn = token.session.account.state.status === 'signedIn';
      if (token.recordScope === guestScope || !isSignedIn) return;
      // What is stored stays, for the next pass.
      await this.#runPass(token).catch(() => {});
    } while (this.#isAgain && !this.#isStopped);
  }

  async #runPass(token: SyncPassToken): Promise<void> {
    const { ground, canceller, sendVotes } = this.#parts;
    if (!ground.isOnline) return this.#holdAll(token);
    for (const stored of await this.#list(token, 'cancelled')) {
      // A cancellation without a retryAt is due at once; one with a later time waits for another
      // pass.
      const { cancelPending, retryAt = 0 } = readIntent(stored);
      if (cancelPending && retryAt <= ground.now()) await canceller.finish(token, stored);
    }
    // Read only after the cancellations, which may have taken time, so the list is fresh.
    const queued = await this.#list(token, 'queued');
    queued.sort((a, b) => (readIntent(a).createdAt ?? 0) - (readIntent(b).createdAt ?? 0));
    for (const stored of queued) await this.#resume(token, stored);
    await sendVotes(token);
  }

  async #list(token: SyncPassToken, state: AskIntent['state']): Promise<Intent[]> {
    const { store } = this.#parts.ground;
    const intents = await token.during(listIntents(store, token.recordScope));
    return intents.filter((stored) => stored.state === state);
  }

  /** Without a network no time runs: not for a second, and not for days. */
  async #holdAll(token: SyncPassToken): Promise<void> {
    const { ground, clocks } = this.#parts;
    const intents = await token.during(listIntents(ground.store, token.recordScope));
    for (const stored of intents) {
      const { id, state, waitsForNetwork } = readIntent(stored);
      if (state !== 'queued') continue;
      clocks.disarm(id);
      // The mark is written once per outage; #resume looks for it to start the waiting time anew.
      if (!waitsForNetwork) await this.#changeQueued(token, stored, { waitsForNetwork: true });
    }
  }

  #changeQueued(
    token: SyncPassToken,
    stored: Intent,
    members: Readonly<Record<string, unknown>>,
    state: AskIntent['state'] = 'queued',
  ): Promise<boolean> {
    // The change holds only if the question is still queued in the same attempt. Callers take
    // false to mean that something else was faster, and leave the question alone.
    const guards = { expectedState: 'queued', expectedValues: { attempt: stored.attempt } };
    const { store } = this.#parts.ground;
    return token.during(changeIntent(store, token.recordScope, stored, { state, members }, guards));
  }

  async #resume(token: SyncPassToken, found: Intent): Promise<void> {
    const { ground, clocks } = this.#parts;
    const nowMs = ground.now();
    const isBack = readIntent(found).waitsForNetwork;
    // Waiting starts anew after an outage: a question asked three days ago has then waited 0 ms
    // and isn't expired by the ten-minute limit.
    const members = { waitsForNetwork: undefined, queuedAt: nowMs };
    if (isBack && !(await this.#changeQueued(token, found, members))) return;
    // The copy read before the change is out of date, so the new members are laid over it for the
    // checks below.
    const stored = isBack ? { ...found, ...members } : found;
    const intent = readIntent(stored);
    const { id } = intent;
    // Attempt 2 of question 'a' has the key 'a#2'. A send under way blocks a second one for the
    // same attempt, but not one for a new attempt.
    const key = `${id}#${attemptOf(intent)}`;
    if (this.#sends.has(key)) return;
    const waitsSince = intent.queuedAt ?? intent.createdAt ?? nowMs;
    if (nowMs - waitsSince > waitingLimitMs) {
      // The reason is removed only afterwards, because expire still logs it.
      await this.expire(token, id);
      clocks.reasons.delete(id);
      return;
    }
    // No tracker means that no time runs yet for this question. One that has waited since before
    // this object was made is logged as resumed, unless another reason is set.
    if (!clocks.tracker(id)) {
      const isOfLastRun = waitsSince < this.#startedAt;
      if (isOfLastRun && !clocks.reasons.has(id)) clocks.reasons.set(id, 'resume');
      this.armDeadline(id);
    }
    // Exists by now: armDeadline above has made a tracker if there was none.
    const tracker = clocks.tracker(id)!;
    tracker.sends += 1;
    this.#send(token, key, { id, attempt: attemptOf(intent), sends: tracker.sends });
  }

  #send(token: SyncPassToken, key: string, send: Send): void {
    const { ground, sender } = this.#parts;
    const sending = ground
      .run(async () => {
        await sender.send(token, send);
        // Part of the same promise, so whoever waits for pump also waits until the next step is
        // planned.
        await this.#afterSend(token, send);
      })
      .catch(() => {})
      .finally(() => this.#sends.delete(key));
    this.#sends.set(key, sending);
  }

  /** Begins the time in which the question has to reach the service. */
  armDeadline(id: string): void {
    const { clocks } = this.#parts;
    clocks.track(id);
    this.#setDeadline(id, deadlineMs);
  }

  #setDeadline(id: string, delayMs: number): void {
    const { ground, clocks } = this.#parts;
    // A timer that fires late says nothing about the time left, so the question starts over from
    // the store instead of expiring.
    clocks.set('deadline', id, delayMs, (isLate) =>
      ground.runQuietly(() => (isLate ? this.#startOver([id]) : this.#checkDeadline(id))),
    );
  }

  /** The page slept, and no send could go on: what is stored says whether there is time left. */
  #startOver(ids: readonly string[]): Promise<void> {
    for (const id of ids) this.#parts.clocks.disarm(id);
    return this.pump();
  }

  /** The app is seen again. */
  wake(): void {
    this.#parts.ground.runQuietly(() => this.#startOver(this.#parts.clocks.overdue));
  }

  async #afterSend(token: SyncPassToken, { id, attempt }: Send): Promise<void> {
    const { ground, clocks } = this.#parts;
    const stored = await token.during(getIntent(ground.store, token.recordScope, id));
    const intent = stored && readIntent(stored);
    // The question is gone, or has been asked again under a new attempt, whose own send looks
    // after it.
    if (!intent || attemptOf(intent) !== attempt) return;
    if (intent.state !== 'queued') {
      if (intent.state !== 'retryable_failed') clocks.disarm(id);
      return;
    }
    if (!ground.isOnline) return this.#holdAll(token);
    const tracker = clocks.tracker(id);
    // The pass that brings the new head sends it again; before that it would only be refused.
    if (!tracker || intent.error === 'head_changed') return;
    const { firstSendAt } = tracker;
    // Another question is being answered: until then no time runs for this one, within reason.
    const leftMs = isBusy(intent) ? firstSendAt + busyLimitMs - ground.now() : 0;
    // With the first send at 0, a busy reply at 30 s leaves 150 s, so the deadline moves to 20 s
    // from now; at 170 s it moves by 10 s only. From 180 s on it isn't moved any more.
    if (leftMs > 0) this.#setDeadline(id, Math.min(leftMs, deadlineMs));
    // Busy replies don't count as failures. With failures at 0, 1 and 2 the pauses are 2, 5 and 15
    // seconds; at 3 there is none left, and the question expires.
    const pauseMs = isBusy(intent) ? busyPauseMs : resendPausesMs[tracker.failures++];
    if (pauseMs === undefined) await this.expire(token, id);
    else clocks.set('retry', id, pauseMs, () => ground.runQuietly(() => this.pump()));
  }

  #checkDeadline(id: string): Promise<void> {
    const { ground } = this.#parts;
    const token = ground.token();
    // Without a network the question is held, not given up, even if its deadline has passed.
    return ground.isOnline ? this.expire(token, id) : this.#holdAll(token);
  }

  /** Gives up on a question that still waits; its writer may ask it again. */
  async expire(token: SyncPassToken, id: string): Promise<void> {
    const { ground, clocks } = this.#parts;
    const stored = await token.during(getIntent(ground.store, token.recordScope, id));
    const intent = stored && readIntent(stored);
    if (intent?.state !== 'queued') return;
    const fault = faultOfCode(intent.error ?? '');
    // An error with an unknown fault, or a changed head, tells the writer nothing useful, so
    // 'offline' is stored in its place; others, such as 'timeout', stay.
    const isTold = fault !== 'unknown' && fault !== 'headChanged';
    const error = isTold ? intent.error! : 'offline';
    // If the question has moved on meanwhile, neither the log nor the clocks are touched.
    if (!(await this.#changeQueued(token, stored!, { error }, 'retryable_failed'))) return;
    const via = clocks.reasons.get(id);
    logAskStep(intent, 'expired', ground.now(), { via, ...codeFields(error) });
    clocks.disarm(id);
  }
}
