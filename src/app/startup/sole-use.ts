import { flushSync } from 'react-dom';
import type { Platform } from '#platform/platform.ts';
import type { LocalStores } from '#store/local-stores.ts';
import type { StartupProgress } from './startup-progress.ts';

type Device = Pick<Platform, 'soleUse' | 'lifecycle' | 'network'>;

/** Goes on when no other tab has the app open any more; until then people can bring it here. */
export async function awaitTurn(
  { soleUse }: Pick<Device, 'soleUse'>,
  progress: StartupProgress,
): Promise<void> {
  progress.showOpenElsewhere(soleUse.takeOver);
  await soleUse.wait();
  progress.showOpenElsewhere(undefined);
}

/** Leaves the app to another tab that asks for it, with everything written. */
export function leaveWhenAsked(
  { soleUse, lifecycle, network }: Device,
  progress: StartupProgress,
  stores: Promise<LocalStores>,
): void {
  soleUse.onAsked(async () => {
    // Pages may write something as they go, so they go first.
    flushSync(() => progress.showOpenElsewhere(soleUse.takeOver));
    void soleUse.wait().then(lifecycle.restart);
    // What was at work here rests for good: it would take the other tab's new session for its own,
    // and end it.
    lifecycle.state.value = 'paused';
    lifecycle.state.clear();
    network.isThere.clear();
    await (await stores).release();
  });
}
