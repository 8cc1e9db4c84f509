/*
 * Builds a test backend and phones that run the real AccountService, AuthApi and stores against
 * it, with storage in memory. The phones of one backend share its clock and its Http, while each
 * has its own keys, preferences, device id and records of what happened. A test calls phone, then
 * start, and can pass the resulting service to signInAs.
 */
import { objectIn, valueInBytes } from '#base/json.ts';
import type { Http, HttpRequest } from '#platform/http.ts';
import { memoryPreferences } from '#platform/memory-preferences.ts';
import { memorySecureKeys } from '#platform/secure-keys.ts';
import { httpTo } from '../../../../standin/ground/http-to.ts';
import { testBackend } from '../../../../standin/ground/test-backend.ts';
import { parseFlowSession } from '../flow/flow-session.ts';
import { AccountService } from './account-service.ts';
import { AuthApi } from './auth-api.ts';
import { ProfileStore } from './profile-store.ts';
import { TokenStore } from './token-store.ts';

export const backendAddress = 'https://api.example';

/**
 * Place fills the last digit, so 0 to 9 give well-formed ids; 10 would make the last group 13
 * characters long.
 */
const deviceId = (place: number) => `0a0a0a0a-0000-4000-8000-00000000000${place}`;

/** Signs somebody in, who need not have an account before. */
export async function signInAs(name: string, account: AccountService, http: Http) {
  const answer = await http.send({
    url: `${backendAddress}/standin/session`,
    method: 'POST',
    body: JSON.stringify({ name, device: account.device() }),
    timeoutMs: 1,
  });
  const session = parseFlowSession(objectIn(valueInBytes(answer.body))!)!;
  await account.adoptFlowSession(session, account.generation);
  return session;
}

/** A backend and the phones that talk to it. */
export function backendWithPhones() {
  const backend = testBackend();
  const http = httpTo(backend);
  let phones = 0;

  /** One that can be started anew. */
  function phone() {
    const preferences = memoryPreferences();
    const keys = memorySecureKeys();
    const asked: string[] = [];
    /** The accounts of which the next start has to remove everything. */
    const deleted: string[] = [];
    const id = deviceId(phones++);
    const clock = { now: () => backend.time.nowMs };
    const ownHttp = {
      ...http,
      // Notes the method and path before the request goes out, so one that fails is listed too.
      // The query is left out.
      open(request: HttpRequest) {
        asked.push(`${request.method} ${new URL(request.url).pathname}`);
        return http.open(request);
      },
    };
    // Each call makes a new service over the same keys and preferences, so what an earlier one
    // stored is found again, as after a restart. asked and deleted run on across starts.
    const start = () =>
      new AccountService({
        api: new AuthApi(backendAddress, ownHttp),
        tokens: new TokenStore(keys),
        profiles: new ProfileStore(keys, preferences),
        clock,
        device: () => ({ id, platform: 'android', appVersion: '1.0.0+1' }),
        noteDeletion: async (accountId) => void deleted.push(accountId),
      });
    return { asked, deleted, clock, http: ownHttp, keys, preferences, start };
  }
  return { backend, phone };
}
