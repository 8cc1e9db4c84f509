/*
 * Makes simulated devices that share one backend, so that tests can watch records travel between
 * them. Each device has its own stores, its own account and an HTTP layer that notes what passes
 * through; it has sync members only while somebody is signed in, and is a guest otherwise. Signing
 * in or out and restarting end the running sync before another begins. As they also replace
 * objects behind a device, its getters must be read anew after each of them.
 */
import { onTestFinished, vi } from 'vitest';
import { ApiClient } from '#backend/account/client/api-client.ts';
import { RequestScope } from '#backend/account/client/request-scope.ts';
import { SessionScope } from '#backend/account/scope/session-scope.ts';
import {
  backendAddress,
  backendWithPhones,
  signInAs,
} from '#backend/account/session/signed-phone.fixture.ts';
import { sha256Hex } from '#base/digests.ts';
import type { Http, HttpRequest } from '#platform/http.ts';
import { eraseScopeLocalRecords } from '../backup/erase-local-records.ts';
import { NatalStore } from '../birth/natal-store.ts';
import { addSignPhoto } from '../readings/sign-photos.ts';
import { memoryDevice } from '../stores.fixture.ts';
import { createSyncMembers } from './sync-members.ts';

/** A backend, and devices whose records it keeps the same. */
export function syncedDevices() {
  const { backend, phone } = backendWithPhones();
  vi.stubGlobal('navigator', { onLine: true });

  async function device() {
    const own = phone();
    const memory = await memoryDevice();
    const { platform, database } = memory;
    let stores = await memory.start();
    let account = own.start();
    /** What the sync has asked the backend. */
    const asked: string[] = [];
    const note = ({ method, url }: HttpRequest) => asked.push(`${method} ${new URL(url).pathname}`);
    // One object serves a device for its whole life: each client made later gets this same one, so
    // a `send` that TrialNetwork has replaced stays replaced after a restart. `signInAs` is given
    // `own.http` instead, so signing in is neither noted nor held up.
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
    let sync: ReturnType<typeof createMembers> | undefined;

    function createMembers() {
      const { settings } = stores;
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

    const begin = (accountId: string) => {
      stores.settings.setCurrentScope(accountId);
      sync = createMembers();
    };

    return {
      get allReadings() {
        return stores.readings;
      },
      get stores() {
        return stores;
      },
      get account() {
        return account;
      },
      platform,
      http,
      asked,
      database,
      memory,
      get readings() {
        return stores.readings.current;
      },
      get engine() {
        return sync!.sync;
      },
      get members() {
        return sync!;
      },
      /** A whole pass, as after a tap on the sync row. A guest has none. */
      pass: async () => sync?.sync.requestSync('manual'),
      async signIn(name = 'lin') {
        // The former sync runs on until the sign-in has succeeded, so a failed one does not stop
        // it.
        const session = await signInAs(name, account, own.http);
        end();
        begin(session.profile.id);
      },
      /** As when the session has ended: all that is kept here stays. */
      signOut() {
        end();
        sync = undefined;
        stores.settings.setCurrentScope(undefined);
      },
      /** As if the app had ended in the middle of whatever it did, and was opened again. */
      async restart() {
        const wasGuest = !sync;
        end();
        memory.end();
        stores = await memory.start();
        account = own.start();
        // The new account object must have its session back before `accountId` is read in the next
        // line.
        await account.ensureSessionRestored();
        if (!wasGuest) begin(account.accountId!);
      },
    };
  }
  return { backend, device };
}

export type SyncedDevice = Awaited<ReturnType<ReturnType<typeof syncedDevices>['device']>>;

/** As on the page for backups. */
export const deleteAll = ({
  stores: { settings, readings },
}: Pick<SyncedDevice, 'stores'>): Promise<void> =>
  eraseScopeLocalRecords({ settings, readings, natal: new NatalStore(settings) });

/** Two devices of one person. */
export async function twoDevices() {
  const { backend, device } = syncedDevices();
  const [a, b] = [await device(), await device()];
  await a.signIn();
  await b.signIn();
  const exchange = async () => {
    // The first pass of `a` sends what it has, `b` fetches that and sends its own, and only the
    // second pass of `a` brings it what came from `b`.
    for (const each of [a, b, a]) await each.pass();
  };
  return { a, b, backend, device, exchange };
}

/** A picture of some length, added as one that the device has prepared. */
export async function addPhoto(device: SyncedDevice, signId: string, length = 600_000) {
  // Runs 0, 7, 14 and so on up to 245 at index 35, then 1 at 36, as 252 % 251 is 1. The same
  // length gives the same bytes and so the same id: pass another length for a second picture.
  const bytes = new Uint8Array(length).map((_, at) => (at * 7) % 251);
  const photoId = sha256Hex(bytes);
  // The file comes first, so the record never names a picture that is not there yet.
  await device.allReadings.photos.writeSignPhotoFile(photoId, bytes);
  await addSignPhoto(device.allReadings.repository, device.readings.scope, signId, { photoId });
  return { photoId };
}
