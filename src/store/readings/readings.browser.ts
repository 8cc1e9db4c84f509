/*
 * Runs the stores in a real browser, against the files it keeps for this origin. Most tests open
 * the stores, write, release them and open again, since what the next start finds is what counts.
 * In between, some damage pages through the database itself, others overwrite bytes in its files
 * or cut the storage quota. The checks then compare records, search the raw files for words, or
 * ask whether the loss notice is up.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { cdp } from 'vitest/browser';
import { pause } from '#base/pause.ts';
import { browserPlatform } from '#platform/platform.ts';
import { StoreError } from '#platform/store-error.ts';
import { eraseScopeLocalRecords } from '../backup/erase-local-records.ts';
import { NatalStore } from '../birth/natal-store.ts';
import { madeUpDamage } from '../database/made-up-damage.ts';
import { openStores } from '../local-stores.ts';
import { purgeScopeLocalData } from '../purge-scope.ts';
import { checkSearchIndex } from '../records/search-index.ts';
import { castOn } from '../stores.fixture.ts';
import { keepMadeUpReadings, madeUpReadings } from './made-up-readings.ts';
import { idsWhenKept, keptIds } from './reading-ids.fixture.ts';

const open = () => openStores({ platform: browserPlatform });

/**
 * Without a size the override is lifted and the browser's own quota holds again.
 */
async function limitStorage(quotaSize?: number): Promise<void> {
  const { origin } = location;
  const session = cdp() as { send(method: string, options: object): Promise<unknown> };
  await session.send('Storage.overrideQuotaForOrigin', { origin, ...(quotaSize && { quotaSize }) });
}

beforeEach(async () => {
  const root = await navigator.storage.getDirectory();
  // Storage outlives a test, so records and files of the one before would otherwise turn up in the
  // next.
  for await (const name of root.keys()) await root.removeEntry(name, { recursive: true });
});

test('a browser gives the same ids as Node', () => {
  for (const [name, ids] of Object.entries(keptIds)) expect(idsWhenKept(name)).toEqual(ids);
});

test('what was kept is there after a new start, and only one start may have it', async () => {
  const first = await open();
  const sign = castOn(1);
  await first.readings.current.restoreSignEntry(sign);
  await first.readings.current.saveSignNote(sign.id, '月亮');
  // The first start still holds the stores and does not let go, so the second one gives up.
  await expect(open()).rejects.toMatchObject({ code: 'in_use' });

  // Not awaited on purpose: release comes while this write is under way, and the favourite must
  // still be there after the next start.
  const lastWrite = first.readings.current.setSignFavorite(sign.id, true);
  await first.release();
  await lastWrite;
  const { readings, release } = await open();
  expect(readings.current.entryNoteBody(sign.id)).toBe('月亮');
  expect(readings.current.isSignFavorite(sign.id)).toBe(true);
  // Goes through the stores that were released, which must refuse it even though a newer start is
  // open.
  const late = first.readings.current.saveSignNote(sign.id, 'Too late');
  await expect(late).rejects.toMatchObject({ code: 'closed' });
  await release();
});

test('who comes while the page before still writes waits for its end', async () => {
  const first = await open();
  await first.readings.current.restoreSignEntry(castOn(1));
  // Begins while the first still has the stores. It must neither fail within the second that
  // follows nor need another try once they are free.
  const second = open();
  await pause(1000);
  await first.release();
  await (await second).release();
});

/**
 * Reads the files as they lie on disk, folders within folders included, so it also finds words
 * that no query would return. Lower case makes the search blind to how a word was written; what is
 * looked for has to be in lower case too.
 */
async function textInFiles(folder: FileSystemDirectoryHandle): Promise<string> {
  let text = '';
  for await (const handle of folder.values())
    if (handle instanceof FileSystemFileHandle) text += await (await handle.getFile()).text();
    else text += await textInFiles(handle as FileSystemDirectoryHandle);
  return text.toLowerCase();
}

test.each([
  ['a deleted account', 'acct-7', purgeScopeLocalData],
  ['erased records', 'guest', eraseScopeLocalRecords],
])('no word of %s can be read in the browser’s files', async (_, scope, erase) => {
  const stores = await open();
  await checkSearchIndex(stores.readings.repository.store);
  const own = stores.readings.ofScope(scope);
  for (const day of [1, 2, 3]) {
    await own.restoreSignEntry(castOn(day));
    await own.saveSignNote(castOn(day).id, `Quincunx ${day}`);
  }
  const text = async () => textInFiles(await navigator.storage.getDirectory());
  // Shows that the search finds the word while it is there; without this, its absence further down
  // would prove nothing.
  expect(await text()).toContain('quincunx');
  const natal = new NatalStore(stores.settings);
  await erase({ ...stores, natal, platform: browserPlatform }, scope);
  expect(await text()).not.toContain('quincunx');
  await stores.release();
});

test('what is deleted after a damage can’t be read in the damaged file either', async () => {
  const sign = castOn(1);
  const words = ['Quincunx', 'Syzygy'];
  let stores = await open();
  await stores.readings.current.restoreSignEntry(sign);
  // Two rounds of note, damage and new start, each with its own word. The first word is replaced
  // by the second, yet it may still stand in a file that was damaged in the first round, so both
  // are looked for at the end.
  for (const word of words) {
    await stores.readings.current.saveSignNote(sign.id, word);
    await stores.readings.repository.store.database.batch([madeUpDamage.page('records_v3')]);
    await stores.release();
    stores = await open();
    expect(stores.readings.current.entryNoteBody(sign.id)).toBe(word);
  }
  const natal = new NatalStore(stores.settings);
  await eraseScopeLocalRecords({ ...stores, natal });
  const text = await textInFiles(await navigator.storage.getDirectory());
  for (const word of words) expect(text).not.toContain(word.toLowerCase());
  await stores.release();
});

test('a photo that its sign can’t keep leaves no file', async () => {
  const { readings, release } = await open();
  const own = readings.current;
  const sign = castOn(1);
  await own.restoreSignEntry(sign);
  const canvas = new OffscreenCanvas(20, 10);
  canvas.getContext('2d')!.fillRect(0, 0, 9, 9);
  const picture = await canvas.convertToBlob();
  const files = () => browserPlatform.files.list('/documents/sign_photos');
  const write = vi.spyOn(readings.repository.store, 'putRecordRow');
  // Fails one time only, so the second try below runs the real method.
  write.mockRejectedValueOnce(new StoreError('database', 'full'));
  await expect(own.addSignPhoto(sign.id, picture)).rejects.toMatchObject({ code: 'full' });
  // The failed write must take back the file as well, or a photo would stay that no record names.
  expect(await files()).toEqual([]);
  await own.addSignPhoto(sign.id, picture);
  expect(await files()).toHaveLength(1);
  await release();
});

test('a full disk refuses a note, loses nothing and takes the next one', async () => {
  const { readings, release } = await open();
  const own = readings.current;
  const sign = castOn(1);
  await own.restoreSignEntry(sign);
  await own.saveSignNote(sign.id, 'Short');
  const { usage = 0 } = await navigator.storage.estimate();
  // Leaves room for 100,000 bytes. The long note has 13 × 10,000 characters less the space that is
  // trimmed, 129,999 in all, and cannot fit.
  await limitStorage(usage + 100_000);
  const long = ' A long note.'.repeat(10_000).trim();
  try {
    await expect(own.saveSignNote(sign.id, long)).rejects.toMatchObject({ code: 'full' });
    expect(own.entryNoteBody(sign.id)).toBe('Short');
  } finally {
    // Lifted even when a check fails, as the limit belongs to the origin and would hit the tests
    // that follow.
    await limitStorage();
  }
  await own.saveSignNote(sign.id, long);
  await release();
  const again = await open();
  expect(again.readings.current.entryNoteBody(sign.id)).toBe(long);
  await again.release();
});

test.each(['page', 'rootPage'] as const)(
  'a damaged %s of the records costs nothing that has yet to be sent',
  async (damage) => {
    const first = await open();
    const { store } = first.readings.repository;
    await keepMadeUpReadings(store, 'guest', madeUpReadings({ count: 100 }));
    const [sign] = first.readings.current.shelfSigns;
    await first.readings.current.saveSignNote(sign!.id, 'The last wording');
    // A copy, so that the comparison rests on the records as they were before the damage.
    const records = new Map(store.loadedRecords('guest'));
    await store.database.batch([madeUpDamage[damage]('records_v3')]);
    await first.release();

    const second = await open();
    // The commands in the outbox are unharmed here, so every record has to come back, and with
    // nothing lost there is no notice to show.
    expect(new Map(second.readings.repository.store.loadedRecords('guest'))).toEqual(records);
    expect(second.readings.current.entryNoteBody(sign!.id)).toBe('The last wording');
    expect(await second.storage.hasLossNotice()).toBe(false);
    await second.release();
  },
);

test('without its commands, a damaged page costs what stood on it, and is told of until people know', async () => {
  const first = await open();
  const { store } = first.readings.repository;
  await keepMadeUpReadings(store, 'guest', madeUpReadings({ count: 100 }));
  const { size } = store.loadedRecords('guest');
  // Both in one batch: the outbox has to go as well, or its commands would bring the lost records
  // back.
  await store.database.batch([
    madeUpDamage.page('records_v3'),
    madeUpDamage.rootPage('records_v3_outbox'),
  ]);
  await first.release();

  const second = await open();
  const own = second.readings.current;
  const kept = second.readings.repository.store.loadedRecords('guest').size;
  // Something must be lost, but fewer than 20 records. At 100 readings with about 500 records,
  // that leaves more than 480.
  expect(kept).toBeGreaterThan(size - 20);
  expect(kept).toBeLessThan(size);
  expect(await second.storage.hasLossNotice()).toBe(true);
  const sign = castOn(1);
  await own.restoreSignEntry(sign);
  await own.saveSignNote(sign.id, 'After the damage');
  await second.release();

  const third = await open();
  expect(third.readings.current.entryNoteBody(sign.id)).toBe('After the damage');
  expect(third.readings.current.shelfSigns.length).toBeGreaterThan(80);
  // Another start does not clear the notice; it stays until somebody closes it.
  expect(await third.storage.hasLossNotice()).toBe(true);
  await third.storage.closeLossNotice();
  expect(await third.storage.hasLossNotice()).toBe(false);
  await third.release();
});

/** Writes zeros over a part of the file in which the browser keeps the database. */
async function wipe(fromByte: number, toByte: number): Promise<void> {
  const files = await (await navigator.storage.getDirectory()).getDirectoryHandle('databases');
  const folder = await files.getDirectoryHandle('.opaque');
  for await (const file of folder.values() as AsyncIterable<FileSystemFileHandle>) {
    const head = await (await file.getFile()).slice(0, 30).text();
    // The file begins with the path of what it holds, ended by a zero byte. The pattern takes the
    // database with or without a digit after its name, but not companions such as one ending in
    // "-wal", so those keep their bytes.
    if (!/^\/tessavel_local\.db(\.\d)?\0/.test(head)) continue;
    // Without keepExistingData the writer would start from an empty file and the rest of the
    // database would be gone too.
    const writer = await file.createWritable({ keepExistingData: true });
    await writer.write({
      type: 'write',
      position: fromByte,
      data: new Uint8Array(toByte - fromByte),
    });
    // The bytes reach the file on closing, so this has to be awaited before the next start.
    await writer.close();
  }
}

// By these ranges the first 4,096 bytes hold the name and the database's first page comes right
// after them.
test.each([
  ['name', 0, 4096],
  ['first page', 4096, 8192],
  ['name and first page', 0, 8192],
])('a file that has lost its %s still gives all records', async (_, fromByte, toByte) => {
  const first = await open();
  const { store } = first.readings.repository;
  await keepMadeUpReadings(store, 'guest', madeUpReadings({ count: 100 }));
  const records = new Map(store.loadedRecords('guest'));
  await first.release();
  // The second round hits the file that the first rescue left behind, which must be as easy to
  // rescue again.
  for (const time of ['once', 'once more']) {
    await wipe(fromByte, toByte);
    const next = await open();
    expect(new Map(next.readings.repository.store.loadedRecords('guest')), time).toEqual(records);
    expect(await next.storage.hasLossNotice()).toBe(false);
    await next.release();
  }
});

test('where nothing can be read any more, the app begins anew and says so', async () => {
  const first = await open();
  await first.readings.current.restoreSignEntry(castOn(1));
  await first.release();
  // Spares the name and zeroes 195,904 bytes from the first page on, so the file is still found
  // but gives no records.
  await wipe(4096, 200_000);

  const second = await open();
  expect(second.readings.current.shelfSigns).toEqual([]);
  expect(await second.storage.hasLossNotice()).toBe(true);
  // The new beginning has to be a working store: this sign, and it alone, is there at the third
  // start.
  await second.readings.current.restoreSignEntry(castOn(2));
  await second.release();
  const third = await open();
  expect(third.readings.current.shelfSigns).toHaveLength(1);
  await third.release();
});

test('a write that meets the damage fails, and the next start goes on without it', async () => {
  const first = await open();
  const { store } = first.readings.repository;
  await keepMadeUpReadings(store, 'guest', madeUpReadings({ count: 100 }));
  await store.database.batch([madeUpDamage.page('records_v3_outbox')]);
  await first.release();

  const second = await open();
  const { database } = second.readings.repository.store;
  // Without a WHERE the update goes through all rows of the table, so it is bound to reach the
  // damaged page.
  const write = database.run("UPDATE records_v3_outbox SET state='queued'");
  await expect(write).rejects.toMatchObject({ code: 'damaged' });
  await second.release();
  const third = await open();
  expect(third.readings.current.shelfSigns).toHaveLength(100);
  // The same statement as before now has to go through, which shows that the start in between got
  // rid of the damage.
  await third.readings.repository.store.database.run("UPDATE records_v3_outbox SET state='queued'");
  await third.release();
});
