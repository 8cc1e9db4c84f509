import type { Http, HttpRequest } from '#platform/http.ts';

export class ScopeClosedException extends Error {
  override readonly name = 'ScopeClosedException';
}

/** The time that an account is in use. What was asked for it ends when it does. */
export class RequestScope {
  readonly #closing = new AbortController();

  get isClosed(): boolean {
    return this.#closing.signal.aborted;
  }

  /** For calls that end with the scope. */
  get signal(): AbortSignal {
    return this.#closing.signal;
  }

  /** Returns the call that takes the callback out again. */
  register(onClose: () => void): () => void {
    this.signal.addEventListener('abort', onClose, { once: true });
    return () => this.signal.removeEventListener('abort', onClose);
  }

  close(): void {
    this.#closing.abort(new ScopeClosedException());
  }
}

/** Sends only while the scope is open, and gives up at once when it closes. */
export class ScopedHttpClient implements Http {
  readonly #http: Http;
  readonly #scope: RequestScope;

  constructor(http: Http, scope: RequestScope) {
    this.#http = http;
    this.#scope = scope;
  }

  send(request: HttpRequest) {
    return this.#during((signals) => this.#http.send({ ...request, signals }), request);
  }

  open(request: HttpRequest) {
    return this.#during((signals) => this.#http.open({ ...request, signals }), request);
  }

  async #during<T>(
    work: (signals: readonly AbortSignal[]) => Promise<T>,
    { signals = [] }: HttpRequest,
  ): Promise<T> {
    if (this.#scope.isClosed) throw new ScopeClosedException();
    let stopWaiting = () => {};
    const closed = new Promise<never>((_, reject) => {
      stopWaiting = this.#scope.register(() => reject(new ScopeClosedException()));
    });
    try {
      return await Promise.race([work([...signals, this.#scope.signal]), closed]);
    } catch (error) {
      throw this.#scope.isClosed ? new ScopeClosedException() : error;
    } finally {
      stopWaiting();
    }
  }
}
