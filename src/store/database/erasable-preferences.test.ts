/*
 * Follows one former message through a failed move, a later successful one and its removal. Each
 * call of start opens the preferences anew over the same database and the same former store, as a
 * new run of the app would.
 */
import { expect, test, vi } from 'vitest';
import { memoryPreferences } from '#platform/memory-preferences.ts';
import { StoreError } from '#platform/store-error.ts';
import { memoryDevice } from '../stores.fixture.ts';
import { openErasablePreferences } from './erasable-preferences.ts';
import { openLocalDatabase } from './storage-service.ts';

vi.spyOn(console, 'warn').mockImplementation(() => {});

const key = 'tessavel_feedback_pending';

test('messages of earlier versions move into the database, as soon as it has room', async () => {
  const { platform, database } = await memoryDevice();
  const former = memoryPreferences({ [key]: ['Hello'], skin: 'ink' });
  const storage = await openLocalDatabase(platform);
  const start = () => openErasablePreferences(storage, former);
  const batch = vi.spyOn(storage.database, 'batch');
  batch.mockRejectedValue(new StoreError('database', 'full', ''));
  const first = await start();
  expect(first.get(key)).toEqual(['Hello']);
  expect(await first.set(key, ['Hello', 'again'])).toBe(false);
  // The failed write must leave the old copy, or the message would be lost with the memory of this
  // run.
  expect(former.keys()).toEqual([key, 'skin']);
  batch.mockRestore();

  expect((await start()).keys()).toEqual([key]);
  // Opening doesn't wait for the move, so the old copy goes a little later and has to be polled
  // for.
  await expect.poll(former.keys).toEqual(['skin']);
  const second = await start();
  expect(second.get(key)).toEqual(['Hello']);
  await second.set('whatever', 1);
  expect((await start()).keys()).toEqual([key, 'whatever']);
  for (const name of second.keys()) await second.remove(name);
  expect((await start()).keys()).toEqual([]);
  expect(await database.query("SELECT * FROM meta WHERE key GLOB '*:*'")).toEqual([]);
});
