/*
 * Hands one queued question to the service: it sees to the records that the question rests on,
 * uploads its assets, stamps the intent as dispatched, posts it, and passes the job to the
 * follower once acceptance is written. A shared Progress object tells the failure handling which
 * intent was last written and whether the service may already have the question. Changes to the
 * intent are guarded by the state expected and by its attempt or operation, so a question that was
 * cancelled or tried anew meanwhile isn't overwritten.
 */
import type { ApiException } from '#backend/account/client/api-exception.ts';
import type { TurnStart } from '#backend/answers/answer-requests.ts';
import { getIntent, type Intent } from '../records/intents.ts';
import type { RecordCommand } from '../records/record-command.ts';
import { readAs } from '../records/record-kinds.ts';
import type { SyncPassToken } from '../sync/sync-pass-token.ts';
import type { AskAccess } from './ask-access.ts';
import { type AskIntent, changeIntent, readIntent } from './ask-intent.ts';
import type { QuestionCanceller } from './cancel-question.ts';
import { type ConfidantGround, requireActiveRecord } from './confidant-ground.ts';
import {
  accessBlockOf,
  classifyConfidantFailure,
  errorCodeOf,
  isServerError,
  isStateError,
  isTurnedDown,
  SourcePushFailed,
  shouldRetryWithoutEnsure,
} from './failures.ts';
import type { JobFollower } from './job-follower.ts';
import { errorFields, logAskResult, logAskStep } from './log-ask-step.ts';
import type { SendClocks } from './send-clocks.ts';
import { afterFailedTurn } from './turn-outcome.ts';
import { postTurn, turnBody, uploadAssets } from './turn-request.ts';
import {
  collectEnsureCommands,
  pushSources,
  type TurnSources,
  turnBlocker,
} from './turn-sources.ts';

/** One attempt to hand a question over. */
export interface Send {
  readonly id: string;
  /** That of its writer; a newer one has taken over. */
  readonly attempt: number;
  /** How many there were since its time began to run. */
  readonly sends: number;
}

interface SenderParts {
  readonly ground: ConfidantGround;
  readonly clocks: SendClocks;
  readonly follower: JobFollower;
  readonly canceller: QuestionCanceller;
  readonly access: AskAccess;
}

/** How far a send has come, for whoever has to clear up after it. */
interface Progress {
  /** The intent as it was last written. */
  stored: Intent;
  /**
   * Empty until they are collected. That they aren't empty after a failure is what permits another
   * run without them.
   */
  commands: readonly RecordCommand[];
  /** The service may have the question from a send before this one. */
  readonly mayBeThere: boolean;
  /**
   * Set just before the post, so that a failed upload isn't taken for a question that may have
   * arrived.
   */
  isOnItsWay: boolean;
}

/** What the service says when it doesn't know what to do with records beside a question. */
const unsupportedCodes: ReadonlySet<string> = new Set([
  'source_unavailable',
  'entry_context_not_authorized',
  'not_found',
]);

const sourcesOf = ({ entryId, conversationId }: AskIntent, usesEntry: boolean): TurnSources => ({
  entryId: String(entryId),
  conversationId: String(conversationId),
  usesEntry,
});

/** Hands questions over to the service. */
export class TurnSender {
  readonly #parts: SenderParts;
  /**
   * Goes off for as long as this sender lives once a refusal bears one of the unsupported codes. A
   * server error with another code leaves the commands out of the one repeated send only.
   */
  #takesCommands = true;

  constructor(parts: SenderParts) {
    this.#parts = parts;
  }

  /**
   * Runs at most twice: the second run passes false, so its commands stay empty and the branch
   * that repeats can't be entered again.
   */
  async send(token: SyncPassToken, send: Send, withCommands = true): Promise<void> {
    const { store } = this.#parts.ground;
    const stored = await token.during(getIntent(store, token.recordScope, send.id));
    const intent = stored && readIntent(stored);
    // The question may have been cancelled, accepted or given a newer attempt since this send was
    // planned; then it does nothing. A missing attempt counts as 0.
    if (intent?.state !== 'queued' || (intent.attempt ?? 0) !== send.attempt) return;
    // Read before this send writes its own stamp, so it speaks of earlier ones. If the first run
    // got as far as the stamp, the run without commands finds it here and counts the question as
    // possibly there.
    const mayBeThere = intent.dispatchedAt !== undefined;
    const progress: Progress = { stored: stored!, commands: [], mayBeThere, isOnItsWay: false };
    try {
      await this.#handOver(token, send, progress, withCommands && this.#takesCommands);
    } catch (error) {
      if (!token.isCurrent) throw error;
      if (progress.commands.length > 0 && shouldRetryWithoutEnsure(error)) {
        this.#noteRefusedCommands(error as ApiException);
        return this.send(token, send, false);
      }
      await this.#fail(token, send.id, progress, error);
    }
  }

  #noteRefusedCommands(error: ApiException): void {
    if (unsupportedCodes.has(error.code)) this.#takesCommands = false;
    // The repeated send keeps this error from reaching #fail, so a server failure has to be
    // reported from here.
    if (isServerError(error)) this.#parts.ground.sync.noteFailure(error, 'turns');
  }

  async #handOver(
    token: SyncPassToken,
    { id, sends }: Send,
    progress: Progress,
    withCommands: boolean,
  ): Promise<void> {
    const { ground, clocks, access } = this.#parts;
    const { store } = ground;
    const { recordScope: scope } = token;
    const intent = readIntent(progress.stored);
    const conversation = requireActiveRecord(store, scope, intent.conversationId);
    const { entryContext, attachments } = intent.contextPolicy ?? {};
    const sources = sourcesOf(intent, entryContext === true || attachments === true);
    if (withCommands) progress.commands = await collectEnsureCommands(ground, token, sources);
    // The records either travel inside the question's own request or are pushed ahead of it.
    // turnBlocker is told which, as carried records needn't have been pushed yet.
    const isCarried = progress.commands.length > 0;
    if (!isCarried) await pushSources(ground, token, sources);

    const needsPolicy = entryContext === true;
    const blocker = await turnBlocker(ground, token, sources, { isCarried, needsPolicy });
    const via = clocks.reasons.get(id);
    if (blocker) {
      // The same blocker is logged once, not at each try. The intent stays queued and gets no
      // dispatch stamp.
      const isNew = clocks.noteBlock(id, blocker);
      if (isNew) logAskStep(intent, 'blocked', ground.now(), { via, blocked_by: blocker });
      return;
    }
    const assetIds = await uploadAssets(ground, token, intent);
    // Being online is checked first: a stamp written while offline would make later failures look
    // as if the question might have arrived.
    if (!ground.isOnline || !(await this.#stampDispatch(token, progress, conversation))) return;

    // Read again because the stamp has replaced progress.stored; the first reading lacks
    // dispatchedAt and expectedHead on a first send.
    const dispatched = readIntent(progress.stored);
    const body = turnBody(dispatched, assetIds, progress.commands);
    logAskStep(intent, 'dispatched', ground.now(), { via, attempt: sends });
    const turn = await ground.call(token, (accessToken) => {
      // Set inside the callback, so that a failure before the callback runs still counts as not
      // sent.
      progress.isOnItsWay = true;
      return postTurn(ground, accessToken, dispatched, body);
    });
    access.noteTaken();
    if (!(await this.#accept(token, id, progress.stored, turn))) return;
    logAskStep(intent, 'accepted', ground.now(), { via });
    clocks.disarm(id);
    clocks.reasons.delete(id);
    // The records went out as commands, but their regular push still follows, without the answer
    // having to wait for it.
    if (isCarried) ground.runQuietly(() => pushSources(ground, token, sources));
    const job = { id, jobId: turn.jobId };
    ground.runQuietly(() => this.#parts.follower.follow(token, job, turn.result));
  }

  /** From here on the question may be at the service. It goes out only while it still waits. */
  async #stampDispatch(
    token: SyncPassToken,
    progress: Progress,
    conversation: Parameters<typeof readAs>[1],
  ): Promise<boolean> {
    const { ground } = this.#parts;
    const { stored } = progress;
    const isNew = readIntent(stored).dispatchedAt === undefined;
    // Only the first send sets these. A repeated one keeps the first time and the head expected
    // then; members is false in that case, and spreading it adds nothing.
    const members = isNew && {
      dispatchedAt: ground.now(),
      expectedHead: readAs('conversation', conversation).activeHead,
    };
    // Even a repeated send with nothing to add makes this write, for the sake of its guards: it
    // fails if the question has left the queue or its attempt has moved on.
    const guards = { expectedState: 'queued', expectedValues: { attempt: stored.attempt } };
    const change = { state: 'queued', members: members || {} } as const;
    const { store } = ground;
    const { recordScope } = token;
    if (!(await token.during(changeIntent(store, recordScope, stored, change, guards))))
      return false;
    progress.stored = { ...stored, ...members };
    return true;
  }

  /** Notes that the service has the question; gives whether anybody still wants the answer. */
  async #accept(
    token: SyncPassToken,
    id: string,
    dispatched: Intent,
    { jobId, cancel }: TurnStart,
  ): Promise<boolean> {
    const { ground, follower, canceller } = this.#parts;
    const { store } = ground;
    const { recordScope: scope } = token;
    const { operationId } = dispatched;
    // Held before the first await, so the stream is kept while acceptance is being written. It is
    // dropped on both ways out that have no follower, the error and the refusal.
    follower.holdStream(jobId, cancel);
    try {
      const stored = await token.during(getIntent(store, scope, id));
      const accepted = { state: 'accepted', members: { jobId, error: undefined } } as const;
      const taken = { ...dispatched, attempt: stored?.attempt };
      // It may have been given up meanwhile, and was on its way all the same.
      for (const expectedState of ['queued', 'retryable_failed']) {
        // Matches the operation and not the attempt: an attempt raised meanwhile doesn't keep the
        // same operation from being accepted.
        const guards = { expectedState, expectedValues: { operationId } };
        if (await token.during(changeIntent(store, scope, taken, accepted, guards))) return true;
      }
    } catch (error) {
      follower.dropStream(jobId);
      throw error;
    }
    follower.dropStream(jobId);
    // Neither state matched, so nobody here waits for the job any more, and it is cancelled at the
    // service.
    await canceller.cancelTaken(token, id, jobId);
    return false;
  }

  async #fail(
    token: SyncPassToken,
    id: string,
    { stored, mayBeThere, isOnItsWay }: Progress,
    error: unknown,
  ): Promise<void> {
    const { ground, clocks, canceller, access } = this.#parts;
    const { store, sync } = ground;
    const { recordScope: scope } = token;
    const verdict = classifyConfidantFailure(error, 'turn');
    // After the post, a dropped connection is 'uncertain' and counts as arrived. A 409 with a code
    // of its own is a plain refusal, which clears even an earlier doubt. A 402 with such a code is
    // refused too, but says nothing of this question: if an earlier send may have arrived, that
    // stays so. Before the post, only earlier sends count.
    const mayHaveArrived = isOnItsWay
      ? verdict === 'uncertain' || (mayBeThere && !isTurnedDown(error))
      : mayBeThere;
    const block = accessBlockOf(error);
    if (block) access.publishBlock(block);
    if (!(error instanceof SourcePushFailed)) sync.noteFailure(error, 'turns');

    const current = await token.during(getIntent(store, scope, id));
    if (current?.state === 'cancelled') {
      // The dispatch may be forgotten only without any trace of arrival; a doubtful send or a
      // known job has to be finished as a cancellation.
      if (!mayHaveArrived && current.jobId === undefined) await canceller.forgetDispatch(token, id);
      else await canceller.finish(token, current);
      return;
    }
    const intent = readIntent(stored);
    const failure = {
      code: errorCodeOf(error),
      verdict,
      mayHaveArrived,
      isOfRecords: isStateError(error),
    };
    const { change, needsHead } = afterFailedTurn(intent, failure);
    const { operationId, attempt } = stored;
    const isFinal = change.state === 'failed';
    let isWritten = false;
    // A final failure may also replace 'retryable_failed'; a lesser one changes only a question
    // that is still queued. Once one write succeeds, ||= skips the next.
    for (const expectedState of isFinal ? ['queued', 'retryable_failed'] : ['queued']) {
      const guards = { expectedState, expectedValues: { operationId, attempt } };
      isWritten ||= await token.during(changeIntent(store, scope, stored, change, guards));
    }
    // The question has moved on by itself, so this failure is neither announced nor logged as its
    // result.
    if (!isWritten) return;
    if (needsHead) void sync.requestSync('send');
    if (!isFinal) return;
    ground.trouble.notify();
    logAskResult(intent, 'failed');
    logAskStep(intent, 'result', ground.now(), { outcome: 'refused', ...errorFields(error) });
    clocks.disarm(id);
  }
}
