import type { IncomingMessage, ServerResponse } from 'node:http';

/** One stand-in service: it answers every request whose path begins with its own. */
export interface StandInService {
  readonly path: `/standin/${string}`;
  /** `url` begins after the service's path. */
  answer(url: URL, request: IncomingMessage, response: ServerResponse): void | Promise<void>;
}

export function answerJson(response: ServerResponse, value: unknown, status = 200): void {
  response.writeHead(status, { 'content-type': 'application/json' });
  response.end(JSON.stringify(value));
}
