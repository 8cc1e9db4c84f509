/*
 * Decides when sync passes run for the signed-in account and publishes how things stand. Ticks,
 * writes and users all come through requestSync, which starts a run or books a single follow-up
 * behind it. A run makes a token and a SyncPass, limits its time, and derives the last error, the
 * backoff and the status from how it ended. Work of a former account or of a pass that took too
 * long isn't cancelled; it finds its token over and stops. Ticks begin with resume, and after stop
 * no new pass begins.
 */
import type { ScopeMember } from '#backend/account/scope/account-scope-services.ts';
import type { SessionScope } from '#backend/account/scope/session-scope.ts';
import { Notifier, ValueNotifier } from '#base/notifier.ts';
import { withinMs } from '#base/time-limit.ts';
import type { Network } from '#platform/network.ts';
import { listIntents } from '../records/intents.ts';
import { countConflicts, countQueued, readOutboxSummary } from '../records/outbox.ts';
import { lastSyncedAt } from '../records/pulled-records.ts';
import type { RecordCommand } from '../records/record-command.ts';
import { putMeta } from '../records/record-meta.ts';
import { guestScope } from '../records/user-scope.ts';
import type { PullParts } from './pull-changes.ts';
import { type PushOutcome, pushCommand } from './push-command.ts';
import { SyncBackoff } from './sync-backoff.ts';
import { isNetworkFailure, passTimeout, syncErrorCode } from './sync-errors.ts';
import type { SyncParts } from './sync-parts.ts';
import { type AnsweringJobs, SyncPass } from './sync-pass.ts';
import { SyncPassToken } from './sync-pass-token.ts';
import { isWaiting, type SyncReason, SyncReports, type SyncStep } from './sync-reports.ts';
import { formatSyncState } from './sync-state-text.ts';
import { noSync, type SyncStatus } from './sync-states.ts';

/**
 * The end of a rest is noticed at a tick, so a poll may begin up to 15 seconds late.
 */
const tickMs = 15_000;
/**
 * Must stay below the pass limit, or no pass would live long enough to be told as long.
 */
const longPassMs = 60_000;
const passLimitMs = 180_000;

interface EngineParts extends SyncParts, PullParts {
  readonly session: SessionScope;
  readonly network: Network;
  /** Brings what a guest had kept into the account. */
  readonly carryGuest?: (token: SyncPassToken) => Promise<void>;
}

interface FollowUp {
  readonly done: Promise<void>;
  /**
   * Given a pass, done settles when that pass does; given undefined, it completes at once.
   */
  readonly begin: (pass: Promise<void> | undefined) => void;
}

function newFollowUp(): FollowUp {
  let begin: FollowUp['begin'] = () => {};
  // The executor runs at once, so begin is already the real resolve when the object is returned.
  const done = new Promise<void>((resolve) => {
    begin = resolve;
  });
  return { done, begin };
}

/**
 * Keeps the records of one account the same on all its devices: one pass at a time, at most one
 * more behind it. A guest has nothing to sync, and its engine rests.
 */
export class SyncEngine implements ScopeMember {
  readonly status = new ValueNotifier<SyncStatus>(noSync);
  /** Rises when something went out or came in. */
  readonly revision = new ValueNotifier(0);
  /** Tells when passes begin to end badly, and it isn't for want of a network. */
  readonly trouble = new Notifier();
  jobs: AnsweringJobs | undefined;
  readonly #parts: EngineParts;
  readonly #reports: SyncReports;
  readonly #backoff = new SyncBackoff();
  /**
   * By operation id. The token is kept so that a push from a pass that is over isn't shared.
   */
  readonly #pushes = new Map<string, { token: SyncPassToken; outcome: Promise<PushOutcome> }>();
  readonly #stopListening: readonly (() => void)[];
  #ticks: ReturnType<typeof setInterval> | undefined;
  #running: Promise<void> | undefined;
  #followUp: FollowUp | undefined;
  #pendingReason: SyncReason = 'write';
  #passStartedAt: number | undefined;
  #isStopped = false;
  #syncState = '';
  #lastError: string | undefined;
  #isOffline = false;
  #isInTrouble = false;

  constructor(parts: EngineParts) {
    this.#parts = parts;
    this.#reports = new SyncReports(parts.store, parts.network);
    // Reads the field at each call, so a refreshed state is seen without registering again.
    parts.client.setSyncStateProvider(() => this.#syncState);
    this.#stopListening = [
      parts.session.account.listen(() => this.#accountChanged()),
      parts.store.pushWanted.listen(() => void this.requestSync()),
    ];
  }

  resume(): void {
    // A second resume without a pause would otherwise leave two timers running.
    clearInterval(this.#ticks);
    this.#ticks = setInterval(() => this.#tick(), tickMs);
    this.#backoff.nextEligibleAt = 0;
    void this.requestSync('resume');
  }

  /**
   * Ends the ticks only: a running pass goes on, and a write still starts one.
   */
  pause(): void {
    clearInterval(this.#ticks);
    this.#ticks = undefined;
  }

  stop(): void {
    this.#isStopped = true;
    this.pause();
    for (const stop of this.#stopListening) stop();
  }

  async drain(): Promise<void> {
    // Once stopped, no follow-up begins, so there is nothing further to wait for.
    await this.#running;
  }

  /** Completes when the pass that serves the request has ended. */
  requestSync(reason: SyncReason = 'write'): Promise<void> {
    if (this.#isStopped) return Promise.resolve();
    // Polls don't count as activity, or the engine's own ticks would keep an idle account from
    // ever being quiet.
    if (reason !== 'poll') this.#backoff.lastActivityAt = this.#now();
    if (!this.#running) {
      this.#pendingReason = reason;
      return this.#start();
    }
    // A poll is content with the pass under way. A write may have come too late for it and needs
    // the one behind.
    if (reason === 'poll') return this.#running;
    this.#pendingReason = reason;
    // Ten writes during one pass share one follow-up.
    this.#followUp ??= newFollowUp();
    return this.#followUp.done;
  }

  /** For somebody who asks for it: what the account didn't take is tried once more. */
  async syncNow(): Promise<void> {
    const { session, store } = this.#parts;
    const scope = session.recordScope();
    try {
      if ((await countConflicts(store.database, scope)) > 0)
        await store.changeRecords('retryConflicts', scope, {});
    } catch (error) {
      // Only logged, so that the sync the user asked for still happens.
      console.warn('What the account refused could not be tried again:', error);
    }
    return this.requestSync('manual');
  }

  /** Sends one command now; while it is on its way, everybody gets the same answer. */
  pushCommandOnce(token: SyncPassToken, command: RecordCommand): Promise<PushOutcome> {
    // Within a pass the news is told when the queue has been worked through; a single push has to
    // do it itself.
    return this.#push(token, command).finally(() => this.#parts.store.tellWaitingNews());
  }

  #push(token: SyncPassToken, command: RecordCommand): Promise<PushOutcome> {
    const { operationId } = command;
    const known = this.#pushes.get(operationId);
    if (known?.token.isCurrent) return known.outcome;
    const outcome = pushCommand(this.#parts, token, command, {
      failed: (error, step) => this.#reports.failed(error, { step, command: command.command }),
      settled: () => this.#changed(),
    }).finally(() => {
      // A push that ends late must not remove the entry of a newer one for the same command.
      if (this.#pushes.get(operationId)?.outcome === outcome) this.#pushes.delete(operationId);
    });
    this.#pushes.set(operationId, { token, outcome });
    return outcome;
  }

  /** Notes a failure that happened beside the passes. */
  noteFailure(error: unknown, step: SyncStep): void {
    this.#reports.failed(error, { step });
  }

  #now(): number {
    return this.#parts.store.now();
  }

  #changed(): void {
    this.revision.value += 1;
  }

  /** Work for whoever was signed in before ends by itself; a new pass looks for the new account. */
  #accountChanged(): void {
    void this.#parts.session.generation;
    // The running pass belongs to the former account, so another is booked for the new one.
    if (this.#running) this.#followUp ??= newFollowUp();
  }

  #tick(): void {
    if (!this.#running) {
      // Only polls heed the backoff; writes and requests by hand start regardless.
      if (this.#backoff.mayBegin(this.#now())) void this.requestSync('poll');
      return;
    }
    const startedAt = this.#passStartedAt;
    // Undefined between passes, and also after the long run has been told.
    if (startedAt === undefined || this.#now() - startedAt < longPassMs) return;
    // It is told once.
    this.#passStartedAt = undefined;
    this.#reports.runsLong();
  }

  #start(): Promise<void> {
    const running = this.#runPasses()
      .catch((error) => console.warn('A sync pass failed:', error))
      .then(() => {
        // Has to be cleared before requestSync below, which would otherwise see a running pass and
        // book another follow-up instead of starting.
        if (this.#running === running) this.#running = undefined;
        if (!this.#isStopped) this.jobs?.passEnded();
        const followUp = this.#followUp;
        this.#followUp = undefined;
        followUp?.begin(this.#isStopped ? undefined : this.requestSync(this.#pendingReason));
      });
    this.#running = running;
    return running;
  }

  /** Passes until one has ended for an account that is still there. */
  async #runPasses(): Promise<void> {
    while (!this.#isStopped) {
      // Made anew in each round, since the account may have changed during the one before.
      const token = new SyncPassToken(this.#parts.session);
      const { account } = token.session;
      if (token.recordScope === guestScope || account.state.status !== 'signedIn') {
        this.status.value = noSync;
        return;
      }
      // The former queue count and sync time stay visible during the pass; the conflicts are
      // counted again in #publish.
      this.status.value = { ...this.status.value, phase: 'syncing', conflicts: 0 };
      await this.#runPass(token, this.#pendingReason);
      // The scope has changed meanwhile: nothing is published, and the next round serves whoever
      // is there now.
      if (!token.isOfScope) continue;
      await this.#publish(token);
      return;
    }
  }

  async #runPass(token: SyncPassToken, reason: SyncReason): Promise<void> {
    const { jobs } = this;
    const pass = new SyncPass(
      {
        ...this.#parts,
        reports: this.#reports,
        carryGuest: this.#parts.carryGuest,
        dispatchJobs: jobs && ((...pass) => jobs.dispatch(...pass)),
        // Goes through the shared map, so a command that pushCommandOnce is already sending isn't
        // sent twice.
        push: (passToken, command) => this.#push(passToken, command),
        changed: () => this.#changed(),
      },
      token,
    );
    this.#passStartedAt = this.#now();
    const isThrough = await withinMs(
      this.#endOf(pass, token, reason).then(() => true),
      passLimitMs,
    );
    this.#passStartedAt = undefined;
    if (isThrough || !token.isOfScope) return;
    // What still runs of it ends at its next step.
    token.isTimedOut = true;
    await this.#timedOut(pass, token, reason);
  }

  async #endOf(pass: SyncPass, token: SyncPassToken, trigger: SyncReason): Promise<void> {
    try {
      // Done before the pass, so that its calls tell what waits now, and again in #account, when
      // that has changed.
      await this.#refreshSyncState(token);
      await pass.run();
      // A pass may return although its token is over, and such a one must not count as good.
      token.throwIfOver();
      await this.#account(pass, token, trigger);
    } catch (error) {
      // After a timeout #timedOut does the reporting, and failures for a former account are
      // nobody's concern.
      if (!token.isCurrent) return;
      this.#reports.failed(error, { step: pass.step });
      await this.#noteError(token, error);
    }
  }

  /** Draws the conclusions from a pass that went to its end. */
  async #account(pass: SyncPass, token: SyncPassToken, trigger: SyncReason): Promise<void> {
    const { pushed, pulled, failures, elapsedMs: ms } = pass;
    if (pushed + pulled > 0) this.#backoff.lastActivityAt = this.#now();
    const [first] = failures;
    const report = { trigger, ms, pushed, pulled };
    if (first) {
      await token.during(this.#noteError(token, first.error));
      // One failure without a finished pull is 'failed'; with the pull done, or with two failures,
      // it is 'partial'.
      const outcome = pass.isPulled || failures.length > 1 ? 'partial' : 'failed';
      await token.during(
        this.#reports.passEnded(token.recordScope, { ...report, outcome, ...first }),
      );
    } else {
      // A conflict doesn't fail the pass but still shows as an error; without one this clears the
      // last error.
      this.#lastError = pass.conflictCode;
      this.#isOffline = false;
      await token.during(this.#reports.passEnded(token.recordScope, { ...report, outcome: 'ok' }));
    }
    // Without a transient error this counts as a good pass and resets the failures. The third
    // transient failure in a row rests at least 60 seconds.
    this.#backoff.schedule(this.#now(), pass.transientError);
    await token.during(this.#refreshSyncState(token));
    await token.during(this.#reports.stalls(token.recordScope));
  }

  async #timedOut(pass: SyncPass, token: SyncPassToken, trigger: SyncReason): Promise<void> {
    const error = passTimeout();
    const { step, elapsedMs: ms, pushed } = pass;
    this.#reports.failed(error, { step, ms });
    const report = { outcome: 'timeout', trigger, error, ms, step, pushed, pulled: 0 } as const;
    // Not run through the token, which was marked as timed out just before.
    await this.#reports.passEnded(token.recordScope, report);
    await this.#noteError(token, error);
    this.#backoff.schedule(this.#now(), error);
  }

  async #noteError({ recordScope }: SyncPassToken, error: unknown): Promise<void> {
    // Set before the write, so the status shows the error even if storing it fails.
    this.#lastError = syncErrorCode(error);
    this.#isOffline = isNetworkFailure(error);
    await putMeta(this.#parts.store.database, recordScope, 'sync-error', this.#lastError);
    this.#changed();
  }

  /** What the backend is told with each call of how much waits here. */
  async #refreshSyncState({ recordScope }: SyncPassToken): Promise<void> {
    const { store } = this.#parts;
    try {
      this.#reports.outbox = await readOutboxSummary(store.database, recordScope);
      const intents = await listIntents(store, recordScope);
      this.#syncState = formatSyncState({
        queued: this.#reports.outbox.queuedCount,
        ageSeconds: this.#reports.oldestAgeSeconds ?? 0,
        questions: intents.filter(isWaiting).length,
        error: this.#lastError,
      });
    } catch (error) {
      // The former state text stays in use, and the pass goes on.
      console.warn('What waits to be sent could not be counted:', error);
    }
  }

  async #publish(token: SyncPassToken): Promise<void> {
    const { recordScope } = token;
    const { store } = this.#parts;
    const [conflicts, queued, syncedAt] = await Promise.all([
      countConflicts(store.database, recordScope),
      countQueued(store.database, recordScope),
      lastSyncedAt(store, recordScope),
    ]);
    // The account may have changed during the counting, and its successor must not see these
    // numbers.
    if (!token.isOfScope) return;
    const isWell = this.#lastError === undefined && conflicts === 0;
    const isOffline = this.#lastError !== undefined && this.#isOffline;
    // One conflict without any error gives 'error'; a network failure gives 'offline', even with
    // conflicts.
    const phase = isWell ? 'idle' : isOffline ? 'offline' : 'error';
    this.status.value = { phase, lastSyncedAt: syncedAt, queued, conflicts };
    const wasInTrouble = this.#isInTrouble;
    this.#isInTrouble = phase === 'error';
    // Told only on entering 'error': the phases error, error, idle, error notify twice.
    if (this.#isInTrouble && !wasInTrouble) this.trouble.notify();
  }
}
