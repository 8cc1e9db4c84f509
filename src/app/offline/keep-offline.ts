import { pause } from '#base/pause.ts';
import type { Platform } from '#platform/platform.ts';

const settleMs = 2000;
const lookEveryMs = 3_600_000;

/**
 * Brings everything that the app may need onto the device, once it has started. What the network
 * or a closed app interrupts goes on the next time.
 */
export async function keepOffline(platform: Platform): Promise<void> {
  const { offlineWorker, lifecycle, clock } = platform;
  await pause(settleMs);
  if (!(await offlineWorker.start().catch(() => false))) return;
  if (platform.isInstalled()) void platform.askForLastingStorage();

  let lookedAtMs = clock.now();
  const keepAll = () => {
    lookedAtMs = clock.now();
    offlineWorker.keepAll().catch((error) => console.warn('Not all is on the device:', error));
  };
  keepAll();
  lifecycle.state.listen(() => {
    const isDue = clock.now() - lookedAtMs > lookEveryMs;
    if (isDue && lifecycle.state.value === 'resumed') keepAll();
  });
}
