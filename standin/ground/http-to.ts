/*
 * Lets the app's Http interface talk to a backend by a plain function call, without a socket.
 * Sending is opening and then reading the whole body. An answer has one body, so a caller takes
 * either read or pieces, not both.
 */
import type { Http, HttpRequest } from '../../src/platform/http.ts';
import type { Backend } from './backend.ts';

/** The way to a backend that runs in the same process. */
export function httpTo(backend: Backend): Http {
  async function open({ url, method = 'GET', headers, body, signals = [] }: HttpRequest) {
    const signal = AbortSignal.any([...signals]);
    const answer = await backend.answer(new Request(url, { method, headers, body, signal }));
    if (!answer) throw new TypeError(`Nobody answers at ${url}`);
    return {
      status: answer.status,
      header: (name: string) => answer.headers.get(name) ?? undefined,
      read: async () => new Uint8Array(await answer.arrayBuffer()),
      async *pieces() {
        const reader = answer.body?.getReader();
        // Cancelling ends a read that is still waiting with no value, so the loop stops quietly
        // instead of throwing.
        signal.addEventListener('abort', () => void reader?.cancel().catch(() => {}));
        for (let piece = await reader?.read(); piece?.value; piece = await reader?.read())
          yield new Uint8Array(piece.value);
      },
    };
  }
  return {
    open,
    async send(request) {
      const { status, header, read } = await open(request);
      return { status, header, body: await read() };
    },
  };
}
