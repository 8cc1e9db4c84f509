/*
 * Turns a Node request into a web Request and writes a web Response back piece by piece. When the
 * Node response closes, the request's signal aborts and reading of the answer's body is cancelled.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';
import { Readable } from 'node:stream';

/** The request as browsers know it; its signal tells when nobody waits any more. */
export function webRequest(request: IncomingMessage, response: ServerResponse): Request {
  const left = new AbortController();
  response.on('close', () => left.abort());
  const { method = 'GET', headers, url = '/' } = request;
  // A web Request throws if a GET or HEAD is given a body.
  const hasBody = method !== 'GET' && method !== 'HEAD';
  const named = Object.entries(headers).flatMap(([name, value]) =>
    value === undefined ? [] : [[name, String(value)] satisfies [string, string]],
  );
  return new Request(new URL(url, `http://${headers.host ?? 'standin'}`), {
    method,
    headers: named,
    signal: left.signal,
    ...(hasBody && { body: Readable.toWeb(request) as ReadableStream, duplex: 'half' }),
  });
}

export async function sendWebResponse(answer: Response, response: ServerResponse): Promise<void> {
  response.writeHead(answer.status, Object.fromEntries(answer.headers));
  const reader = answer.body?.getReader();
  response.on('close', () => void reader?.cancel().catch(() => {}));
  // Without a body the loop is skipped and the response just ends.
  for (let piece = await reader?.read(); piece?.value; piece = await reader?.read())
    response.write(piece.value);
  response.end();
}
