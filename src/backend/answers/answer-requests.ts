/*
 * Carries questions, jobs and feedback between the app and the answer service through an
 * ApiClient. A question or a job is followed over an event stream, whose first result event
 * settles the JobStream's promise; the other requests go through ask as single exchanges.
 * openTurnStream yields the job id that fetchJobStatus, postJobCancel and openJobStream need, so a
 * job can still be followed once its first stream has ended.
 */
import { type JsonObject, objectIn, textOf } from '#base/json.ts';
import { randomUuidV4 } from '#base/uuid.ts';
import type { ApiClient } from '../account/client/api-client.ts';
import { ApiException, decodeApiResponse } from '../account/client/api-exception.ts';
import type { SseEvent } from '../account/client/sse-events.ts';
import { type JobStatus, parseJobStatus } from './job-status.ts';

const timeoutMs = 30_000;

/** Ids come from the server and may hold anything. */
const inPath = (id: string): string =>
  encodeURIComponent(id).replace(
    /[!'()*]/g,
    (character) => `%${character.charCodeAt(0).toString(16).toUpperCase()}`,
  );

/**
 * An id such as a/b(1) becomes a%2Fb%281%29 and stays one segment of the path; encodeURIComponent
 * alone would leave the brackets as they are.
 */
const jobPath = (jobId: string): string => `/api/v3/ai/jobs/${inPath(jobId)}`;

/** An answer on its way. */
export interface JobStream {
  /** Nothing when the stream ended before the answer was there; this never fails. */
  readonly result: Promise<JobStatus | undefined>;
  readonly cancel: () => void;
}

export interface TurnStart extends JobStream {
  readonly jobId: string;
}

async function resultIn(events: AsyncGenerator<SseEvent, void>): Promise<JobStatus | undefined> {
  try {
    // Events of another kind are passed over. Returning from inside the loop also closes the
    // generator, so nothing after the first result is read.
    for await (const { event, data } of events) if (event === 'result') return parseJobStatus(data);
  } catch {
    // Whoever follows the job opens its own stream then.
  }
  return undefined;
}

interface Turn {
  readonly conversationId: string;
  readonly body: JsonObject;
  readonly flowId: string | undefined;
}

/** Sends a question, and completes once the service has taken it. */
export async function openTurnStream(
  client: ApiClient,
  accessToken: string,
  { conversationId, body, flowId }: Turn,
): Promise<TurnStart> {
  const stream = new AbortController();
  const cancel = () => stream.abort();
  const events = await client.openEventStream({
    method: 'POST',
    path: `/api/v3/conversations/${inPath(conversationId)}/turns`,
    accessToken,
    body: JSON.stringify(body),
    ...(flowId && { flowId }),
    signal: stream.signal,
  });
  // The first event is taken by hand, and resultIn goes on with the same generator from the
  // second. A for await loop here would close it on leaving, and the result would be lost.
  const { value: first } = await events.next();
  const jobId = first?.event === 'accepted' ? textOf(first.data.jobId) : undefined;
  if (jobId !== undefined) return { jobId, result: resultIn(events), cancel };
  // Reached when the stream ends at once, starts with another event or names no job id. The stream
  // is aborted first, because the caller gets no cancel to do it with. The 502 is made here,
  // whatever status the server sent.
  cancel();
  throw new ApiException({ status: 502, code: 'stream_unexpected' });
}

export async function openJobStream(
  client: ApiClient,
  accessToken: string,
  jobId: string,
): Promise<JobStream> {
  const stream = new AbortController();
  const events = await client.openEventStream({
    method: 'GET',
    path: jobPath(jobId),
    accessToken,
    signal: stream.signal,
  });
  return { result: resultIn(events), cancel: () => stream.abort() };
}

async function ask(
  client: ApiClient,
  accessToken: string,
  method: 'GET' | 'POST',
  path: string,
  body?: JsonObject,
): Promise<JsonObject> {
  const text = body && JSON.stringify(body);
  const request = { method, path, accessToken, timeoutMs, ...(text && { body: text }) };
  // An answer that holds no object becomes an empty one, so callers that ignore the content still
  // complete.
  return objectIn(decodeApiResponse(await client.send(request))) ?? {};
}

export const fetchJobStatus = async (client: ApiClient, accessToken: string, jobId: string) =>
  parseJobStatus(await ask(client, accessToken, 'GET', jobPath(jobId)));

export async function postJobCancel(
  client: ApiClient,
  accessToken: string,
  jobId: string,
): Promise<void> {
  // The id is new on each call, so calling again sends a different operation.
  const body = { operationId: randomUuidV4() };
  await ask(client, accessToken, 'POST', `${jobPath(jobId)}/cancel`, body);
}

export async function postHelpfulVote(
  client: ApiClient,
  accessToken: string,
  vote: { readonly messageId: string; readonly value: boolean },
): Promise<void> {
  await ask(client, accessToken, 'POST', '/api/v3/feedback/helpful', vote);
}

export async function postSourceFeedback(
  client: ApiClient,
  accessToken: string,
  feedback: JsonObject,
): Promise<void> {
  // The spread comes last, so an operationId already in the feedback replaces the random one.
  const body = { operationId: randomUuidV4(), ...feedback };
  await ask(client, accessToken, 'POST', '/api/v3/feedback', body);
}

interface SuggestionsRequest {
  readonly entryId: string;
  readonly locale: string;
  readonly consentReceipt: JsonObject;
}

export async function fetchSuggestions(
  client: ApiClient,
  accessToken: string,
  request: SuggestionsRequest,
): Promise<readonly string[]> {
  const answer = await ask(client, accessToken, 'POST', '/api/v3/ai/suggestions', { ...request });
  // An empty list passes, but a missing one or a single entry that is no string fails the whole
  // call.
  const { suggestions } = answer;
  if (!Array.isArray(suggestions) || !suggestions.every((text) => typeof text === 'string'))
    throw new TypeError('The suggestions are no texts');
  return suggestions;
}
