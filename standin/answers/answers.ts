/*
 * Takes questions, makes a job of each and lets it finish when its time has come. A turn is first
 * matched to a job by its operation, so a question sent twice gives one job; its answer then comes
 * through an event stream or by asking for the job. Waiting and asking both go through settle,
 * which finishes a job that is due. Jobs, votes and feedback are in a kept value, whereas a
 * pending refusal lives in memory. Switches make answers late, damaged, cut off or overtaken.
 */
import { randomUUID } from 'node:crypto';
import { setTimeout as afterMs } from 'node:timers/promises';
import { integerOf, type JsonObject, objectIn, textOf } from '../../src/base/json.ts';
import { localeNameOf, resolveAppLocale } from '../../src/l10n/app-locale.ts';
import { commandFromJson } from '../../src/store/records/record-command.ts';
import { suggestedQuestions } from '../../tools/packs/ask-questions.ts';
import type { Person } from '../accounts/people.ts';
import {
  type ApiRequest,
  type ApiService,
  type BackendGround,
  Refusal,
} from '../ground/api-service.ts';
import { backToPage, escaped } from '../ground/standin-page.ts';
import { switchOf } from '../ground/switch.ts';
import { commands } from '../records/commands.ts';
import { type PersonLog, personLogs } from '../records/person-log.ts';
import {
  answerKinds,
  finishJob,
  headOf,
  isOver,
  type Job,
  jobJson,
  questionRecord,
  signIn,
} from './jobs.ts';

interface AnswersData {
  readonly jobs: Job[];
  readonly votes: { personId: string; messageId: string; value: boolean }[];
  readonly feedback: { personId: string; comment: string }[];
}

/** What the next question is refused with, or all of them. */
interface TurnRefusal {
  readonly status: number;
  readonly code: string;
  readonly resetInMinutes: number;
  readonly isForAll: boolean;
}

/**
 * Added to the time of asking when a job is made, so turning the switch leaves running jobs as
 * they are.
 */
const answerTimesMs = { soon: 1500, atOnce: 0, after25s: 25_000, after4min: 240_000 } as const;
const cancelPauseMs = 10_000;

/**
 * The empty line ends an event. JSON.stringify escapes line breaks, so the data stays on its one
 * line.
 */
const eventText = (event: string, data: JsonObject): Uint8Array =>
  new TextEncoder().encode(`event: ${event}\ndata: ${JSON.stringify(data)}\n\n`);

const eventStream = (
  begin: (send: (text: Uint8Array) => void) => Promise<void>,
  signal: AbortSignal,
) =>
  new Response(
    new ReadableStream({
      start(stream) {
        const send = (text: Uint8Array) => {
          // Once the listener is gone the stream may be closed, and enqueueing would throw.
          if (!signal.aborted) stream.enqueue(text);
        };
        // Not awaited, so the stream starts at once and events go out as they come. If begin
        // fails, the stream just ends without a result; the last catch is for a stream that can't
        // be closed any more.
        begin(send)
          .catch(() => {})
          .finally(() => !signal.aborted && stream.close())
          .catch(() => {});
      },
    }),
    { headers: { 'content-type': 'text/event-stream' } },
  );

/** The service that answers questions about what people have kept. */
export function answers(ground: BackendGround): ApiService {
  const { clock, keep } = ground;
  const logs = personLogs(ground);
  const kept = keep<AnswersData>('answers', { jobs: [], votes: [], feedback: [] });
  const answerTime = switchOf('soon', 'atOnce', 'after25s', 'after4min');
  const answerKind = switchOf(...answerKinds);
  const turnStream = switchOf('whole', 'cutAfterAccepted', 'cutBefore');
  const result = switchOf('whole', 'damagedOnce', 'damaged');
  const cancelling = switchOf('works', 'isOvertaken', 'takesTime');
  const asking = switchOf('on', 'off', 'isPaused', 'withoutImages');
  let refusal: TurnRefusal | undefined;

  /** Answers come by themselves, whoever listens; also those that were due while nothing ran. */
  function settle(job: Job): void {
    // A job that is over stays as it is, so a cancelled one gets no answer later.
    if (isOver(job) || clock.now() < job.answerAtMs) return;
    kept.change(() => finishJob(job, logs.of(job.personId), clock.now()));
  }

  async function untilOver(job: Job, signal?: AbortSignal): Promise<void> {
    // Settles before the first wait and after each one, so a job that is due already needs no
    // wait. The pauses are 20 to 500 ms: an answer due in 1500 ms takes about three of 500, and
    // one overdue gets 20. Short pauses let a cancellation or a closed connection be noticed soon,
    // and with ref off they don't keep the process alive.
    for (settle(job); !isOver(job) && !signal?.aborted; settle(job))
      await afterMs(Math.min(Math.max(job.answerAtMs - clock.now(), 20), 500), undefined, {
        ref: false,
      });
  }

  // Takes up the jobs left from an earlier run; those already due are finished right away.
  for (const job of kept.value.jobs) void untilOver(job);

  function jobOf(person: Person, { parts }: ApiRequest): Job {
    const id = decodeURIComponent(parts.id!);
    // Somebody else's job is answered like one that doesn't exist.
    const job = kept.value.jobs.find((one) => one.id === id && one.personId === person.id);
    if (!job) throw new Refusal(404, 'not_found');
    settle(job);
    return job;
  }

  /** How far a job is; the answer in it may have suffered on its way. */
  function statusOf(job: Job): JsonObject {
    const status = jobJson(job, logs.of(job.personId));
    const answer = objectIn(status.result);
    if (!answer || result.value === 'whole') return status;
    // Turns itself back, so the next time the answer is asked for it comes whole.
    if (result.value === 'damagedOnce') result.value = 'whole';
    // JSON leaves out undefined, so the payload is missing in what the app receives. The job
    // itself isn't touched, as this is a copy.
    return { ...status, result: { ...answer, payload: undefined } };
  }

  /** A service that isn't ready doesn't look either whether it has the question already. */
  function refuseIfAsked(isKnown: boolean): void {
    // A question that was taken before passes a refusal such as 402, since it has been counted
    // already, but not one from 500 up.
    if (!refusal || (isKnown && refusal.status < 500)) return;
    const { status, code, resetInMinutes, isForAll } = refusal;
    // Has to be cleared before the throw, or the refusal for one question would stay for the next.
    if (!isForAll) refusal = undefined;
    // Counted from the refused question, not from when the form was sent. With 0 minutes no
    // resetAt is given.
    const resetAt = clock.now() + resetInMinutes * 60_000;
    throw new Refusal(status, code, resetInMinutes > 0 ? { resetAt } : {});
  }

  /** Takes in what was sent along as if it had been pushed before. */
  function takeCommands(log: PersonLog, ensure: JsonObject | undefined): void {
    for (const json of Array.isArray(ensure?.commands) ? ensure.commands : []) {
      const { operationId, command, payload, baseRevision } = commandFromJson(objectIn(json) ?? {});
      // Already carried out, perhaps pushed on its own or sent with an earlier try; running it
      // again would apply it twice.
      if (log.answerTo(operationId)) continue;
      const run = commands[command];
      if (!run) throw new Refusal(400, 'unknown_command');
      const entities = run({ log, payload, baseRevision, nowMs: clock.now() });
      // Written before the next command runs, so that a later one can build on the records of an
      // earlier one.
      log.write({ operationId, entities });
    }
  }

  function newJob(person: Person, { body, parts }: ApiRequest): Job {
    const log = logs.of(person.id);
    // Comes before the lookups, because the conversation and its entry may have been sent along
    // with this very question.
    takeCommands(log, objectIn(body.ensure));
    const conversation = log.record(decodeURIComponent(parts.id!));
    if (conversation?.lifecycle !== 'active') throw new Refusal(404, 'not_found');
    const entry = log.record(conversation.payload.entryId);
    const policy = objectIn(body.contextPolicy);
    // The app may ask for the entry to be used, but the entry's own policy has to allow it.
    if (policy?.entryContext === true && entry?.payload.aiPolicy !== 'entry_context')
      throw new Refusal(403, 'entry_context_not_authorized');
    if (!objectIn(body.consentReceipt)) throw new Refusal(403, 'consent_required');
    const isBusy = kept.value.jobs.some((job) => {
      // A job whose time has come is finished here first, so that it doesn't block the next
      // question just because nobody asked for it.
      settle(job);
      return job.conversationId === conversation.id && !isOver(job);
    });
    if (isBusy) throw new Refusal(409, 'turn_in_progress');
    // The question has to follow the message that the app saw last. A missing expectedHead counts
    // as null.
    if ((body.expectedHead ?? null) !== headOf(conversation))
      throw new Refusal(409, 'head_changed');
    const id = randomUUID();
    const question = questionRecord(body, conversation, id, clock.now());
    log.write({ entities: [question] });
    // The kind and time of the answer are fixed here. sent starts at 0, because takeTurn counts
    // the first arrival as well.
    return {
      id,
      personId: person.id,
      operationId: String(body.operationId),
      conversationId: conversation.id,
      messageId: question.id,
      message: String(body.message),
      locale: String(body.locale),
      kind: answerKind.value,
      answerAtMs: clock.now() + answerTimesMs[answerTime.value],
      sent: 0,
      state: 'running',
    };
  }

  /** The same operation is the same question, however often it comes. */
  function takeTurn(person: Person, request: ApiRequest): Job {
    const { operationId } = request.body;
    const known = kept.value.jobs.find(
      (job) => job.operationId === operationId && job.personId === person.id,
    );
    // Comes before newJob, so that a refused question leaves nothing in the log.
    refuseIfAsked(known !== undefined);
    const job = known ?? newJob(person, request);
    kept.change(({ jobs }) => {
      job.sent += 1;
      if (!known) jobs.push(job);
    });
    // A known job has had its wait started already, when it was first taken or when the service
    // began.
    if (!known) void untilOver(job);
    return job;
  }

  const questionLine = (job: Job): string => {
    settle(job);
    const { message, sent, state } = job;
    return `<li>${escaped(message)}: sent ${sent === 1 ? 'once' : `${sent} times`}, ${state}</li>`;
  };

  return {
    name: 'answers',
    switches: { answerTime, answerKind, turnStream, result, cancelling, asking },
    forget: (personId) =>
      kept.change((data) => {
        // The lists are emptied and refilled in place, since the data holds them in readonly
        // fields. What remains is filtered out before splice removes anything.
        for (const list of [data.jobs, data.votes, data.feedback])
          list.splice(
            0,
            list.length,
            ...(list.filter((one) => one.personId !== personId) as never[]),
          );
      }),
    openRoutes: {
      'POST /standin/refuse-questions'({ bytes }) {
        const form = new URLSearchParams(new TextDecoder().decode(bytes));
        const status = Number(form.get('status'));
        const code = form.get('code') ?? '';
        const resetInMinutes = Number(form.get('minutes'));
        // A status that is blank, 0 or not a number lifts the refusal.
        refusal = status ? { status, code, resetInMinutes, isForAll: form.has('all') } : undefined;
        return backToPage();
      },
    },
    routes: {
      'GET /api/v3/capabilities': () => ({
        recordProtocol: 3,
        ...(asking.value === 'isPaused' && { aiUnavailableReason: 'service_unavailable' }),
        features: { ask: asking.value !== 'off', images: asking.value !== 'withoutImages' },
      }),
      'POST /api/v3/conversations/:id/turns'(person, request) {
        // Taken before the stream begins, so a refusal is a plain error answer. The job also goes
        // on if the listener leaves.
        const job = takeTurn(person, request);
        const { signal } = request;
        return eventStream(async (send) => {
          // The job exists although the app hears nothing of it; sending the same operation again
          // leads to it.
          if (turnStream.value === 'cutBefore') return;
          const { id: jobId, state } = job;
          send(
            eventText('accepted', { jobId, state, clientMessageId: request.body.clientMessageId }),
          );
          if (turnStream.value === 'cutAfterAccepted') return;
          // Also ends when the connection closes, in which case the send below does nothing.
          await untilOver(job, signal);
          send(eventText('result', statusOf(job)));
        }, signal);
      },
      'GET /api/v3/ai/jobs/:id'(person, request) {
        const job = jobOf(person, request);
        const { headers, signal } = request;
        // Without a wish for a stream, the present state is told at once, finished or not.
        if (!headers.get('accept')?.includes('text/event-stream')) return statusOf(job);
        return eventStream(async (send) => {
          await untilOver(job, signal);
          send(eventText('result', statusOf(job)));
        }, signal);
      },
      'POST /api/v3/ai/jobs/:id/cancel'(person, request) {
        const job = jobOf(person, request);
        const cancel = () => {
          // Looks again at the moment of cancelling, since the answer may have come during the
          // pause.
          if (!isOver(job)) kept.change(() => Object.assign(job, { state: 'cancelled' }));
        };
        // The answer is finished first, so the cancel below finds the job over and leaves it.
        if (cancelling.value === 'isOvertaken' && !isOver(job))
          kept.change(() => finishJob(job, logs.of(person.id), clock.now()));
        // After 10 seconds a job that answers in 1.5 is long done and keeps its answer, while one
        // set to 25 is still running and is cancelled.
        if (cancelling.value === 'takesTime') setTimeout(cancel, cancelPauseMs).unref();
        else cancel();
        // Says nothing of the outcome; that is read from the job.
        return {};
      },
      'POST /api/v3/ai/suggestions'(person, { body }) {
        const log = logs.of(person.id);
        if (!log.record(body.entryId)) throw new Refusal(404, 'not_found');
        const { primary, topLine } = signIn(log, body.entryId);
        const localeName = localeNameOf(resolveAppLocale(String(body.locale)));
        return { suggestions: suggestedQuestions(localeName, primary, topLine) };
      },
      'POST /api/v3/feedback/helpful'(person, { body }) {
        const messageId = textOf(body.messageId) ?? '';
        if (!logs.of(person.id).record(messageId)) throw new Refusal(404, 'not_found');
        const vote = { personId: person.id, messageId, value: body.value === true };
        kept.change(({ votes }) => {
          const place = votes.findIndex((known) => known.messageId === messageId);
          // A new vote on a message takes the place of the old one. With three votes and none for
          // this message, splice works at 3, removes nothing and appends.
          votes.splice(place < 0 ? votes.length : place, 1, vote);
        });
        return {};
      },
      'POST /api/v3/feedback'(person, { body }) {
        const comment = textOf(body.comment);
        if (
          comment === undefined ||
          integerOf(objectIn(body.consentReceipt)?.expiresAt) === undefined
        )
          throw new Refusal(400, 'bad_request');
        kept.change(({ feedback }) => feedback.push({ personId: person.id, comment }));
        return {};
      },
    },
    panel: () => {
      const { jobs, votes, feedback } = kept.value;
      const told = [
        ...votes.map(
          ({ messageId, value }) => `${messageId}: ${value ? 'helpful' : 'not helpful'}`,
        ),
        ...feedback.map(({ comment }) => comment),
      ];
      const next = refusal
        ? `${refusal.isForAll ? 'All questions' : 'The next question'} will be refused with ${refusal.status} ${escaped(refusal.code)}`
        : 'Questions are taken';
      // Drawing the list settles each job, so the states shown are current. The form sets the
      // refusal that the next question meets, or lifts it when sent blank.
      return `<h2>Questions</h2><ul>${jobs.map(questionLine).join('') || 'None yet'}</ul>
        <ul>${told.map((line) => `<li>${escaped(line)}</li>`).join('')}</ul>
        <p>${next}</p><form method="post" action="/standin/refuse-questions">
        <input name="status" size="4" placeholder="402"> <input name="code" placeholder="quota_exhausted">
        <input name="minutes" size="4" placeholder="minutes"> <label><input type="checkbox" name="all"> all</label>
        <button>Refuse</button></form>`;
    },
  };
}
