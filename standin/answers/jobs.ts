/*
 * Carries a question from its record to its finished answer. A job starts as running; finishJob
 * either ends it with a bare state or writes an answer record to the person's log, and jobJson
 * then reports the state together with that record. The sign for a reading is found by following
 * ids in the log, from conversation to entry to snapshot.
 */
import { type JsonObject, objectIn, textOf, textsOf } from '../../src/base/json.ts';
import {
  newRecordEntity,
  type RecordEntity,
  recordToJson,
} from '../../src/store/records/record-entity.ts';
import type { PersonLog } from '../records/person-log.ts';
import { type AskedSign, composeAnswer } from './compose-answer.ts';

export const answerKinds = [
  'reading',
  'crisis',
  'crisisWithDirectory',
  'crisisWithoutResources',
  'withheld',
  'failed',
] as const;
export type AnswerKind = (typeof answerKinds)[number];

/** One question that was taken, and how far its answer is. */
export interface Job {
  readonly id: string;
  readonly personId: string;
  readonly operationId: string;
  readonly conversationId: string;
  readonly messageId: string;
  readonly message: string;
  readonly locale: string;
  readonly kind: AnswerKind;
  readonly answerAtMs: number;
  /** How often the question came in. */
  sent: number;
  state: 'running' | 'succeeded' | 'withheld' | 'failed' | 'cancelled';
  /**
   * Set by finishJob once the answer is written; a withheld or failed end leaves it unset.
   */
  resultId?: string;
}

export const isOver = ({ state }: Job): boolean => state !== 'running';

/** The status of a job, as the app gets it. */
export function jobJson(job: Job, log: PersonLog): JsonObject {
  const result = log.record(job.resultId);
  // Only two states have a code. For the others the lookup gives undefined, and the spread below
  // then adds no error field.
  const code = { withheld: 'source_withheld', failed: 'provider_timeout' }[job.state as string];
  return {
    id: job.id,
    state: job.state,
    conversationId: job.conversationId,
    ...(result && { resultMessageId: result.id, result: recordToJson(result) }),
    ...(code && { error: { code } }),
  };
}

/** The question of a turn, as everybody's devices get it. */
export function questionRecord(
  turn: JsonObject,
  conversation: RecordEntity,
  jobId: string,
  nowMs: number,
): RecordEntity {
  // Derived from the client's own message id, so the same turn sent twice leads to the same record
  // id.
  const id = `msg_${turn.clientMessageId}`;
  const payload = {
    entryId: conversation.payload.entryId,
    conversationId: conversation.id,
    role: 'user',
    body: turn.message,
    assetIds: textsOf(turn.assetIds),
    jobId,
  };
  return { ...newRecordEntity({ id, kind: 'message', payload }, nowMs), revision: 1 };
}

export function signIn(log: PersonLog, entryId: unknown): AskedSign {
  const entry = log.record(entryId);
  const snapshot = log.record(entry?.payload.signSnapshotId);
  const reading = objectIn(objectIn(snapshot?.payload.result)?.reading);
  const moving = Array.isArray(reading?.movingLines) ? reading.movingLines.map(Number) : [];
  // A missing number turns into NaN, which is falsy like 0, so both end as undefined: no changed
  // sign.
  const changed = Number(reading?.changed) || undefined;
  return { primary: Number(reading?.primary) || 1, changed, topLine: Math.max(0, ...moving) };
}

const emergency = { kind: 'emergency', name: 'Emergency', phone: '112', allDay: true };
const helpline = { kind: 'helpline', name: 'Helpline', phone: '+1 555 0100', allDay: true };

const directory = { kind: 'directory', name: 'Helplines', url: 'https://helplines.example/' };

/**
 * Kinds left out here, such as crisisWithoutResources, get an empty list in answerTo.
 */
const crisisResources: Readonly<Partial<Record<AnswerKind, readonly JsonObject[]>>> = {
  crisis: [emergency, helpline],
  crisisWithDirectory: [directory],
};

function answerTo(job: Job, log: PersonLog, entryId: unknown) {
  if (job.kind === 'reading') return composeAnswer(signIn(log, entryId), job.locale);
  const resources = crisisResources[job.kind] ?? [];
  return { body: '', reading: { safety: 'crisis', support: { resources } } };
}

/** Ends a job: its answer becomes a record, and the last word of its conversation. */
export function finishJob(job: Job, log: PersonLog, nowMs: number): void {
  // These kinds end without a record, so answerTo never has to handle them.
  if (job.kind === 'withheld' || job.kind === 'failed') {
    job.state = job.kind;
    return;
  }
  const conversation = log.record(job.conversationId);
  const entryId = conversation?.payload.entryId;
  const { body, reading } = answerTo(job, log, entryId);
  const id = `ans_${job.id}`;
  const { conversationId, messageId: replyTo } = job;
  const payload = { entryId, conversationId, role: 'assistant', body, replyTo, reading };
  const question = log.record(replyTo);
  // Keeps the answer later than its question even when the clock has not moved on: a question at
  // 5000 answered at 5000 is dated 5001.
  const createdAt = Math.max(nowMs, (question?.createdAt ?? 0) + 1);
  const answer = { ...newRecordEntity({ id, kind: 'message', payload }, createdAt), revision: 1 };
  const moved = conversation && {
    ...conversation,
    revision: conversation.revision + 1,
    updatedAt: nowMs,
    payload: { ...conversation.payload, activeHead: id },
  };
  // Answer and conversation go in one write, so activeHead is not written ahead of the record it
  // names. If the conversation is gone, the answer is written alone.
  log.write({ entities: moved ? [answer, moved] : [answer] });
  job.resultId = id;
  job.state = 'succeeded';
}

export const headOf = (conversation: RecordEntity): string | null =>
  textOf(conversation.payload.activeHead) ?? null;
