/*
 * Checks when the introduction comes up and when it goes, with stores over a device in memory and
 * an AppShell. The tests call followIntroduction and read shell.isIntroducing; they differ in what
 * the stores hold before or receive afterwards.
 */
import { expect, test } from 'vitest';
import { AppShell } from '#services/app-shell.ts';
import type { AppServices } from '#services/services.ts';
import { castingRequest } from '#signs/engine/casting-request.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import { memoryDevice } from '#store/stores.fixture.ts';
import { followIntroduction } from './follow-introduction.ts';
import { markIntroSeen } from './introduction-seen.ts';

async function openServices(device = memoryDevice()) {
  // The cast hides that this object has only the stores and the shell, so code under test can't
  // count on other services.
  const stores = await (await device).start();
  return { ...stores, shell: new AppShell() } as unknown as AppServices;
}

/**
 * Months count from 0, so 3 is April.
 */
const nowMs = Date.UTC(2026, 3, 5);

test('the introduction comes once on a device', async () => {
  const device = memoryDevice();
  const services = await openServices(device);
  followIntroduction(services);
  expect(services.shell.isIntroducing.value).toBe(true);
  await markIntroSeen(services, nowMs);
  expect(services.shell.isIntroducing.value).toBe(false);
  // A second later, and the first moment must stay: markIntroSeen writes only what isn't set yet.
  await markIntroSeen(services, nowMs + 1000);
  expect(services.settings.settingValue('introSeenAt')).toBe('2026-04-05T00:00:00.000Z');

  // New services over the same device are like the next start of the app.
  const later = await openServices(device);
  followIntroduction(later);
  expect(later.shell.isIntroducing.value).toBe(false);
});

test('who has a sign of their own knows the app', async () => {
  const services = await openServices();
  const sign = SignEngine.compute(castingRequest({ instantMs: nowMs, tzOffsetMinutes: 0 }));
  await services.readings.current.restoreSignEntry(sign);
  followIntroduction(services);
  expect(services.shell.isIntroducing.value).toBe(false);
});

test('it goes when the settings of somebody who knows the app arrive', async () => {
  const services = await openServices();
  const { settings, shell, readings } = services;
  followIntroduction(services);
  settings.setCurrentScope('account');
  expect(shell.isIntroducing.value).toBe(true);
  const seen = { kind: 'setting', id: 'introSeenAt', payload: { value: '2026-01-01T00:00:00Z' } };
  await readings.items.setItemValues('account', [seen]);
  // followIntroduction listens to this revision; raising it makes it look again and find
  // introSeenAt.
  settings.recordsRevision.value += 1;
  expect(shell.isIntroducing.value).toBe(false);
});
