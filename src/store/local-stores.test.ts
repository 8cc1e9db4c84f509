/*
 * Checks the start of the local stores on a device in memory: what is settled before the first
 * stage, which stages run in which order, and that one set of stores is shared by later callers.
 */
import { expect, test } from 'vitest';
import { memoryPreferences } from '#platform/memory-preferences.ts';
import { initLocalStores, openStores, type StoreStage } from './local-stores.ts';
import { readSeedId } from './settings/seed-id.ts';
import { memoryDevice } from './stores.fixture.ts';

test.each([
  ['clepsydra', 'chen-wheel'],
  ['sundial', 'sundial'],
  [undefined, undefined],
])('the desk form %s is %s before the first stage', async (stored, form) => {
  const { platform } = await memoryDevice();
  const preferences = memoryPreferences(stored ? { 'lianpan.form': stored } : {});
  const stages: StoreStage[] = [];
  await openStores({
    platform,
    preferences,
    runStage(stage, work) {
      // Checked inside each stage, so a retired form must be replaced before any of them begins.
      expect(preferences.get('lianpan.form')).toBe(form);
      stages.push(stage);
      return work();
    },
  });
  // The stage `preferences` is absent because the preferences were handed over open.
  expect(stages).toEqual(['database', 'installation', 'history', 'records']);
  expect(readSeedId(preferences, 'guest')).toBeDefined();
});

test('who asks again gets the stores that are open, and a failed start can be repeated', async () => {
  const { platform } = await memoryDevice();
  const broken = { ...platform, openPreferences: () => Promise.reject(new Error('blocked')) };
  // The failure has to come first: once a start succeeds, its promise is kept and the broken
  // platform would never be asked.
  await expect(initLocalStores({ platform: broken })).rejects.toThrow('blocked');
  const first = await initLocalStores({ platform });
  first.settings.setCurrentScope('lin');
  const second = await initLocalStores({ platform });
  expect(second).toBe(first);
  expect(second.settings.scope).toBe('lin');
});
