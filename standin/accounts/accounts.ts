/*
 * Serves sign-in, renewal, sign-out and deletion from one shared store, `people`. Handlers under
 * `openRoutes` work from the request alone, while those under `routes` are handed the person as
 * well. The panel lists people and their sessions with buttons, whose forms post an id to the
 * `/standin/` routes; these change the same store and lead back to the page.
 */
import { textOf } from '../../src/base/json.ts';
import { type ApiService, type BackendGround, Refusal } from '../ground/api-service.ts';
import { refusalFor } from '../ground/bearer.ts';
import { backToPage, escaped, formButton } from '../ground/standin-page.ts';
import { deviceIn } from './device-in.ts';
import { type Person, tokenJson } from './people.ts';
import { userJson } from './user-json.ts';

/** Sessions and accounts. */
export function accounts({ people }: BackendGround): ApiService {
  // Forms send their id URL-encoded, so it is read from the raw bytes rather than from `body`.
  const formId = (bytes: Uint8Array) =>
    new URLSearchParams(new TextDecoder().decode(bytes)).get('id') ?? '';

  const personLine = (person: Person): string => {
    const methods = person.methods.map(({ provider, subject }) => `${provider} ${subject}`);
    // The device id is cut before it is escaped; the other way round, the cut could split an
    // entity.
    const devices = people.sessionsOf(person.id).map(
      ({ id, device, seenAtMs }) =>
        `<li>Device ${escaped(device.id.slice(0, 8))}, last seen ${new Date(seenAtMs).toISOString()}
          ${formButton('/standin/end-session', id, 'End this session')}</li>`,
    );
    return `<li>${escaped(`${person.displayName ?? 'Nameless'}: ${methods.join(', ')}`)}
      ${formButton('/standin/delete-account', person.id, 'Delete this account')}
      <ul>${devices.join('')}</ul></li>`;
  };

  return {
    name: 'accounts',
    openRoutes: {
      'POST /api/v2/auth/refresh'({ body, url }) {
        const shown = textOf(body.refreshToken) ?? '';
        const session = people.byRefreshToken(shown);
        // The lookup gives either a session or a string that says why there is none, and the
        // refusal is made from that string.
        if (typeof session === 'string') throw refusalFor(session, url);
        return tokenJson(people.renewTokens(session, shown));
      },
      'POST /api/v2/auth/logout'({ body }) {
        const session = people.byRefreshToken(textOf(body.refreshToken) ?? '');
        // An unknown token is no error here: signing out twice gets the same answer.
        if (typeof session !== 'string') people.endSession(session.id, 'signedOut');
        return undefined;
      },
      /** Signs in whoever is named, for people who want to see the app as another person. */
      'POST /standin/session'({ body }) {
        const name = textOf(body.name) ?? 'somebody';
        const email = `${name}@example.com`;
        const method = { provider: 'email', subject: email, email } as const;
        const person = people.byMethod(method) ?? people.create(method, name);
        const { tokens } = people.startSession(person.id, deviceIn(body));
        return { ...tokenJson(tokens), user: userJson(person), isNewUser: false };
      },
      'POST /standin/end-session'({ bytes }) {
        people.endSession(formId(bytes), 'revoked');
        return backToPage();
      },
      'POST /standin/delete-account'({ bytes }) {
        const person = people.byId(formId(bytes));
        // The account may be gone already if the button was pressed on an older page; then only
        // the page is shown again.
        if (person) people.delete(person);
        return backToPage();
      },
    },
    routes: {
      'GET /api/v2/me': (person) => ({
        user: userJson(person),
        activeSessions: people.sessionsOf(person.id).length,
      }),
      'DELETE /api/v2/me'(person, { body }) {
        const session = people.byRefreshToken(textOf(body.refreshToken) ?? '');
        // Being signed in is not enough to delete an account: the refresh token must also belong
        // to a session of the same person, or nothing is deleted and the answer is 401.
        const isTheirs = typeof session !== 'string' && session.personId === person.id;
        if (!isTheirs) throw new Refusal(401, 'invalid_token');
        people.delete(person);
        // Read after the deletion, so `people.delete` must leave the methods on this object as
        // they are.
        const isOpenAt = person.methods.some(({ provider }) => provider === 'google');
        const answer = { deleted: true, providerRevocation: 'manual_required' };
        return isOpenAt
          ? Response.json({ ...answer, providers: ['google'] }, { status: 202 })
          : undefined;
      },
    },
    // With no people the joined list is an empty string, which gives way to the words.
    panel: () => `<h2>People</h2><ul>${people.all.map(personLine).join('') || 'Nobody yet'}</ul>`,
  };
}
