export interface HttpRequest {
  readonly url: string;
  readonly headers?: Readonly<Record<string, string>>;
  readonly timeoutMs: number;
}

export interface HttpResponse {
  readonly status: number;
  header(name: string): string | undefined;
  readonly body: Uint8Array<ArrayBuffer>;
}

/** Fails when there is no answer in time; every status is an answer. */
export interface Http {
  get(request: HttpRequest): Promise<HttpResponse>;
}

export const browserHttp: Http = {
  async get({ url, headers = {}, timeoutMs }) {
    const response = await fetch(url, {
      headers,
      // Our own tags decide what is new; the browser's cache would hide a "not modified".
      cache: 'no-store',
      credentials: 'omit',
      signal: AbortSignal.timeout(timeoutMs),
    });
    return {
      status: response.status,
      header: (name) => response.headers.get(name) ?? undefined,
      body: new Uint8Array(await response.arrayBuffer()),
    };
  },
};
