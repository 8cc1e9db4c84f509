/*
 * Wires the settings sync from the stores, the platform and the account, and starts it. Nothing is
 * returned, so the caller gets no handle by which to stop it.
 */
import type { AccountService } from '#backend/account/session/account-service.ts';
import type { Platform } from '#platform/platform.ts';
import type { NatalStore } from '#store/birth/natal-store.ts';
import type { LocalStores } from '#store/local-stores.ts';
import { SettingsSync } from '#store/settings/sync/settings-sync.ts';
import { SettingsSyncRemote } from '#store/settings/sync/settings-sync-remote.ts';
import { apiAddress } from './create-account.ts';

interface SettingsSyncNeeds {
  readonly platform: Platform;
  readonly stores: LocalStores;
  readonly natal: NatalStore;
  readonly account: AccountService;
}

export function startSettingsSync({ platform, stores, natal, account }: SettingsSyncNeeds): void {
  const { settings, readings } = stores;
  const { http, lifecycle, network } = platform;
  const remote = new SettingsSyncRemote({ address: apiAddress(), http, account });
  // A function rather than a value, so that the id is read from the account whenever it is asked
  // for, not fixed at the start.
  const accountId = () => account.accountId;
  new SettingsSync({ settings, readings, natal, remote, accountId, lifecycle, network }).start();
}
