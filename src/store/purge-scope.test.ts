/*
 * Fills a device in memory with rows, files, letters and preferences for a guest and two accounts,
 * then deletes one account and looks at what is left. The tests cover a complete wipe, one that is
 * cut off and resumed at the next start, and what becomes of guest data that the deleted account
 * had claimed. Row counts by scope and table are taken before and after, so a loss in another
 * scope shows up as well as a leftover.
 */
import { expect, test, vi } from 'vitest';
import { repliesSinceKey } from '#backend/feedback/feedback-records.ts';
import type { Database } from '#platform/database.ts';
import type { Platform } from '#platform/platform.ts';
import { natalEntry } from './birth/natal-entry.ts';
import { NatalStore } from './birth/natal-store.ts';
import { replyLetter } from './inbox/reply-letter.ts';
import { scopeFolder } from './photos/asset-files.ts';
import { purgeScopeLocalData } from './purge-scope.ts';
import { putIntentGuarded } from './records/intents.ts';
import { applyPulledPage } from './records/pulled-records.ts';
import { newRecordEntity } from './records/record-entity.ts';
import { putMeta } from './records/record-meta.ts';
import { castOn, memoryDevice } from './stores.fixture.ts';

vi.spyOn(console, 'warn').mockImplementation(() => {});

/**
 * The first id is the beginning of the second, so a wipe that matched by bare prefix would also
 * take the other account's data.
 */
const [gone, other] = ['acct-7', 'acct-70'];
const photoPath = (digit: number) => `/documents/sign_photos/${`${digit}`.repeat(64)}.jpg`;

/** How many rows each scope has, in whatever table. */
async function rowsByScope(database: Database) {
  // Tables are found by their schema, so a new one that mentions a scope is counted without
  // changing this test.
  const tables = await database.query(
    `SELECT name FROM sqlite_schema WHERE type='table' AND sql LIKE '%scope%'
      AND name NOT GLOB 'records_v3_search_*'`,
  );
  const counts = await Promise.all(
    tables.map(async ({ name }) =>
      (await database.query(`SELECT scope, count(*) AS n FROM ${name} GROUP BY scope`)).map(
        ({ scope, n }) => [`${scope} ${name}`, n] as const,
      ),
    ),
  );
  return Object.fromEntries(counts.flat().sort());
}

/** A guest and two accounts that have something of everything. */
async function filledDevice() {
  const device = await memoryDevice();
  const { files } = device.platform;
  const { settings, readings, inbox } = await device.start();
  const { store } = readings.repository;
  // The place numbers each scope's sign, photo and reply time: the guest has 0, the deleted
  // account 1 and the other 2.
  for (const [place, scope] of ['guest', gone, other].entries()) {
    const own = readings.ofScope(scope);
    const sign = castOn(place + 1);
    await own.restoreSignEntry(sign);
    await own.saveSignNote(sign.id, 'Rain');
    own.holdNoteDraft(sign.id, 'Rain, and');
    await applyPulledPage(
      store,
      scope,
      [newRecordEntity({ id: 'm', kind: 'topic', payload: {} }, 1)],
      '1',
    );
    await putIntentGuarded(store, scope, { id: 'i', state: 'queued' });
    await readings.items.setItemValues(scope, [{ kind: 'setting', id: 'skin', payload: {} }]);
    await putMeta(store.database, scope, 'draft:ask:1', {});
    const reply = { id: scope, text: '', reply: 'Oil it.', repliedAtMs: place, accountId: scope };
    await inbox.post(replyLetter(reply, 'Reply'));
    // Sync keeps two cursors for a scope, its own and one for the settings, and both have to go.
    for (const cursor of [scope, `settings:${scope}`])
      await device.database.run('INSERT INTO sync_state (scope) VALUES (?)', [cursor]);
    // The digest repeats the place digit just as photoPath does, so this record is what refers to
    // the scope's photo and keeps it from being swept.
    const payload = { entryId: own.shelfSigns[0]!.id, sha256: `${place}`.repeat(64) };
    await store.putRecordRow(scope, newRecordEntity({ id: 'p', kind: 'attachment', payload }, 1));
    await files.write(photoPath(place), new Uint8Array([place]));
    await files.write(`/documents/${scopeFolder(scope)}/a.audio`, new Uint8Array([place]));
  }
  const stores = { settings, readings, inbox, platform: device.platform as Platform };
  const audio = (scope: string) => files.list(`/documents/${scopeFolder(scope)}`);
  return { device, stores, audio, photos: () => files.list('/documents/sign_photos') };
}

test('a deleted account leaves nothing on the device, and all others lose nothing', async () => {
  const { device, stores, audio, photos } = await filledDevice();
  const { readings, settings } = stores;
  const keys = {
    gone: [
      'tessavel_u_acct-7_a',
      'tessavel.insight.lab.v1.YWNjdC03',
      'tessavel.insight.lab.v1.YWNjdC03.x',
    ],
    kept: ['a', 'tessavel_u_acct-70_a', 'tessavel.insight.lab.v1.YWNjdC03MA=='],
  };
  for (const key of Object.values(keys).flat()) await settings.preferences.set(key, 1);
  for (const accountId of [gone, other]) await settings.erasable.set(repliesSinceKey(accountId), 1);
  const before = await rowsByScope(device.database);
  // The space after the id ends the match: "acct-7 records" is left out, "acct-70 records" stays.
  // The settings cursor of the deleted account is left out too.
  const rest = Object.entries(before).filter(
    ([name]) => !new RegExp(`^(settings:)?${gone} `).test(name),
  );
  // Guards the fixture: without rows in these ten tables, the comparison after the wipe would
  // prove little.
  expect(Object.keys(before).filter((name) => name.startsWith(`${gone} `))).toHaveLength(10);
  // Taken before the wipe, to stand for a page that still holds the scope when it is deleted.
  const held = readings.ofScope(gone);

  // The guest and a blank scope are refused before anything is touched, so the counts must not
  // change.
  for (const scope of ['guest', ' ']) await purgeScopeLocalData(stores, scope);
  expect(await rowsByScope(device.database)).toEqual(before);
  await purgeScopeLocalData(stores, gone);

  expect(await rowsByScope(device.database)).toEqual(Object.fromEntries(rest));
  expect(await Promise.all([gone, other, 'guest'].map(audio))).toEqual([
    [],
    ['a.audio'],
    ['a.audio'],
  ]);
  // The photos of places 0 and 2 are still named by attachment records; the one of place 1 lost
  // its record and was swept.
  expect(await photos()).toHaveLength(2);
  const letters = await device.database.query('SELECT account_id FROM inbox ORDER BY date_ms');
  expect(letters).toEqual([{ account_id: 'guest' }, { account_id: other }]);
  const stored = settings.preferences.keys();
  expect(keys.gone.filter((key) => stored.includes(key))).toEqual([]);
  expect(stored).toEqual(expect.arrayContaining(keys.kept));
  expect(settings.erasable.keys()).toContain(repliesSinceKey(other));
  expect(settings.erasable.keys()).not.toContain(repliesSinceKey(gone));

  // A page that was open all the while wants to keep its note.
  held.holdNoteDraft(castOn(2).id, 'Late');
  await expect(held.restoreSignEntry(castOn(2))).rejects.toThrow('deleted');
  expect(readings.ofScope(gone).noteDraft(castOn(2).id)).toBeUndefined();
  expect(readings.ofScope(gone).storedSigns).toEqual([]);
});

test('a wipe that was cut off is finished at the next start', async () => {
  const { device, stores, audio } = await filledDevice();
  // Only the first call fails; later ones reach the real method, so the next start can succeed.
  // The purge note is written before anything is removed and dropped after the folder, so this
  // failure leaves it in place.
  vi.spyOn(device.platform.files, 'removeFolder').mockRejectedValueOnce(new Error('busy'));
  await expect(purgeScopeLocalData(stores, gone)).rejects.toThrow('busy');
  expect(await audio(gone)).toHaveLength(1);
  await device.start();
  // Polling keeps the test independent of whether the start waits for the resumed wipe.
  await expect.poll(() => audio(gone)).toEqual([]);
  await expect
    .poll(() => device.database.query("SELECT * FROM records_v3_meta WHERE key LIKE 'purge:%'"))
    .toEqual([]);
});

test('what the guest had promised to a deleted account goes to the next one', async () => {
  const { device, stores } = await filledDevice();
  const { settings, readings } = stores;
  // This is the guest's own sign, since the guest has place 0.
  const sign = castOn(1);
  // Signs in, waits until the guest's data counts as claimed, and signs out again, as the wipe
  // requires.
  const claimed = async (accountId: string) => {
    settings.setCurrentScope(accountId);
    await expect.poll(() => readings.repository.store.isClaimed('guest')).toBe(true);
    settings.setCurrentScope(undefined);
  };
  await claimed(gone);
  await purgeScopeLocalData(stores, gone);
  const rows = await device.database.query('SELECT * FROM records');
  // The other account's id contains this one, so a 0 after the 7 is allowed. Searching whole rows
  // also finds the id inside the guest's records.
  expect(JSON.stringify(rows)).not.toMatch(/acct-7[^0]/);
  await claimed('next');
  const next = readings.ofScope('next');
  // Saving a note on the guest's sign shows that the next account really received it; the claimed
  // flag alone wouldn't tell who did.
  await next.saveSignNote(sign.id, 'Mine');
  expect(next.entryNoteBody(sign.id)).toBe('Mine');
});

test('the birth that a guest gave to a deleted account stays with the guest, and for the next one', async () => {
  const { stores } = await filledDevice();
  const { settings } = stores;
  const natal = new NatalStore(settings);
  // Set while nobody is signed in, so the birth belongs to the guest and the account sees it only
  // after signing in.
  await natal.setEntry(natalEntry({ year: 1984, updatedAt: 0 }));
  settings.setCurrentScope(gone);
  expect(natal.entry?.year).toBe(1984);
  settings.setCurrentScope(undefined);
  await purgeScopeLocalData(stores, gone);
  expect(natal.entryIn(gone)).toBeUndefined();
  expect(natal.entry?.year).toBe(1984);
  settings.setCurrentScope('next');
  expect(natal.entry?.year).toBe(1984);
});
