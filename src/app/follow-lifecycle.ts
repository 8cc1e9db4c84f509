import { deviceTimeZone, refreshDeviceTimeZone } from '#platform/device-time-zone.ts';
import type { AppServices } from '#services/services.ts';

/** No device says when its zone changes, and a traveller may have the app open all the way. */
const zoneCheckMs = 10_000;

/** Lets services rest with the app, and looks up what may have changed in the meantime. */
export function followLifecycle(services: AppServices): void {
  const { account, accountScope, location, platform, touchpoints } = services;
  const { state } = platform.lifecycle;
  const { isThere } = platform.network;
  isThere.listen(() => {
    if (isThere.value && state.value === 'resumed') accountScope.resume();
  });
  const quietly = (work: Promise<unknown>) => void work.catch(() => {});
  setInterval(() => {
    if (state.value === 'resumed') void refreshDeviceTimeZone(platform.locale);
  }, zoneCheckMs);
  const noticeUpdate = () => void touchpoints?.update.resumeIfDownloaded();
  noticeUpdate();
  deviceTimeZone.listen(() => quietly(location.currentLocation()));
  state.listen(() => {
    if (state.value === 'paused') return accountScope.pause();
    quietly(refreshDeviceTimeZone(platform.locale).then(() => location.currentLocation()));
    accountScope.resume();
    noticeUpdate();
    if (account.state.status === 'signedIn') quietly(account.refreshProfile());
    if (account.state.status === 'failed') quietly(account.ensureSessionRestored());
  });
}
