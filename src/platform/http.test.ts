/*
 * Runs the real `browserHttp` against two local servers, one redirecting to the other, to show
 * which calls follow a redirect.
 */
import { createServer, type RequestListener } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, onTestFinished, test } from 'vitest';
import { browserHttp } from './http.ts';

async function serve(answer: RequestListener): Promise<string> {
  const server = createServer(answer);
  onTestFinished(() => void server.close());
  // Port 0 lets the system pick a free one, which can be read only once the server listens.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  return `http://127.0.0.1:${(server.address() as AddressInfo).port}/`;
}

test('what is read may lie elsewhere, but nothing that is sent goes there', async () => {
  const asked: string[] = [];
  const elsewhere = await serve(({ method = '' }, response) => {
    asked.push(method);
    response.end('there');
  });
  // A 307 keeps method and body, so a POST that was followed would arrive complete at the other
  // server.
  const url = await serve((_, response) => response.writeHead(307, { location: elsewhere }).end());
  const call = { url, timeoutMs: 10_000 };
  const { body } = await browserHttp.send(call);
  expect(new TextDecoder().decode(body)).toBe('there');
  for (const secret of [{ method: 'POST', body: 'token' }, { hasSecretHeaders: true }])
    await expect(browserHttp.send({ ...call, ...secret })).rejects.toThrow();
  // The single GET is the plain call; a followed request with secret headers would have added a
  // second.
  expect(asked).toEqual(['GET']);
});
