import { pause } from '#base/pause.ts';
import { turns } from '#base/turns.ts';
import { appLanguageNotifier } from '#l10n/app-language.ts';
import type { Platform } from '#platform/platform.ts';
import { localesInUse } from '#store/settings/app-language-setting.ts';

const settleMs = 2000;
const lookEveryMs = 3_600_000;

/**
 * Brings everything that the app may need onto the device, once it has started. What the network
 * or a closed app interrupts goes on the next time. Where there is little room, the database has it
 * first, so this waits until that is there.
 */
export async function keepOffline(platform: Platform, database: Promise<unknown>): Promise<void> {
  const { offlineWorker, lifecycle, clock, locale } = platform;
  await pause(settleMs);
  await database;
  if (!(await offlineWorker.start().catch(() => false))) return;
  if (platform.isInstalled()) void platform.askForLastingStorage();

  let lookedAtMs = clock.now();
  // Two at once would fetch the same files.
  const inTurn = turns();
  const keepAll = () => {
    lookedAtMs = clock.now();
    inTurn(() => offlineWorker.keepAll(() => localesInUse(locale))).catch((error) =>
      console.warn('Not all is on the device:', error),
    );
  };
  keepAll();
  appLanguageNotifier.listen(keepAll);
  lifecycle.state.listen(() => {
    const isDue = clock.now() - lookedAtMs > lookEveryMs;
    if (isDue && lifecycle.state.value === 'resumed') keepAll();
  });
}
