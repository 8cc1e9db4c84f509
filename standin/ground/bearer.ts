import type { People, Person, Session, SessionFault } from '../accounts/people.ts';
import { type ApiRequest, Refusal } from './api-service.ts';

const faults: Readonly<Record<SessionFault, Refusal>> = {
  invalid_token: new Refusal(401, 'invalid_token'),
  session_expired: new Refusal(401, 'session_expired'),
  session_revoked: new Refusal(401, 'session_revoked'),
  deleted: new Refusal(410, 'account_deleted'),
};

export const bearerOf = (headers: Headers): string =>
  /^Bearer (.+)$/.exec(headers.get('authorization') ?? '')?.[1] ?? '';

/** Only version 2 knows deleted accounts; the app asks there when a token is refused. */
export function refusalFor(fault: SessionFault, { pathname }: URL): Refusal {
  const isOlder = pathname.startsWith('/api/v2/');
  return faults[fault === 'deleted' && !isOlder ? 'invalid_token' : fault];
}

/** The session whose access token came with the request. */
export function sessionOf(people: People, { headers, url }: ApiRequest): Session {
  const session = people.byAccessToken(bearerOf(headers));
  if (typeof session === 'string') throw refusalFor(session, url);
  return session;
}

export const whoAsks = (people: People, request: ApiRequest): Person =>
  people.byId(sessionOf(people, request).personId)!;
