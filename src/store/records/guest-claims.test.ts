/*
 * Plays two accounts, "one" and "two", against what a guest has left on a device kept in memory,
 * and checks who ends up with each piece. Records are promised by claimGuestRecords, and a note
 * that an account can save and read back shows that it has the reading. Preferences pass through a
 * GuestCarry, whose claims must be stored before the next account has its turn. The order of the
 * claims decides the owner, so the steps within a test can't be swapped.
 */
import { expect, test } from 'vitest';
import { memoryPreferences } from '#platform/memory-preferences.ts';
import { castOn, memoryDevice } from '../stores.fixture.ts';
import { GuestCarry } from './guest-carry.ts';
import { claimGuestRecords } from './guest-claims.ts';
import { carryGuestPreferences } from './guest-preferences.ts';
import type { ItemRecord } from './item-record.ts';

test('a guest’s reading goes to the first account that signs in, whatever comes to it later', async () => {
  const { readings } = await (await memoryDevice()).start();
  const { repository, items } = readings;
  const guest = readings.ofScope('guest');
  const [first, second] = [castOn(1), castOn(2)];
  for (const sign of [first, second]) await guest.restoreSignEntry(sign);
  await claimGuestRecords(repository.store, items, 'one');
  // A change to the second reading after it was claimed. The next run sees it, but takes the owner
  // from the reading's existing claim, so "two" gets neither.
  await guest.setSignFavorite(second.id, true);
  await claimGuestRecords(repository.store, items, 'two');

  const has = async (account: string, signId: string) => {
    const own = readings.ofScope(account);
    await own.saveSignNote(signId, 'Mine');
    return own.entryNoteBody(signId) === 'Mine';
  };
  expect(await has('two', first.id)).toBe(false);
  expect(await has('one', first.id)).toBe(true);
  expect(await has('two', second.id)).toBe(false);
  expect(await has('one', second.id)).toBe(true);
  // The notes were written in the accounts' own scopes, and the guest's reading must not show
  // them.
  expect(guest.entryNoteBody(first.id)).toBe('');
});

test('what was claimed is not looked through again, until something of it is written', async () => {
  const device = await memoryDevice();
  const { readings } = await device.start();
  await readings.ofScope('guest').restoreSignEntry(castOn(1));
  await claimGuestRecords(readings.repository.store, readings.items, 'one');

  // A second start on the same device, so the mark has to come from what was stored, not from
  // memory.
  const next = (await device.start()).readings;
  const { store } = next.repository;
  expect(store.isClaimed('guest')).toBe(true);
  await next.ofScope('guest').restoreSignEntry(castOn(2));
  expect(store.isClaimed('guest')).toBe(false);
  // The write has to take the mark away in storage too, or a later start would skip the new
  // reading.
  expect((await device.start()).readings.repository.store.isClaimed('guest')).toBe(false);
  await claimGuestRecords(store, next.items, 'two');
  const two = next.ofScope('two');
  await two.saveSignNote(castOn(2).id, 'Mine');
  expect(two.entryNoteBody(castOn(2).id)).toBe('Mine');
});

test('preferences are carried once, and an account’s own value stays', async () => {
  const { readings } = await (await memoryDevice()).start();
  const preferences = memoryPreferences({
    tessavel_location_permission_requested: true,
    tessavel_true_solar_time: true,
    tessavel_u_one_tessavel_true_solar_time: false,
    tessavel_warned_city_away: ['x', 'y'],
    tessavel_u_one_tessavel_warned_city_away: ['y'],
    tessavel_solar_observer_mode: 'city',
    tessavel_solar_city_id: 7,
    tessavel_sound_enabled: false,
    tessavel_sound_dial: 'wood',
    tessavel_u_one_tessavel_sound_dial: 'stone',
    tessavel_wallpaper_birth_city_id: 9,
  });
  // The claims are stored after each carry, because take looks them up in the items and not among
  // those just collected. Without that, "two" would be given everything again.
  const carry = async (account: string) => {
    const carried = new GuestCarry(readings.items, account);
    carryGuestPreferences(preferences, carried);
    await readings.items.setItemValues('guest', carried.claims);
    const prefix = `tessavel_u_${account}_tessavel_`;
    const own = preferences.keys().filter((key) => key.startsWith(prefix));
    return Object.fromEntries(
      own.map((key) => [key.slice(prefix.length), preferences.get(key)] as const),
    );
  };
  // Where both have a value, the account's stays: false for true_solar_time, "stone" for
  // sound_dial. Lists are joined with the account's own values first, so ['y'] and ['x', 'y'] give
  // ['y', 'x'].
  const carried = {
    location_permission_requested: true,
    true_solar_time: false,
    warned_city_away: ['y', 'x'],
    solar_observer_mode: 'city',
    solar_city_id: 7,
    sound_enabled: false,
    sound_dial: 'stone',
    wallpaper_birth_city_id: 9,
  };
  expect(await carry('one')).toEqual(carried);
  expect(await carry('two')).toEqual({});
  await preferences.set('tessavel_solar_city_id', 8);
  // Mode and city are claimed as one pair, so a new city makes a new piece, and the unchanged mode
  // comes along with it.
  expect(await carry('two')).toEqual({ solar_observer_mode: 'city', solar_city_id: 8 });
  expect(await carry('one')).toEqual(carried);
});

test('a note that an earlier version promised to somebody else goes to the account of its card', async () => {
  const { readings } = await (await memoryDevice()).start();
  const { repository, items } = readings;
  const guest = readings.ofScope('guest');
  const sign = castOn(1);
  await guest.restoreSignEntry(sign);
  await claimGuestRecords(repository.store, items, 'one');
  await guest.saveSignNote(sign.id, 'Mine');
  const claimsOf = (accountId: string) =>
    items
      .itemTableOf('guest')
      .liveItemsOfKind('local.guest_claim')
      .filter(({ recordId, payload }) => /note/.test(recordId) && payload?.accountId === accountId);
  // "two" signs in here, yet the new note is promised to "one", who holds the claim on its card.
  await claimGuestRecords(repository.store, items, 'two');
  const [{ kind, recordId, payload }] = claimsOf('one') as [ItemRecord];
  const change = { kind, id: recordId, payload: { ...payload, accountId: 'two' } };
  await items.setItemValues('guest', [change]);
  // Without this, claimGuestRecords would return at once, since the guest's records still count as
  // claimed.
  await repository.store.markUnclaimed('guest');
  await claimGuestRecords(repository.store, items, 'two');
  // The version in the altered claim still fits the note, so it moves back just because its owner
  // differs from the card's, it hasn't been carried, and it is later than the card's claim.
  expect([claimsOf('one'), claimsOf('two')].map(({ length }) => length)).toEqual([1, 0]);
});
