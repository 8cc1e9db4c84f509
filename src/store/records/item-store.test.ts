/*
 * Runs an ItemStore over an in-memory database, with a clock that stands still and a switch that
 * makes its writes fail. The first test follows the stored rows and the push signals; the second
 * follows what readers see while writes fail and afterwards.
 */
import { expect, test } from 'vitest';
import { openMemoryDatabase } from '#platform/memory-database.ts';
import { StoreError } from '#platform/store-error.ts';
import { openLocalDatabase } from '../database/storage-service.ts';
import { ItemStore } from './item-store.ts';
import { recordJobs } from './record-jobs.ts';

async function openItems() {
  const { database } = await openLocalDatabase({
    openDatabase: () => openMemoryDatabase({ jobs: recordJobs }),
  });
  const disk = { isFull: false };
  // Only change is replaced: queries still work, as the store reads the old row from the database
  // to put it back.
  const failing: typeof database = {
    ...database,
    change: (job, ...args) =>
      disk.isFull
        ? Promise.reject(new StoreError('database', 'full'))
        : database.change(job, ...args),
  };
  // With the clock fixed at 1000, a later time can come only from the store's own counting.
  const items = new ItemStore({ database: failing, deviceId: 'phone', now: () => 1000 });
  return { items, disk, database };
}

const skin = (value: string) => ({ kind: 'setting', id: 'skin', payload: { value } });

test('items of one batch are told apart by time; only an account’s settings are sent', async () => {
  const { items, database } = await openItems();
  let pushes = 0;
  items.pushWanted.listen(() => {
    pushes += 1;
  });
  const zone = { kind: 'setting', id: 'homeTimezone', payload: { value: 'UTC' } };
  await items.setItemValues('guest', [skin('jade'), zone]);
  await items.setItemValues('acct-7', [{ kind: 'local.seen', id: 's', payload: {} }]);
  expect(pushes).toBe(0);
  await items.setItemValues('acct-7', [skin('jade')]);
  // The same value makes no new item, so there is neither a write nor a second push.
  await items.setItemValues('acct-7', [skin('jade')]);
  expect(pushes).toBe(1);
  expect(
    await database.query('SELECT scope, record_id, updated_at, dirty FROM records ORDER BY rowid'),
  ).toEqual([
    { scope: 'guest', record_id: 'skin', updated_at: 1000, dirty: 0 },
    { scope: 'guest', record_id: 'homeTimezone', updated_at: 1001, dirty: 0 },
    { scope: 'acct-7', record_id: 's', updated_at: 1000, dirty: 0 },
    { scope: 'acct-7', record_id: 'skin', updated_at: 1000, dirty: 1 },
  ]);
});

test('a value that could not be stored gives way to the one before, and can be chosen again', async () => {
  const { items, disk } = await openItems();
  const chosen = () => items.findLive('guest', 'setting', 'skin')?.value;
  await items.setItemValues('guest', [skin('jade')]);
  disk.isFull = true;
  // Both calls change memory before either failure is handled. Then the first finds ink in place
  // of its own paper and leaves it; the second brings back the stored jade.
  const failures = [skin('paper'), skin('ink')].map((change) =>
    items.setItemValues('guest', [change]),
  );
  expect(chosen()).toBe('ink');
  for (const failure of failures) await expect(failure).rejects.toMatchObject({ code: 'full' });
  expect(chosen()).toBe('jade');
  disk.isFull = false;
  // Had ink stayed in memory, this would count as no change and write nothing.
  await items.setItemValues('guest', [skin('ink')]);
  expect(chosen()).toBe('ink');
  await items.setItemValues('guest', [{ ...skin(''), payload: undefined }]);
  expect(chosen()).toBeUndefined();
});
