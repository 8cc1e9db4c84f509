export interface HttpRequest {
  readonly url: string;
  /** GET, unless it says otherwise. */
  readonly method?: string;
  readonly headers?: Readonly<Record<string, string>>;
  readonly body?: string | Uint8Array<ArrayBuffer> | undefined;
  /** Its headers, like every body, are for the one who was asked: no redirect is followed. */
  readonly hasSecretHeaders?: boolean;
  readonly timeoutMs: number;
  /** Each of them can break the call off. */
  readonly signals?: readonly AbortSignal[];
  /** Goes out also when the page is closed in the middle of it. Only for small bodies. */
  readonly outlivesPage?: boolean;
}

interface HttpHead {
  readonly status: number;
  header(name: string): string | undefined;
}

export interface HttpResponse extends HttpHead {
  readonly body: Uint8Array<ArrayBuffer>;
}

/** An answer that has begun. Its body can be taken once, in one of two ways. */
export interface HttpStream extends HttpHead {
  /** All of it, which has to be here within that time. */
  read(timeoutMs: number): Promise<Uint8Array<ArrayBuffer>>;
  /** Piece by piece as it comes. Whoever leaves the loop ends the call. */
  pieces(): AsyncGenerator<Uint8Array<ArrayBuffer>, void>;
}

/** Fails when there is no answer in time; every status is an answer. */
export interface Http {
  send(request: HttpRequest): Promise<HttpResponse>;
  /** Completes when the answer begins, and only until then its time is limited. */
  open(request: HttpRequest): Promise<HttpStream>;
}

/** When the one who answered wants to be asked again. */
export function retryAfterMsOf({ header }: HttpHead): number | undefined {
  const seconds = header('retry-after')?.trim() ?? '';
  return /^\d+$/.test(seconds) ? Number(seconds) * 1000 : undefined;
}

export const isTimeout = (error: unknown): boolean =>
  error instanceof DOMException && error.name === 'TimeoutError';

/** A call that ends when it takes too long, or when one of the signals says so. */
function openCall(signals: readonly AbortSignal[]) {
  const call = new AbortController();
  const listening = new AbortController();
  for (const signal of signals) {
    const end = () => call.abort(signal.reason);
    if (signal.aborted) end();
    else signal.addEventListener('abort', end, { signal: listening.signal });
  }
  return {
    signal: call.signal,
    async within<T>(limitMs: number, work: Promise<T>): Promise<T> {
      const end = () => call.abort(new DOMException('The answer took too long', 'TimeoutError'));
      const timer = setTimeout(end, limitMs);
      return work.finally(() => clearTimeout(timer));
    },
    end() {
      listening.abort();
      call.abort();
    },
  };
}

async function* piecesOf(body: ReadableStream<Uint8Array<ArrayBuffer>> | null) {
  const reader = body?.getReader();
  for (let piece = await reader?.read(); piece?.value; piece = await reader?.read())
    yield piece.value;
}

async function open(request: HttpRequest): Promise<HttpStream> {
  const { url, method = 'GET', headers = {}, body, timeoutMs, signals = [] } = request;
  const { hasSecretHeaders = false, outlivesPage = false } = request;
  const call = openCall(signals);
  try {
    const response = await call.within(
      timeoutMs,
      fetch(url, {
        method,
        headers,
        body,
        // Our own tags decide what is new; the browser's cache would hide a "not modified".
        cache: 'no-store',
        credentials: 'omit',
        // What is sent is for the one who was asked, whomever the answer names.
        redirect: body === undefined && !hasSecretHeaders ? 'follow' : 'error',
        // The app's first address keeps all that it was opened with.
        referrerPolicy: 'no-referrer',
        keepalive: outlivesPage,
        signal: call.signal,
      }),
    );
    return {
      status: response.status,
      header: (name) => response.headers.get(name) ?? undefined,
      read: (limitMs) =>
        call
          .within(limitMs, response.arrayBuffer())
          .then((bytes) => new Uint8Array(bytes))
          .finally(call.end),
      async *pieces() {
        try {
          yield* piecesOf(response.body);
        } finally {
          call.end();
        }
      },
    };
  } catch (error) {
    call.end();
    throw error;
  }
}

export const browserHttp: Http = {
  open,
  async send(request) {
    const endMs = performance.now() + request.timeoutMs;
    const { status, header, read } = await open(request);
    return { status, header, body: await read(endMs - performance.now()) };
  },
};
