import { refreshDeviceTimeZone } from '#platform/device-time-zone.ts';
import type { AppServices } from '#services/services.ts';

/** Lets services rest with the app, and looks up what may have changed in the meantime. */
export function followLifecycle(services: AppServices): void {
  const { account, accountScope, location, platform } = services;
  const { state } = platform.lifecycle;
  const { isThere } = platform.network;
  isThere.listen(() => {
    if (isThere.value && state.value === 'resumed') accountScope.resume();
  });
  const quietly = (work: Promise<unknown>) => void work.catch(() => {});
  state.listen(() => {
    if (state.value === 'paused') return accountScope.pause();
    quietly(refreshDeviceTimeZone(platform.locale).then(() => location.currentLocation()));
    accountScope.resume();
    if (account.state.status === 'signedIn') quietly(account.refreshProfile());
    if (account.state.status === 'failed') quietly(account.ensureSessionRestored());
  });
}
