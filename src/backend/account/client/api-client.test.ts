/*
 * Checks how answers are decoded, how event streams are parsed and how a call is bound to its
 * scope, all without a network. Answers are plain objects, a stream is a generator over encoded
 * text, and the HTTP client is a function that notes the request and never settles.
 */
import { expect, test } from 'vitest';
import type { HttpRequest } from '#platform/http.ts';
import { ApiClient } from './api-client.ts';
import { decodeApiResponse } from './api-exception.ts';
import { RequestScope, ScopeClosedException } from './request-scope.ts';
import { type SseEvent, sseEventsIn } from './sse-events.ts';

const bytes = (text: string) => new TextEncoder().encode(text);
/**
 * The header function gives the same value whatever name it is asked for, so a test can set the
 * waiting time without knowing how the header is spelled.
 */
const answer = (status: number, text: string, retryAfter?: string) => ({
  status,
  header: () => retryAfter,
  body: bytes(text),
});

test.each([
  ['no JSON', 'oops', { code: 'HTTP_500', message: 'Request failed with status 500' }],
  [
    'an error object',
    '{"error":{"code":"busy","message":"Later","retryable":true},"at":1}',
    {
      code: 'busy',
      message: 'Later',
      retryable: true,
      codeFromServer: true,
      details: { at: 1, code: 'busy' },
    },
  ],
  [
    'an empty code',
    '{"error":{"code":"","message":"Later"}}',
    { code: 'HTTP_500', codeFromServer: false, message: 'Later' },
  ],
  ['a text', '{"error":"gone"}', { code: 'HTTP_500', message: 'gone', details: { error: 'gone' } }],
])('a refusal with %s says what it can', (_, text, expected) => {
  // Details are matched loosely as well, because the decoder merges the whole body with the error:
  // the second case also holds the keys error, message and retryable there.
  expect(() => decodeApiResponse(answer(500, text))).toThrow(
    expect.objectContaining({
      status: 500,
      ...expected,
      ...('details' in expected && { details: expect.objectContaining(expected.details) }),
    }),
  );
});

test('the server says in seconds when to come again', () => {
  const after = (text: string) => {
    try {
      return decodeApiResponse(answer(429, '', text));
    } catch (error) {
      return (error as { retryAfterMs?: number }).retryAfterMs;
    }
  };
  // Only a plain count of seconds is taken, 30 becoming 30,000 ms; a date and a negative number
  // both leave the time undefined.
  expect(['30', 'Wed, 21 Oct 2026 07:28:00 GMT', '-1'].map(after)).toEqual([
    30_000,
    undefined,
    undefined,
  ]);
  expect(decodeApiResponse(answer(204, ''))).toBeUndefined();
});

test('events are read however their bytes are cut', async () => {
  // The first event splits its JSON over two data lines, the array is no object and is passed
  // over, and the last event has no blank line after it, so it never comes out.
  const stream = [
    'event: part\r\ndata: {"text":\r\ndata:"春"}\r\n\r\n',
    ': a comment\ndata: [1]\n\ndata:{"n":2}\n\nevent: late\ndata: {"cut":true}\n',
  ];
  const whole = bytes(stream.join(''));
  // Size 1 cuts through the three bytes of the Chinese character and between each carriage return
  // and its line feed; the last size gives everything in one piece.
  for (const size of [1, 7, whole.length]) {
    async function* pieces() {
      for (let at = 0; at < whole.length; at += size) yield whole.slice(at, at + size);
    }
    const events: SseEvent[] = [];
    for await (const event of sseEventsIn(pieces())) events.push(event);
    expect(events).toEqual([
      { event: 'part', data: { text: '春' } },
      { event: 'message', data: { n: 2 } },
    ]);
  }
});

test('a call ends with its scope, and carries what the backend expects', async () => {
  const asked: HttpRequest[] = [];
  const scope = new RequestScope();
  const wait = (request: HttpRequest) => {
    asked.push(request);
    // Since this never settles, only the closing of the scope can end the waiting call.
    return new Promise<never>(() => {});
  };
  const client = new ApiClient({
    address: 'https://api.example/',
    http: { send: wait, open: wait },
    scope,
    deviceId: 'device-1',
    timeZone: () => 'Asia/Shanghai',
  });
  client.setSyncStateProvider(() => 'q=1');
  const send = () =>
    client.send({
      method: 'GET',
      path: 'api/v3/records/changes',
      query: { cursor: undefined, limit: 5 },
      accessToken: 'token',
      timeoutMs: 45_000,
    });
  // The request reaches the fake client before this returns, as nothing is awaited on the way. So
  // the first call is noted before the scope closes, the second is turned away earlier, and
  // exactly one request is expected below.
  const waiting = send();
  scope.close();
  await expect(waiting).rejects.toThrow(ScopeClosedException);
  await expect(send()).rejects.toThrow(ScopeClosedException);
  expect(asked).toEqual([
    expect.objectContaining({
      url: 'https://api.example/api/v3/records/changes?cursor=&limit=5',
      headers: {
        'Content-Type': 'application/json',
        Accept: 'application/json',
        'x-tessavel-record-protocol': '3',
        'x-time-zone': 'Asia/Shanghai',
        Authorization: 'Bearer token',
        'x-device-id': 'device-1',
        'X-Sync-State': 'q=1',
      },
    }),
  ]);
});
