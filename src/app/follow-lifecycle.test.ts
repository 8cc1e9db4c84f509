/*
 * Runs `followLifecycle` on stubbed services and fake timers, to show that the zone is polled
 * while the app is resumed and left alone while it is paused.
 */
import { expect, test, vi } from 'vitest';
import { ValueNotifier } from '#base/notifier.ts';
import { deviceTimeZone } from '#platform/device-time-zone.ts';
import type { LifecycleState } from '#platform/lifecycle.ts';
import type { AppServices } from '#services/services.ts';
import { followLifecycle } from './follow-lifecycle.ts';

test('a zone that changes while the app is open is noticed, and the place looked up', async () => {
  vi.useFakeTimers();
  const state = new ValueNotifier<LifecycleState>('resumed');
  let zoneId = 'Asia/Shanghai';
  const currentLocation = vi.fn(async () => undefined);
  followLifecycle({
    account: { state: { status: 'signedOut' } },
    accountScope: { pause() {}, resume() {} },
    location: { currentLocation },
    platform: {
      lifecycle: { state },
      network: { isThere: new ValueNotifier(true) },
      locale: { timeZoneId: async () => zoneId },
    },
  } as unknown as AppServices);
  // The notifier is shared by the whole module, so it is put on the starting zone first; any
  // look-up this sets off is cleared from the count on the next line.
  deviceTimeZone.value = zoneId;
  currentLocation.mockClear();

  zoneId = 'Europe/Paris';
  await vi.advanceTimersByTimeAsync(10_000);
  expect(deviceTimeZone.value).toBe('Europe/Paris');
  expect(currentLocation).toHaveBeenCalledOnce();

  state.value = 'paused';
  zoneId = 'Europe/London';
  // Six checks fall due and are skipped, so Paris stays although the device now says London.
  await vi.advanceTimersByTimeAsync(60_000);
  expect(deviceTimeZone.value).toBe('Europe/Paris');
  vi.useRealTimers();
});
