import { refreshDeviceTimeZone } from '#platform/device-time-zone.ts';
import type { AppServices } from '#services/services.ts';

/** The services that belong to one account and rest while the app can't be seen. */
export interface ScopeServices {
  pause(): void;
  resume(): void;
}

/** Lets services rest with the app, and looks up what may have changed in the meantime. */
export function followLifecycle(services: AppServices, scopeServices: ScopeServices): void {
  const { account, location, platform } = services;
  const { state } = platform.lifecycle;
  const quietly = (work: Promise<unknown>) => void work.catch(() => {});
  state.listen(() => {
    if (state.value === 'paused') return scopeServices.pause();
    quietly(refreshDeviceTimeZone(platform.locale).then(() => location.currentLocation()));
    scopeServices.resume();
    if (account.accountId !== undefined) quietly(account.refreshProfile());
  });
}
