import type { Platform } from '#platform/platform.ts';

const settleMs = 2000;
const updateEveryMs = 3_600_000;

const afterMs = (delayMs: number) =>
  new Promise<void>((resolve) => {
    setTimeout(resolve, delayMs);
  });

/**
 * Brings everything that the app may need onto the device, once it has started. What the network
 * or a closed app interrupts goes on at the next start.
 */
export async function keepOffline(platform: Platform): Promise<void> {
  const { offlineWorker, lifecycle, clock } = platform;
  await afterMs(settleMs);
  if (!(await offlineWorker.start())) return;

  let lookedAtMs = clock.now();
  lifecycle.state.listen(() => {
    if (lifecycle.state.value !== 'resumed' || clock.now() - lookedAtMs < updateEveryMs) return;
    lookedAtMs = clock.now();
    offlineWorker.lookForUpdate().catch(() => {});
  });

  if (platform.isInstalled()) await platform.askForLastingStorage();
  while ((await offlineWorker.keepMore()) > 0);
}
