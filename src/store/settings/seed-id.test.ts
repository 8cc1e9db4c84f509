/*
 * Checks how seed ids are made and handed on, against a started memory device whose own seed is
 * removed or overwritten first. The clock passed in stands at 5, which makes the stored meta text
 * predictable.
 */
import { expect, test } from 'vitest';
import { isUuidV4 } from '#base/uuid.ts';
import { memoryDevice } from '../stores.fixture.ts';
import { ensureSeedId } from './seed-id.ts';

test('the first account takes over the seed of the guest, the second gets its own', async () => {
  const { settings, readings } = await (await memoryDevice()).start();
  const { preferences } = settings;
  // The start has made one already.
  await preferences.remove('tessavel_seed_id');
  const seedOf = (scope: string) =>
    ensureSeedId({ preferences, items: readings.items, now: () => 5 }, scope);

  // Neither call waits for the other. They agree only because the first has its id readable before
  // it waits for anything.
  const [guest, sameGuest] = await Promise.all([seedOf('guest'), seedOf('guest')]);
  expect(isUuidV4(guest)).toBe(true);
  expect(sameGuest).toBe(guest);
  expect(preferences.get('tessavel_seed_meta')).toBe('{"createdAt":5,"source":"generated"}');

  expect(await seedOf('a1')).toBe(guest);
  expect(preferences.get('tessavel_u_a1_tessavel_seed_id')).toBe(guest);
  const claim = readings.items.findLive('guest', 'local.guest_claim', 'seed/self');
  expect(claim).toMatchObject({ accountId: 'a1', carried: true });

  // The guest's claim already names a1, so b2 gets an id of its own, which the next call finds
  // stored.
  const other = await seedOf('b2');
  expect(other).not.toBe(guest);
  expect(await seedOf('b2')).toBe(other);
});

test('a seed that is none is made anew', async () => {
  const { settings, readings } = await (await memoryDevice()).start();
  const { preferences } = settings;
  await preferences.set('tessavel_seed_id', 'ABCDEF00-0000-4000-8000-000000000000');
  const seedId = await ensureSeedId({ preferences, items: readings.items, now: () => 5 }, 'guest');
  expect(isUuidV4(seedId)).toBe(true);
});
