import type { Platform } from '#platform/platform.ts';
import { GuestAccount } from '#services/account.ts';
import { setRoutePages } from '#services/routes.ts';
import { pages } from '../pages.ts';
import { laterServices } from './later-services.ts';
import { Launch } from './launch.ts';
import { runStartup } from './run-startup.ts';
import type { StartupProgress } from './startup-progress.ts';

/** Starts the app; the launch then holds its services and its view. */
export async function launchApp(platform: Platform, progress: StartupProgress): Promise<Launch> {
  setRoutePages(pages);
  const standIns = __CATALOGUE__ ? (await import('./stand-ins.ts')).standIns() : {};
  const launch = new Launch({
    platform,
    zone: 'global',
    progress,
    later: laterServices,
    createAccount: () => new GuestAccount(),
    ...standIns,
  });
  await runStartup(launch);
  return launch;
}
