import { onTestFinished, vi } from 'vitest';
import { ApiClient } from '#backend/account/client/api-client.ts';
import { RequestScope } from '#backend/account/client/request-scope.ts';
import { SessionScope } from '#backend/account/scope/session-scope.ts';
import {
  backendAddress,
  backendWithPhones,
  signInAs,
} from '#backend/account/session/signed-phone.fixture.ts';
import type { Http, HttpRequest } from '#platform/http.ts';
import { memoryDevice } from '../stores.fixture.ts';
import { createSyncMembers } from './sync-members.ts';

/** A backend, and devices whose records it keeps the same. */
export function syncedDevices() {
  const { backend, phone } = backendWithPhones();
  vi.stubGlobal('navigator', { onLine: true });

  async function device() {
    const own = phone();
    const { platform, start, database } = await memoryDevice();
    const stores = await start();
    const account = own.start();
    /** What the sync has asked the backend. */
    const asked: string[] = [];
    const note = ({ method, url }: HttpRequest) => asked.push(`${method} ${new URL(url).pathname}`);
    const http: Http = {
      send(request) {
        note(request);
        return own.http.send(request);
      },
      open(request) {
        note(request);
        return own.http.open(request);
      },
    };
    const { settings, readings } = stores;
    let sync: ReturnType<typeof createMembers> | undefined;

    function createMembers() {
      const requests = new RequestScope();
      const client = new ApiClient({
        address: backendAddress,
        http,
        scope: requests,
        deviceId: settings.deviceId,
        timeZone: () => 'UTC',
      });
      const session = new SessionScope({ account, requests, recordScope: () => settings.scope });
      return {
        ...createSyncMembers(stores, platform, { client, session }),
        requests,
        client,
        session,
      };
    }

    const end = () => {
      sync?.sync.stop();
      sync?.requests.close();
    };
    onTestFinished(end);

    return {
      allReadings: readings,
      stores,
      platform,
      account,
      http,
      asked,
      database,
      get readings() {
        return readings.current;
      },
      get engine() {
        return sync!.sync;
      },
      get members() {
        return sync!;
      },
      /** A whole pass, as after a tap on the sync row. */
      pass: () => sync!.sync.requestSync('manual'),
      async signIn(name = 'lin') {
        const session = await signInAs(name, account, own.http);
        end();
        settings.setCurrentScope(session.profile.id);
        sync = createMembers();
      },
    };
  }
  return { backend, device };
}

export type SyncedDevice = Awaited<ReturnType<ReturnType<typeof syncedDevices>['device']>>;

/** Two devices of one person. */
export async function twoDevices() {
  const { backend, device } = syncedDevices();
  const [a, b] = [await device(), await device()];
  await a.signIn();
  await b.signIn();
  const exchange = async () => {
    for (const each of [a, b, a]) await each.pass();
  };
  return { a, b, backend, device, exchange };
}
