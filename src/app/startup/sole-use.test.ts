/*
 * Plays a tab that is asked to leave, with hand-made devices, and records in one list what its
 * listeners and stores still notice.
 */
import { expect, test } from 'vitest';
import { ValueNotifier } from '#base/notifier.ts';
import type { LifecycleState } from '#platform/lifecycle.ts';
import { unguarded } from '#platform/sole-use.ts';
import type { LocalStores } from '#store/local-stores.ts';
import { leaveWhenAsked } from './sole-use.ts';
import { StartupProgress } from './startup-progress.ts';

test('what was at work in a tab that has been left stays at rest when people look at it', async () => {
  const state = new ValueNotifier<LifecycleState>('resumed');
  const isThere = new ValueNotifier(true);
  const events: string[] = [];
  // Filled by onAsked below, so that the test can ask in place of the other tab.
  let leave = async () => {};
  const soleUse = {
    ...unguarded,
    // Never settles, so the restart that follows the wait stays out of this test.
    wait: () => new Promise<void>(() => {}),
    onAsked(next: typeof leave) {
      leave = next;
    },
  };
  const stores = { release: async () => void events.push('released') } as unknown as LocalStores;
  const device = { soleUse, lifecycle: { state, restart() {} }, network: { isThere } };
  leaveWhenAsked(device, new StartupProgress(), Promise.resolve(stores));
  state.listen(() => events.push(state.value));
  isThere.listen(() => events.push('network'));

  await leave();
  state.value = 'resumed';
  isThere.value = false;
  // The pause still reaches the listener because it is set before the listeners are cleared. The
  // later resume and network change reach nobody.
  expect(events).toEqual(['paused', 'released']);
});
