/*
 * Builds the account service and then, from its result, the services that belong to whoever is
 * signed in. Both reach the backend at the same address: a relative host is resolved against the
 * page's address, an absolute one stands as it is. Keys, settings and readings come from the
 * platform and the local stores, so these must exist first.
 */
import { ApiClient } from '#backend/account/client/api-client.ts';
import { AccountScopeServices } from '#backend/account/scope/account-scope-services.ts';
import { AccountService } from '#backend/account/session/account-service.ts';
import { AuthApi } from '#backend/account/session/auth-api.ts';
import { deviceInfo } from '#backend/account/session/device-info.ts';
import { ProfileStore } from '#backend/account/session/profile-store.ts';
import { TokenStore } from '#backend/account/session/token-store.ts';
import { deviceTimeZone } from '#platform/device-time-zone.ts';
import { pageAddress } from '#platform/page-address.ts';
import type { Platform } from '#platform/platform.ts';
import type { LocalStores } from '#store/local-stores.ts';
import { notePurge } from '#store/purge-scope.ts';
import { createScopeMembers } from './scope-members.ts';

/** The backend that the app was built for. */
export const apiAddress = (): string => new URL(__API_HOST__, pageAddress()).href;

export const createAccount = (
  platform: Platform,
  { settings, readings }: Pick<LocalStores, 'settings' | 'readings'>,
): AccountService =>
  new AccountService({
    api: new AuthApi(apiAddress(), platform.http),
    tokens: new TokenStore(platform.secureKeys),
    profiles: new ProfileStore(platform.secureKeys, settings.preferences),
    clock: platform.clock,
    // Passed as a function, so the device is described when the service asks and not while it is
    // being built.
    device: () => deviceInfo(settings.deviceId, platform.app),
    // The deletion of an account is noted in the readings' store, under that account's id.
    noteDeletion: (accountId) => notePurge(readings, accountId),
  });

/** What works for whoever is signed in, and is exchanged with them. */
export const createAccountScope = (
  platform: Platform,
  stores: LocalStores,
  account: AccountService,
) => {
  const { settings, storage } = stores;
  return new AccountScopeServices({
    account,
    recordScope: settings.scopeNotifier,
    // Each call makes a new client tied to the scope it is given; the device id is the same for
    // all of them.
    createClient: (scope) =>
      new ApiClient({
        address: apiAddress(),
        http: platform.http,
        scope,
        deviceId: settings.deviceId,
        // Read anew on each call, so a client that already exists follows a change of the time
        // zone.
        timeZone: () => deviceTimeZone.value,
      }),
    createMembers: createScopeMembers(platform, stores),
    // The query touches no table and its result is of no use: what counts is that the promise
    // settles once the database has answered.
    settleRecords: () => storage.database.query('SELECT 1'),
  });
};
