import { instantOf, integerOf, objectIn, textOf, textsOf } from '#base/json.ts';
import { type Intent, type IntentGuards, putIntentGuarded } from '../records/intents.ts';
import type { RecordStore } from '../records/record-store.ts';

/**
 * Where a question is on its road. Until it is "accepted" it depends on this device alone; the last
 * four are the service's words for its end.
 */
export type IntentState =
  | 'queued'
  | 'accepted'
  | 'retryable_failed'
  | 'failed'
  | 'cancelled'
  | 'succeeded'
  | 'completed'
  | 'withheld'
  | 'canceled';

const isTrue = (value: unknown): boolean => value === true;

const memberReaders = {
  conversationId: textOf,
  entryId: textOf,
  clientMessageId: textOf,
  /** By this the service knows a question that is sent again. */
  operationId: textOf,
  message: textOf,
  locale: textOf,
  region: textOf,
  assetIds: textsOf,
  contextPolicy: objectIn,
  consentReceipt: objectIn,
  pick: objectIn,
  createdAt: instantOf,
  /** When it began to wait, or the network came back. */
  queuedAt: instantOf,
  /** How often its writer has asked it again. */
  attempt: integerOf,
  /** From then on the service may have it. */
  dispatchedAt: instantOf,
  /** The conversation's last message when it was dispatched. */
  expectedHead: textOf,
  jobId: textOf,
  error: textOf,
  headRetries: integerOf,
  failureStage: textOf,
  /** How often the service has failed to hear that nobody wants the answer. */
  serverFailures: integerOf,
  /** Until then it isn't told again. */
  retryAt: instantOf,
  /** The service has yet to hear that nobody wants the answer. */
  cancelPending: isTrue,
  /** The service has worked on an earlier attempt. */
  hadJob: isTrue,
  /** There was no network, so no time has run. */
  waitsForNetwork: isTrue,
} as const;

type Members = typeof memberReaders;

/** A question as it is kept until it is answered. */
export type AskIntent = {
  readonly id: string;
  readonly state: IntentState;
} & { readonly [Name in keyof Members]: ReturnType<Members[Name]> };

/** Only to read: an intent may have more members than these. */
export function readIntent(intent: Intent): AskIntent {
  const members = Object.entries(memberReaders).map(([name, read]) => [name, read(intent[name])]);
  return { ...Object.fromEntries(members), id: String(intent.id), state: intent.state };
}

/** What becomes of an intent: members without a value go. */
export interface IntentChange {
  readonly state: IntentState;
  readonly members?: { readonly [Name in keyof Members]?: unknown };
}

/** Changes an intent unless it has moved on meanwhile, and tells whether it did. */
export const changeIntent = (
  store: RecordStore,
  scope: string,
  intent: Intent,
  { state, members }: IntentChange,
  guards?: IntentGuards,
): Promise<boolean> =>
  putIntentGuarded(store, scope, { ...intent, ...members, id: String(intent.id), state }, guards);

/** Its question's message. */
export const messageIdOf = (intentId: string): string => `msg_${intentId}`;
export const intentIdOf = (messageId: string): string => messageId.replace(/^msg_/, '');

/** The service may have the question without us having heard of it. */
export const mayBeOnServer = ({ dispatchedAt, jobId }: AskIntent): boolean =>
  dispatchedAt !== undefined && jobId === undefined;

/** Ties together what is told of one question. */
export function flowIdOf(clientMessageId: string | undefined): string | undefined {
  const digits = clientMessageId?.replaceAll('-', '').toLowerCase() ?? '';
  return /^[0-9a-f]{8}/.exec(digits)?.[0];
}
