/*
 * Checks how the account service keeps, renews and ends a session when answers get lost, storage
 * fails or other work comes between. A phone's start function gives a new service over the same
 * stored keys and preferences, so calling it twice plays a restart of the app. Tests move the
 * backend's clock to make access tokens expire, set its switches to disturb answers, and replace
 * functions of http or keys to hold up or fail a single step. The list of requests asked shows
 * what reached for the server.
 */
import { expect, test, vi } from 'vitest';
import type { AccountService } from './account-service.ts';
import { backendWithPhones, signInAs } from './signed-phone.fixture.ts';

const minute = 60_000;

function phone() {
  const { backend, phone } = backendWithPhones();
  const own = phone();
  const signIn = (account: AccountService, name = 'lin') => signInAs(name, account, own.http);
  return { ...own, backend, signIn };
}

test('who has signed in is still so after the next start, without asking anybody', async () => {
  const { asked, start, signIn } = phone();
  // This service is dropped at once; the next one can know only what was stored.
  await signIn(start());
  const account = start();
  await account.ensureSessionRestored();
  expect(account.state.profile?.displayName).toBe('lin');
  expect(asked).toEqual([]);
  expect((await account.refreshProfile()).failure).toBeUndefined();
  // Only the refresh token is stored, not the access token, so the first call after a start has to
  // fetch a new one before it can ask for the profile.
  expect(asked).toEqual(['POST /api/v2/auth/refresh', 'GET /api/v2/me']);
});

test('several calls wait for one new token', async () => {
  const { asked, backend, start, signIn } = phone();
  const account = start();
  await signIn(account);
  // Leaves 10 seconds of the token's 15 minutes, less than the service's margin of 15 seconds, so
  // the token counts as expired although it isn't yet.
  backend.time.nowMs += 15 * minute - 10_000;
  const tokens: string[] = [];
  const call = () =>
    account.withAccessToken(async (token) => {
      tokens.push(token);
      return { value: token };
    });
  // All three begin before the refresh has ended and so share its promise; one request serves
  // them.
  await Promise.all([call(), call(), call()]);
  expect(new Set(tokens).size).toBe(1);
  expect(asked).toEqual(['POST /api/v2/auth/refresh']);
});

test('a lost answer signs nobody out', async () => {
  const { backend, start, signIn } = phone();
  const account = start();
  await signIn(account);
  backend.time.nowMs += 20 * minute;
  backend.switches.accounts!.value = 'lost';
  expect(await account.refreshProfile()).toEqual({ failure: 'unavailable' });
  // The session survived the lost answer, so the same call simply succeeds when it is repeated.
  expect((await account.refreshProfile()).value?.displayName).toBe('lin');
});

test('a new token that the device could not keep is not asked for again', async () => {
  const { asked, backend, keys, start, signIn } = phone();
  const account = start();
  await signIn(account);
  backend.time.nowMs += 20 * minute;
  const { write } = keys;
  // The server has handed out the new pair by the time this fails. The service holds the pair in
  // memory and reports unavailable.
  keys.write = () => Promise.reject(new Error('full'));
  expect(await account.refreshProfile()).toEqual({ failure: 'unavailable' });
  keys.write = write;
  expect((await account.refreshProfile()).failure).toBeUndefined();
  // One refresh in all: the second attempt stores the held pair instead of sending the server a
  // token that it has already replaced.
  expect(asked).toEqual(['POST /api/v2/auth/refresh', 'GET /api/v2/me']);
});

test('who updates stays signed in, and their mail address leaves the preferences', async () => {
  const { keys, preferences, start, signIn } = phone();
  await signIn(start());
  const key = 'tessavel.account.info';
  // Moves the stored profile from the keys to the preferences, where restoring must still find it.
  await preferences.set(key, (await keys.read(key))!);
  await keys.remove(key);
  const account = start();
  await account.ensureSessionRestored();
  expect(account.state.status).toBe('signedIn');
  await account.refreshProfile();
  expect(preferences.keys()).toEqual([]);
  const next = start();
  await next.ensureSessionRestored();
  // The preferences are empty by now, so this start can only have read the profile from the keys.
  expect(next.state).toEqual(account.state);
});

test.each([
  ['ended', 'sessionRevoked'],
  ['deleted', 'accountDeleted'],
])('a session that was %s elsewhere is over here at the next call', async (how, failure) => {
  const { backend, keys, preferences, start, signIn } = phone();
  const account = start();
  await signIn(account);
  const [person] = backend.people.all;
  if (how === 'deleted') backend.people.delete(person!);
  else backend.people.endSession(backend.people.sessionsOf(person!.id)[0]!.id, 'revoked');
  expect(await account.refreshProfile()).toEqual({ failure });
  // The reason stays in the state, which sets a session ended elsewhere apart from an ordinary
  // sign-out.
  expect(account.state).toEqual({ status: 'revoked', failure });
  expect(await keys.read('tessavel.auth.refresh_token')).toBeUndefined();
  expect(preferences.keys()).toEqual([]);
});

test.each([
  ['a call', 0],
  ['a new token', 20 * minute],
])(
  '%s that the former session was asked for leaves the one that begins meanwhile',
  async (_, laterMs) => {
    const { backend, http, start, signIn } = phone();
    const account = start();
    await signIn(account);
    // Decides which request is held up below: at once the access token is still good and it is the
    // call itself, after 20 minutes it is the refresh.
    backend.time.nowMs += laterMs;
    let begin = () => {};
    const begun = new Promise<void>((resolve) => {
      begin = resolve;
    });
    const { open } = http;
    // The device has another session by the time that the question arrives.
    http.open = async (request) => {
      // Put back first, or the requests of the new sign-in would be held up as well.
      http.open = open;
      const signingIn = signIn(account);
      // Waits a fixed time instead of for the sign-in, which may be unable to finish yet: a
      // running refresh holds the turn that adopting a session needs.
      await new Promise((resolve) => setTimeout(resolve, 20));
      // Goes on whether the sign-in succeeds or fails, so the test can't hang; the state
      // afterwards shows which it was.
      signingIn.then(begin, begin);
      return open(request);
    };
    await account.refreshProfile();
    await begun;
    expect(account.state.status).toBe('signedIn');
    expect((await account.refreshProfile()).value?.displayName).toBe('lin');
  },
);

test('signing out works without the server, and deleting does not', async () => {
  const { backend, start, signIn } = phone();
  const account = start();
  await signIn(account);
  backend.switches.accounts!.value = 'down';
  expect(await account.deleteAccount()).toEqual({ isDone: false, failure: 'unavailable' });
  expect(account.state.status).toBe('signedIn');
  // A failed logout request doesn't matter here, because the stored session is cleared regardless.
  await account.signOut();
  expect(account.state).toEqual({ status: 'signedOut' });
  backend.switches.accounts!.value = 'well';
  await signIn(account);
  expect(await account.deleteAccount()).toEqual({ isDone: true, revokeAt: undefined });
  expect(backend.people.all).toEqual([]);
});

test.each(['signOut', 'deleteAccount'] as const)(
  'a call that is refused while the answer to %s is on its way tells of no loss',
  async (leave) => {
    const { http, start, signIn } = phone();
    const account = start();
    await signIn(account);
    const told: string[] = [];
    // Collects every state that listeners hear of, since a brief "revoked" would no longer show in
    // the final one.
    account.listen(() => told.push(account.state.status));
    const { open } = http;
    http.open = async (request) => {
      // The server has already ended the session, but the answer is kept back while another call
      // runs into the refusal. That call must leave the ending to the one under way.
      const answer = await open(request);
      http.open = open;
      await account.refreshProfile();
      return answer;
    };
    const outcome = await account[leave]();
    if (leave === 'deleteAccount') expect(outcome).toEqual({ isDone: true, revokeAt: undefined });
    expect(account.state).toEqual({ status: 'signedOut' });
    expect(told).not.toContain('revoked');
  },
);

test('an account is deleted when the backend says so, not when something is gone', async () => {
  const { backend, start, signIn } = phone();
  const account = start();
  const { profile } = await signIn(account);
  backend.time.nowMs += 20 * minute;
  backend.switches.accounts!.value = 'gone';
  // The token has expired, so this already fails at the refresh; a failure without the backend's
  // word on the account must not end the session.
  expect(await account.refreshProfile()).toEqual({ failure: 'unavailable' });
  expect(await account.deleteAccount()).toEqual({ isDone: false, failure: 'unavailable' });
  expect(account.state.status).toBe('signedIn');
  backend.switches.accounts!.value = 'well';
  backend.people.delete(backend.people.byId(profile.id)!);
  await account.refreshProfile();
  expect(account.state).toEqual({ status: 'revoked', failure: 'accountDeleted' });
});

test.each(['here', 'elsewhere'])(
  'an account that was deleted %s is noted before its session goes, or keeps that',
  async (where) => {
    const { backend, deleted, keys, start, signIn } = phone();
    const account = start();
    const { profile } = await signIn(account);
    const leave = async () => {
      if (where === 'here') return account.deleteAccount();
      backend.people.delete(backend.people.byId(profile.id)!);
      return account.refreshProfile();
    };
    backend.switches.accounts!.value = 'down';
    await account.deleteAccount();
    // The server has not confirmed the deletion, so nothing may be noted for removal.
    expect(deleted).toEqual([]);
    backend.switches.accounts!.value = 'well';

    // Another tab has the app by now, and with it the database.
    const note = vi.spyOn(deleted, 'push').mockImplementation(() => {
      throw new Error('closed');
    });
    // The note fails, so the service forgets the session in memory but leaves the stored token and
    // profile alone.
    await leave();
    expect(account.accountId).toBeUndefined();
    note.mockRestore();
    const next = start();
    await next.ensureSessionRestored();
    // What was left in storage brings the account back, and with it the chance to hear of the
    // deletion again.
    expect(next.accountId).toBe(profile.id);
    const { remove } = keys;
    keys.remove = async (key) => {
      // Checked at the moment of removal, to prove the order. If it throws, the service takes that
      // as a failed removal, and the token found at the end gives it away.
      expect(deleted).toEqual([profile.id]);
      await remove(key);
    };
    await next.refreshProfile();
    expect(next.state).toEqual({ status: 'revoked', failure: 'accountDeleted' });
    expect(await keys.read('tessavel.auth.refresh_token')).toBeUndefined();
  },
);

test('a session that could not be kept leaves everything as it was', async () => {
  const { keys, start, signIn } = phone();
  const account = start();
  await signIn(account, 'lin');
  const { write } = keys;
  let isFirst = true;
  // The first write takes effect and then reports failure, so Maria's secret is already stored
  // when the sign-in breaks off. Later writes work, which lets Lin's session be put back.
  keys.write = async (key, secret) => {
    await write(key, secret);
    if (isFirst) {
      isFirst = false;
      throw new Error('full');
    }
  };
  await expect(signIn(account, 'maria')).rejects.toThrow('network');
  expect(account.state.profile?.displayName).toBe('lin');
  // A service left busy would refuse the next sign-in with "restart" and ignore a sign-out.
  expect(account.isBusy).toBe(false);
});
