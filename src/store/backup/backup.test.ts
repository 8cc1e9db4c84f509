/*
 * Takes backups from end to end on in-memory devices: fill one, build the document, preview it,
 * restore it, and compare what the stores then show. A preview comes before each restore, because
 * `restoreBackup` takes the `backup` that a preview without a `reason` holds. Further tests erase
 * a scope's records, let storage fail, or sync two signed-in devices. There a `pass` carries
 * changes between the devices, so the order of the passes is part of the scenario.
 */
import { readFileSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import { StoreError } from '#platform/store-error.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import { natalEntry } from '../birth/natal-entry.ts';
import { NatalStore } from '../birth/natal-store.ts';
import { photoFileId, type SignPhotoRef } from '../photos/photo-ref.ts';
import { setSignPhotos } from '../readings/sign-photos.ts';
import { readSeedId } from '../settings/seed-id.ts';
import { castOn, countRows, memoryDevice, tablesWith } from '../stores.fixture.ts';
import { syncedDevices } from '../sync/synced-devices.fixture.ts';
import { buildBackupDocument } from './build-backup-document.ts';
import { eraseScopeLocalRecords } from './erase-local-records.ts';
import { previewBackup } from './preview-backup.ts';
import { restoreBackup } from './restore-backup.ts';

const first = castOn(1);
const second = castOn(2);
/**
 * Ids of 64 characters, the length that the test of photo paths below expects to be taken as a
 * file id.
 */
const photos: readonly SignPhotoRef[] = [1, 2, 3, 4].map((digit) => ({
  photoId: `${digit}`.repeat(64),
  createdAt: digit,
}));
const birth = natalEntry({ year: 1984, month: 3, updatedAt: 5 });

async function openDevice() {
  const device = await memoryDevice();
  // `again` starts the same device once more, which stands for the next launch of the app.
  const open = async () => {
    const { settings, readings } = await device.start();
    return { device, settings, readings, natal: new NatalStore(settings) };
  };
  return { ...(await open()), again: open };
}

type Device = Awaited<ReturnType<typeof openDevice>>;

/**
 * Fills the guest's scope with two signs and a birth. Title, heading, favourite, note, done action
 * and photos go to `first` alone, so data that lands on the wrong sign would show. The note has
 * quotes and a line break, which must survive being written into JSON.
 */
async function openUsedDevice() {
  const stores = await openDevice();
  const { settings, readings, natal } = stores;
  const own = readings.current;
  await own.restoreSignEntry(first);
  await own.restoreSignEntry(second);
  await own.setEntryTitle(first.id, 'To the sea');
  await own.setSignHeading(first.id, 123.4);
  await own.setSignFavorite(first.id, true);
  await own.saveSignNote(first.id, 'The moon was "full"\nand low');
  await own.toggleSignAction(first.id, first.content.actions[0]!.id);
  await setSignPhotos(readings.repository, 'guest', first.id, photos);
  await settings.setSkin('azure');
  await natal.setEntry(birth);
  return stores;
}

/**
 * Throws the reason of a refused text before `restoreBackup` is called. One choice settles both
 * the seed and the birth; the preview is returned so that a test can check what it announced.
 */
async function restore(stores: Device, text: string, choice: 'local' | 'backup' = 'backup') {
  const preview = await previewBackup(stores, text);
  if (preview.reason) throw new Error(preview.reason);
  await restoreBackup(stores, preview.backup, { seed: choice, natal: choice });
  return preview;
}

/**
 * Turns the stores into plain data that `toEqual` can compare. The heading is read from the
 * guest's record whatever the current scope is, so under an account this would still show the
 * guest's.
 */
function shownBy({ settings, readings, natal }: Pick<Device, 'settings' | 'readings' | 'natal'>) {
  const own = readings.current;
  return {
    skin: settings.skinKind,
    birth: natal.entry,
    signs: own.shelfSigns.map((sign) => ({
      id: sign.id,
      title: own.customEntryTitle(sign.id),
      note: own.entryNoteBody(sign.id),
      isFavorite: own.isSignFavorite(sign.id),
      done: own.completedActions(sign).map(({ action }) => action.id),
      photos: own.signPhotoRefs(sign.id).map(({ photoId }) => photoId),
      heading: readings.repository.entryBySignId('guest', sign.id)?.payload.heading,
    })),
  };
}

test('an empty device has all that the other one had, also after its next start', async () => {
  const used = await openUsedDevice();
  const before = shownBy(used);
  // `first` is at index 1 because the shelf puts `second` before it.
  expect(before.signs[1]).toMatchObject({ title: 'To the sea', heading: 123.4, isFavorite: true });
  expect(before.signs[1]!.photos).toHaveLength(4);
  const text = await buildBackupDocument(used);
  const empty = await openDevice();
  // The backup's seed isn't the one of the empty device, hence `hasOtherSeed`. The default choice
  // 'backup' puts it in place, which the seed ids compared below confirm.
  expect(await restore(empty, text)).toMatchObject({ hasOtherSeed: true, ownSeedCount: 0 });
  expect(shownBy(empty)).toEqual(before);
  expect(readSeedId(empty.settings.preferences, 'guest')).toBe(
    readSeedId(used.settings.preferences, 'guest'),
  );
  const { signs } = shownBy(await empty.again());
  expect(signs).toEqual(before.signs);
});

test('on the device that it came from, nothing doubles and later readings go', async () => {
  const used = await openUsedDevice();
  const before = shownBy(used);
  const text = await buildBackupDocument(used);
  // Counted in the table itself, since a doubled record need not show on the shelf.
  const rows = await countRows(used.device.database, 'records_v3');
  expect(await restore(used, text)).toMatchObject({ hasOtherSeed: false, hasOtherBirth: false });
  expect(await countRows(used.device.database, 'records_v3')).toBe(rows);
  // Three departures from the backup: a sign that it lacks, a changed note and a removed sign.
  // Restoring with 'backup' takes away the first and undoes the other two.
  await used.readings.current.restoreSignEntry(castOn(3));
  await used.readings.current.saveSignNote(first.id, 'Something else');
  await used.readings.current.removeSignFromShelf(second.id);
  await restore(used, text);
  expect(shownBy(used)).toEqual(before);
});

test('an import that is cut off leaves the shelf as it was, and is completed by the next one', async () => {
  const text = await buildBackupDocument(await openUsedDevice());
  const stores = await openDevice();
  const own = stores.readings.current;
  await own.restoreSignEntry(castOn(3));
  await own.restoreSignEntry(first);
  const idsOnShelf = () => own.shelfSigns.map(({ id }) => id);
  const { store } = stores.readings.repository;
  const change = store.changeRecords.bind(store);
  // Only the 'keepNewRecords' job fails, as on a full disk. Other jobs go to the bound original,
  // so the import gets as far as that step.
  const full = vi.spyOn(store, 'changeRecords').mockImplementation((job, ...rest) => {
    return job === 'keepNewRecords' ? Promise.reject(new Error('disk full')) : change(job, ...rest);
  });
  await expect(restore(stores, text)).rejects.toThrow();
  // castOn(3) leads although it was put on the shelf before `first`, so the shelf doesn't go by
  // the order of restoring.
  expect(idsOnShelf()).toEqual([castOn(3).id, first.id]);
  full.mockRestore();
  await restore(stores, text);
  // Only the completed import takes away castOn(3), which the backup lacks; the failed one had to
  // leave it.
  expect(idsOnShelf()).toEqual([second.id, first.id]);
});

test('an account gains what it lacks, and keeps its own', async () => {
  const text = await buildBackupDocument(await openUsedDevice());
  const stores = await openDevice();
  // From here the stores work for an account and no longer for the guest.
  stores.settings.setCurrentScope('acct-7');
  await stores.settings.setSkin('jade');
  const own = stores.readings.current;
  await own.restoreSignEntry(castOn(3));
  await own.restoreSignEntry(first);
  await own.saveSignNote(first.id, 'Mine');
  await restore(stores, text, 'local');
  // castOn(3) and `first` were the account's own and `second` is what it lacked, which makes
  // three. Nothing is removed, and the note 'Mine' stands against the one in the backup.
  expect(own.shelfSigns).toHaveLength(3);
  expect(own.entryNoteBody(first.id)).toBe('Mine');
  expect(stores.settings.skinKind).toBe('jade');
});

test('what is no backup, was cut short or is newer says so and changes nothing', async () => {
  const text = await buildBackupDocument(await openUsedDevice());
  const empty = await openDevice();
  // The readings are JSON inside a string of the document, so their quotes have a backslash before
  // them. Without a `g` flag only the first match changes: one input with a rule that is unknown
  // here is enough to refuse the whole document.
  const newer = text.replace(/\\"input\\":\{/, '\\"input\\":{\\"rule\\":\\"now/2\\",');
  // Guards the test itself: if the pattern stopped matching, `newer` would just be the valid
  // backup.
  expect(newer).not.toBe(text);
  // Drops only `seedId`, for a document that is complete except for its seed.
  const { seedId: _, ...settings } = JSON.parse(text).settings;
  const cases = [
    ['Dear diary', 'malformed'],
    ['[]', 'malformed'],
    ['{"name":"diary","version":"1.0"}', 'malformed'],
    ['{"settings":[]}', 'malformed'],
    ['{"skin":5}', 'malformed'],
    ['{"readings":"{}"}', 'malformed'],
    [text.slice(0, -20), 'malformed'],
    [JSON.stringify({ ...JSON.parse(text), settings }), 'missingSeed'],
    [newer, 'unknownRules'],
    ['{"skin":2}', undefined],
  ] as const;
  // The last case has no reason to be refused: a document may hold a skin and nothing else. The
  // first 40 characters tell which document failed.
  for (const [document, reason] of cases)
    expect((await previewBackup(empty, document)).reason, document.slice(0, 40)).toBe(reason);
  expect(shownBy(empty).signs).toEqual([]);
});

// The three sample files must each give two signs, with the note, the favourite and four photos on
// the second one of the shelf.
test.each(['current', 'flat', 'legacy'])('a backup in the %s form comes in', async (form) => {
  const path = new URL(`../samples/backup-${form}.json`, import.meta.url);
  const stores = await openDevice();
  await restore(stores, readFileSync(path, 'utf8'));
  const { signs } = shownBy(stores);
  expect(signs).toHaveLength(2);
  expect(signs[1]).toMatchObject({ note: 'The moon was low over the harbour.', isFavorite: true });
  expect(signs[1]!.photos).toHaveLength(4);
});

test('readings without a good id or time come in all the same, and the first of one name', async () => {
  const casts = [1, 2, 3, 4, 5, 6].map(castOn);
  // Spread over the default `savedAt` by position: two empty ids, two equal ids, a time that is
  // about to be made unusable, and one reading left as it is.
  const named = [{ id: '' }, { id: '' }, { id: 'same' }, { id: 'same' }, { savedAt: 1 }, {}];
  const readings = casts.map(({ input }, place) => ({
    savedAt: '2025-02-01T00:00:00Z',
    ...named[place],
    input: SignEngine.toJson(input),
  }));
  // `JSON.stringify` writes Infinity as null, so the number is put in as text; `JSON.parse` then
  // reads 1e999 as Infinity.
  const text = JSON.stringify({ readings }).replace('"savedAt":1,', '"savedAt":1e999,');
  const stores = await openDevice();
  await restore(stores, text);
  // Place 3 is the second reading named 'same' and gives way to the first. Empty ids don't count
  // as the same name, so both of those stay and five of the six readings are kept.
  const kept = casts.filter((_, place) => place !== 3).map(({ input }) => input.instantMs);
  for (const { readings } of [stores, await stores.again()])
    expect(readings.current.shelfSigns.map(({ input }) => input.instantMs).sort()).toEqual(kept);
});

test('the path of a photo never names another file', async () => {
  const stores = await openDevice();
  await stores.readings.current.restoreSignEntry(first);
  const paths = ['/etc/passwd', `/data/app/sign_photos/${'a'.repeat(64)}.jpg`, 'sign_photos/../x'];
  await restore(stores, JSON.stringify({ photos: { [first.id]: paths } }));
  const files = stores.readings.current.signPhotoRefs(first.id).map(photoFileId);
  // Each path still yields a photo reference, but only the middle one has a file id: the 64
  // characters of its name, without the folder before them.
  expect(files).toEqual([undefined, 'a'.repeat(64), undefined]);
});

test('erasing leaves an empty shelf and no birth, with skin and seed as before', async () => {
  const stores = await openUsedDevice();
  const seedId = readSeedId(stores.settings.preferences, 'guest');
  await eraseScopeLocalRecords(stores);
  // The running stores and those of a new start must agree, or the erasure was only done in
  // memory.
  for (const { settings, readings, natal } of [stores, await stores.again()]) {
    expect(shownBy({ settings, readings, natal })).toEqual({
      skin: 'azure',
      birth: undefined,
      signs: [],
    });
    // An erased shelf must not be filled with samples either.
    expect(readings.current.shelfSignsOrSamples).toEqual([]);
  }
  expect(readSeedId(stores.settings.preferences, 'guest')).toBe(seedId);
  expect(await countRows(stores.device.database, 'records_v3')).toBe(0);
  // Erasing must not bar the id for good: the same sign can be kept again.
  await stores.readings.current.restoreSignEntry(first);
  expect(stores.readings.current.shelfSigns).toHaveLength(1);
});

test('erasing takes the birth of the account that it began with, not of who comes after', async () => {
  const stores = await openUsedDevice();
  const { settings, natal } = stores;
  settings.setCurrentScope('acct-7');
  await natal.setEntry(natalEntry({ year: 1990, month: 5, updatedAt: 6 }));
  // Not awaited, so the scope changes while the erasure is under way. It has to go on with the
  // account that was current at the call, or it would take the guest's birth.
  const erasing = eraseScopeLocalRecords(stores);
  settings.setCurrentScope(undefined);
  await erasing;
  expect(natal.entry).toEqual(birth);
  settings.setCurrentScope('acct-7');
  expect(natal.entry).toBeUndefined();
});

test('with the birth of an account goes the one that its guest had given it', async () => {
  const { device, ...stores } = await openUsedDevice();
  const { settings, natal } = stores;
  settings.setCurrentScope('acct-7');
  // No birth was entered for the account, yet it shows the guest's. That is why erasing the
  // account's must take the guest's along: otherwise it would come back.
  expect(natal.entry?.year).toBe(1984);
  await eraseScopeLocalRecords(stores);
  settings.setCurrentScope(undefined);
  expect(natal.entry).toBeUndefined();
  // Looks for the year in the database itself, so a copy that no store shows would be found too.
  expect(await tablesWith(device.database, '1984')).toEqual([]);
});

test('photos of erased readings go at the next start, if the app was closed too soon', async () => {
  const stores = await openUsedDevice();
  const { files } = stores.device.platform;
  const folder = '/documents/sign_photos';
  await files.write(`${folder}/${photos[0]!.photoId}.jpg`, new Uint8Array(1));
  await stores.again();
  // A start by itself keeps the file, as a reading still names the photo.
  expect(await files.list(folder)).toHaveLength(1);
  // Erases the records without waiting for the file to go, as if the app had been closed at that
  // point.
  await stores.readings.eraseRecords('guest');
  await stores.again();
  // Polled, because the file may still be there when `again()` resolves.
  await expect.poll(() => files.list(folder)).toEqual([]);
});

test('on a full disk, erasing begins with the photos', async () => {
  const { device, ...stores } = await openUsedDevice();
  const { files } = device.platform;
  const photo = `/documents/sign_photos/${photos[0]!.photoId}.jpg`;
  await files.write(photo, new Uint8Array(1));
  // Taken before the spy replaces it, so that the mock can call the real one.
  const { batch } = device.database;
  vi.spyOn(device.database, 'batch').mockImplementation(async (statements) => {
    // Each batch fails for as long as the photo exists, so the erasure can only succeed if it
    // deletes the file before it writes to the database.
    if (await files.read(photo)) throw new StoreError('database', 'full');
    await batch(statements);
  });
  await eraseScopeLocalRecords(stores);
  expect(await countRows(device.database, 'records_v3')).toBe(0);
});

test('what an account erased is gone from its other devices, and can be cast again', async () => {
  const { device } = syncedDevices();
  const [a, b] = [await device(), await device()];
  for (const each of [a, b]) await each.signIn();
  const { settings, readings } = a.stores;
  const stores = { settings, readings, natal: new NatalStore(settings) };
  for (const sign of [first, second]) {
    await a.readings.restoreSignEntry(sign);
    await a.readings.saveSignNote(sign.id, 'Rain');
  }
  // A draft beyond the saved note, so the erasure has unsaved text to clear as well.
  a.readings.holdNoteDraft(first.id, 'Rain, and');
  const text = await buildBackupDocument(stores);
  // First a, which has the signs, then b, which receives them. The next round goes the other way,
  // to bring b's note to a.
  for (const each of [a, b]) await each.pass();
  expect(b.readings.shelfSigns).toHaveLength(2);
  await b.readings.saveSignNote(first.id, 'Rain again');
  for (const each of [b, a]) await each.pass();

  await eraseScopeLocalRecords(stores);
  expect(a.readings.shelfSigns).toEqual([]);
  // Hands on the erasure before b passes again, so the edits that b makes below come too late.
  await a.pass();
  // Nobody there has heard of it yet.
  await b.readings.saveSignNote(second.id, 'Rain, too late');
  await b.readings.setEntryTitle(first.id, 'Rain');
  await b.readings.toggleSignAction(second.id, second.content.actions[0]!.id);
  // In three passes b's late edits can meet the erasure, reach a if they got through, and come
  // back to b.
  for (const each of [b, a, b]) await each.pass();
  expect(b.readings.shelfSigns).toEqual([]);
  // As at the next start.
  await b.database.change('forgetDeleted');
  // Notes, titles and the draft all had 'Rain' in them, so one search finds a leftover of any of
  // them on either device.
  for (const { database } of [a, b]) expect(await tablesWith(database, 'Rain')).toEqual([]);
  expect([a, b].map(({ engine }) => engine.status.value.conflicts)).toEqual([0, 0]);

  await a.readings.restoreSignEntry(first);
  // The sign has the same id as the erased one, but must not inherit its note or draft.
  expect(a.readings.entryNoteBody(first.id)).toBe('');
  expect(a.readings.noteDraft(first.id)).toBeUndefined();
  const preview = await previewBackup(stores, text);
  if (preview.reason) throw new Error(preview.reason);
  await restoreBackup(stores, preview.backup, { seed: 'local', natal: 'local' });
  for (const each of [a, b]) await each.pass();
  // The backup was made before the erasure, yet a deliberate import brings both signs back, and
  // the sync takes them to b instead of erasing them again.
  expect(b.readings.shelfSigns).toHaveLength(2);
  expect(b.readings.entryNoteBody(second.id)).toBe('Rain');
  expect(a.engine.status.value).toMatchObject({ phase: 'idle', queued: 0, conflicts: 0 });
});

test('what the sync brings during an import stays as the account has it', async () => {
  const { device } = syncedDevices();
  const [a, b] = [await device(), await device()];
  for (const each of [a, b]) await each.signIn();
  const storesOf = ({ stores: { settings, readings } }: typeof a) => {
    return { settings, readings, natal: new NatalStore(settings) };
  };
  const write = async (text: string) => {
    await a.readings.saveSignNote(first.id, text);
    await a.readings.setEntryTitle(first.id, text);
  };
  await a.readings.restoreSignEntry(first);
  await write('Rain');
  const text = await buildBackupDocument(storesOf(a));
  // Written after the backup was built, so the document holds the older 'Rain' and the account the
  // newer 'Snow'.
  await write('Snow');
  await a.pass();
  const preview = await previewBackup(storesOf(b), text);
  if (preview.reason) throw new Error(preview.reason);
  // Runs a sync pass in the midst of the import, once. The preview knew nothing of 'Snow', so the
  // restore has to respect what arrived after it.
  vi.spyOn(b.allReadings.photos, 'ensureReady').mockImplementationOnce(() => b.pass());
  await restoreBackup(storesOf(b), preview.backup, { seed: 'local', natal: 'local' });
  // b goes first: had it kept 'Rain' over 'Snow', the pass would carry that to a, where the checks
  // below would see it.
  for (const each of [b, a]) await each.pass();
  for (const { readings } of [a, b]) {
    expect(readings.entryNoteBody(first.id)).toBe('Snow');
    expect(readings.customEntryTitle(first.id)).toBe('Snow');
  }
});

test('photos that a backup only names hold up nothing of an account', async () => {
  const text = await buildBackupDocument(await openUsedDevice());
  const { device } = syncedDevices();
  const [a, b] = [await device(), await device()];
  for (const each of [a, b]) await each.signIn();
  const { settings, readings } = a.stores;
  const stores = { settings, readings, natal: new NatalStore(settings) };
  const preview = await previewBackup(stores, text);
  if (preview.reason) throw new Error(preview.reason);
  await restoreBackup(stores, preview.backup, { seed: 'local', natal: 'local' });
  for (const each of [a, b, a]) await each.pass();
  expect(b.readings.shelfSigns).toHaveLength(2);
  expect(b.readings.customEntryTitle(first.id)).toBe('To the sea');
  // The references are kept although no photo file was ever written on these devices.
  expect(a.readings.signPhotoRefs(first.id)).toHaveLength(4);
  // The missing files must not leave the sync stuck: it comes to rest, and the title above has
  // reached b.
  expect(a.engine.status.value).toMatchObject({ phase: 'idle', conflicts: 0 });
});

test('of an old backup that a guest imports, nothing comes beside what the account has by now', async () => {
  const { device } = syncedDevices();
  const [a, b] = [await device(), await device()];
  const storesOf = ({ stores: { settings, readings } }: typeof a) => {
    return { settings, readings, natal: new NatalStore(settings) };
  };
  const write = async ({ readings }: typeof a, text: string) => {
    await readings.saveSignNote(first.id, text);
    await readings.setEntryTitle(first.id, text);
  };
  // The note is split into sorted lines, because a merge can put two texts into it and their order
  // doesn't matter here.
  const shown = () => [
    b.readings.entryNoteBody(first.id).split('\n').sort(),
    b.readings.customEntryTitle(first.id),
  ];
  await a.signIn();
  await a.readings.restoreSignEntry(first);
  await write(a, 'Rain');
  const text = await buildBackupDocument(storesOf(a));
  await write(a, 'Snow');
  await a.pass();

  const importAsGuest = async () => {
    // Back to the guest's scope, so that the import doesn't go to the account directly but meets
    // it at the next sign-in.
    b.signOut();
    const preview = await previewBackup(storesOf(b), text);
    if (preview.reason) throw new Error(preview.reason);
    await restoreBackup(storesOf(b), preview.backup, { seed: 'local', natal: 'local' });
    // The guest does get the old text; it is the account that must not take it over.
    expect(b.readings.entryNoteBody(first.id)).toBe('Rain');
  };
  const signIn = async () => {
    await b.signIn();
    await b.pass();
  };
  await importAsGuest();
  await signIn();
  // 'Rain' is what the account itself had before 'Snow', so the guest's copy adds nothing to the
  // note or the title.
  expect(shown()).toEqual([['Snow'], 'Snow']);
  // The guest has the card by now, and goes on with it before it is as old again.
  b.signOut();
  await write(b, 'Hail');
  await signIn();
  // 'Hail' is new writing, so the note keeps both lines. The title holds one text, and the
  // account's stays.
  expect(shown()).toEqual([['Hail', 'Snow'], 'Snow']);
  await importAsGuest();
  await signIn();
  // The second import of the same backup neither brings 'Rain' back nor doubles 'Hail'.
  expect(shown()).toEqual([['Hail', 'Snow'], 'Snow']);
});
