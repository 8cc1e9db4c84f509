import { type JsonObject, objectIn, textOf } from '#base/json.ts';

/** How far the service is with the answer to a question. */
export interface JobStatus {
  readonly id: string;
  readonly state: string;
  /** The answer, as the record that it becomes. */
  readonly result: JsonObject | undefined;
  readonly error: JsonObject | undefined;
}

export function parseJobStatus(json: JsonObject): JobStatus {
  const id = textOf(json.id);
  const names = [json.conversationId, json.resultMessageId];
  if (id === undefined || names.some((name) => name != null && typeof name !== 'string'))
    throw new TypeError('This is no job status');
  return {
    id,
    state: textOf(json.state) ?? 'pending',
    result: objectIn(json.result),
    error: objectIn(json.error),
  };
}

const finalStates: ReadonlySet<string> = new Set(
  'succeeded failed retryable_failed cancelled withheld completed canceled'.split(' '),
);

export const isJobOver = ({ state }: JobStatus): boolean => finalStates.has(state);

/** It has ended well; whether its answer came along is another matter. */
export const isJobDone = ({ state }: JobStatus): boolean =>
  state === 'succeeded' || state === 'completed';

export const isJobSucceeded = (status: JobStatus): boolean =>
  isJobDone(status) && status.result !== undefined;

export const isJobCancelled = ({ state }: Pick<JobStatus, 'state'>): boolean =>
  state === 'cancelled' || state === 'canceled';
