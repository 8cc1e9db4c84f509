/*
 * Builds the requests of one account and sends them through an HTTP client that is tied to a
 * request scope, so a call fails once the scope closes. A plain call gives back the raw answer,
 * while a stream call looks at the status first, throws for a refusal and otherwise hands on
 * parsed events. Both pass through one helper that turns a timeout into an error naming the call.
 * Time zone and sync state are asked for anew whenever the headers are built.
 */
import { type Http, type HttpResponse, isTimeout } from '#platform/http.ts';
import { type Query, toBackend } from '../../to-backend.ts';
import { decodeApiResponse } from './api-exception.ts';
import { type RequestScope, ScopedHttpClient } from './request-scope.ts';
import { type SseEvent, sseEventsIn } from './sse-events.ts';

type Headers = Readonly<Record<string, string>>;

const recordProtocol = '3';
/**
 * Limits the opening of a stream and, separately, the reading of a refusal's body; it is no limit
 * set here for the events that follow.
 */
const streamHeadMs = 45_000;

interface ApiClientParts {
  /** Of the backend. */
  readonly address: string;
  readonly http: Http;
  readonly scope: RequestScope;
  readonly deviceId: string;
  /** The IANA id of the device's zone; empty while it isn't known. */
  readonly timeZone: () => string;
}

export interface ApiRequest {
  readonly method: 'GET' | 'POST' | 'PUT' | 'DELETE';
  readonly path: string;
  readonly timeoutMs: number;
  readonly query?: Query;
  readonly body?: string | Uint8Array<ArrayBuffer>;
  readonly accessToken?: string;
  /** In place of all others. */
  readonly headers?: Headers;
  readonly signal?: AbortSignal;
}

type StreamRequest = Pick<ApiRequest, 'method' | 'path' | 'accessToken' | 'signal'> & {
  readonly body?: string;
  readonly flowId?: string;
};

export class ApiTimeoutError extends Error {
  override readonly name = 'ApiTimeoutError';
  /**
   * Kept as a field because the message holds only method and path.
   */
  readonly limitMs: number;

  constructor({ method, path }: Pick<ApiRequest, 'method' | 'path'>, limitMs: number) {
    super(`${method} ${path}`);
    this.limitMs = limitMs;
  }
}

/** The door to the backend for one account. It repeats nothing, and gets each call its token. */
export class ApiClient {
  readonly #address: string;
  readonly #http: Http;
  readonly #deviceId: string | undefined;
  readonly #timeZone: () => string;
  /**
   * Until a provider is set the state is empty, and an empty state leaves its header out.
   */
  #syncState = () => '';

  constructor({ address, http, scope, deviceId, timeZone }: ApiClientParts) {
    this.#address = address;
    this.#http = new ScopedHttpClient(http, scope);
    // An id goes out only if it has 1 to 64 ASCII letters, digits, underscores or hyphens:
    // "device-1" passes, while an empty one or "a b" leaves the header out and the calls still go
    // on.
    this.#deviceId = /^[\w-]{1,64}$/.test(deviceId) ? deviceId : undefined;
    this.#timeZone = timeZone;
  }

  /** What the sync engine of this account wants the backend to know with each call. */
  setSyncStateProvider(syncState: () => string): void {
    this.#syncState = syncState;
  }

  defaultHeaders(accessToken?: string): Headers {
    const timeZone = this.#timeZone();
    // Spreading an empty string or undefined adds no keys, so an unknown zone or a missing token
    // leaves no empty header behind.
    return {
      'Content-Type': 'application/json',
      Accept: 'application/json',
      'x-tessavel-record-protocol': recordProtocol,
      ...(timeZone && { 'x-time-zone': timeZone }),
      ...(accessToken && { Authorization: `Bearer ${accessToken}` }),
    };
  }

  deviceHeaders(): Headers {
    const syncState = this.#syncState();
    return {
      ...(this.#deviceId && { 'x-device-id': this.#deviceId }),
      ...(syncState && { 'X-Sync-State': syncState }),
    };
  }

  /** Any status is an answer: `decodeApiResponse` tells the good ones from refusals. */
  send(request: ApiRequest): Promise<HttpResponse> {
    const { method, path, query, body, accessToken, timeoutMs, signal } = request;
    // With headers of its own a request gets none of the defaults, and its accessToken is then not
    // used: the caller has to write the authorization itself.
    const headers = request.headers ?? {
      ...this.defaultHeaders(accessToken),
      ...this.deviceHeaders(),
    };
    const signals = signal ? [signal] : [];
    const made = { method, path, query, headers, body, timeoutMs, signals };
    return withinLimit(request, timeoutMs, this.#http.send(toBackend(this.#address, made)));
  }

  /** Completes when the stream begins. Leaving the loop over its events ends it. */
  async openEventStream(request: StreamRequest): Promise<AsyncGenerator<SseEvent, void>> {
    const { method, path, accessToken, body, flowId, signal } = request;
    // Order matters, as the later key wins: the Accept for events must follow the defaults, which
    // ask for JSON.
    const headers = {
      ...this.defaultHeaders(accessToken),
      ...this.deviceHeaders(),
      Accept: 'text/event-stream',
      ...(flowId && { 'X-Flow-Id': flowId }),
    };
    const timeoutMs = streamHeadMs;
    const signals = signal ? [signal] : [];
    const made = { method, path, headers, body, timeoutMs, signals };
    const opening = this.#http.open(toBackend(this.#address, made));
    // Only the opening is awaited here. An error while the events are read later doesn't pass
    // through the helper and keeps its own type.
    const answer = await withinLimit(request, timeoutMs, opening);
    if (answer.status < 200 || answer.status > 299) {
      const refusal = await withinLimit(request, timeoutMs, answer.read(timeoutMs));
      // This throws for any status outside 200 to 299, so a refusal doesn't get to the return
      // below. The header goes along because the time to retry is read from it.
      decodeApiResponse({ status: answer.status, header: answer.header, body: refusal });
    }
    return sseEventsIn(answer.pieces());
  }
}

async function withinLimit<T>(
  request: Pick<ApiRequest, 'method' | 'path'>,
  limitMs: number,
  call: Promise<T>,
): Promise<T> {
  try {
    // The await is needed: returning the bare promise would leave the try block before it could
    // reject, and a timeout would pass untranslated. Other errors, such as that of a closed scope,
    // are rethrown as they are.
    return await call;
  } catch (error) {
    throw isTimeout(error) ? new ApiTimeoutError(request, limitMs) : error;
  }
}
