/*
 * Starts the stores on in-memory devices filled with samples of two earlier forms, then compares
 * the shelf, the raw rows and the meta marks with what should have come over. Database and
 * preferences of such a device outlast a start, so calling `start` again stands for opening the
 * app once more. Further cases cover clearing a device, a migration cut off halfway and deletions
 * that wait for the server, the last with two synced devices in place of a sample.
 */
import { expect, test, vi } from 'vitest';
import { memoryPreferences } from '#platform/memory-preferences.ts';
import { StoreError } from '#platform/store-error.ts';
import { eraseScopeLocalRecords } from '../backup/erase-local-records.ts';
import { NatalStore } from '../birth/natal-store.ts';
import { openStores } from '../local-stores.ts';
import type { Readings } from '../readings/readings.ts';
import { getMeta, putMeta } from '../records/record-meta.ts';
import firstDevice from '../samples/first-device.json' with { type: 'json' };
import { asEarlierDevice, type SampleDevice } from '../samples/sample-device.ts';
import secondDevice from '../samples/second-device.json' with { type: 'json' };
import { castOn, memoryDevice } from '../stores.fixture.ts';
import { syncedDevices } from '../sync/synced-devices.fixture.ts';

/**
 * Keeps expected warnings out of the output, and lets the test of the cut-off start look for its
 * message.
 */
const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});

async function deviceWith(sample: unknown) {
  const { platform, database } = await memoryDevice();
  const preferences = memoryPreferences();
  // The same preferences object is handed out at each start, so a later start sees what a test has
  // put there in between.
  const own = { ...platform, openPreferences: async () => preferences };
  const earlier = asEarlierDevice(own, sample as SampleDevice);
  return { database, preferences, start: () => openStores({ platform: earlier }) };
}

/**
 * Reads `current` at the time of the call, so after a change of scope the same readings give the
 * other shelf. Actions and photos are compared by number only.
 */
const shelfOf = ({ current }: Readings) =>
  current.shelfSigns.map((sign) => ({
    question: sign.input.question,
    title: current.customEntryTitle(sign.id),
    note: current.entryNoteBody(sign.id),
    isFavorite: current.isSignFavorite(sign.id),
    done: current.completedActions(sign).length,
    photos: current.signPhotoRefs(sign.id).length,
  }));
const plain = { title: undefined, note: '', isFavorite: false, done: 0, photos: 0 };

/**
 * Whole rows in the order they were inserted: comparing two such results shows rewritten rows as
 * well as added ones.
 */
async function rowsOf({ database }: Awaited<ReturnType<typeof deviceWith>>) {
  const tables = ['records_v3', 'records_v3_outbox'];
  return Promise.all(
    tables.map((table) => database.query(`SELECT * FROM ${table} ORDER BY rowid`)),
  );
}

test('what the first version kept stands on the shelf, once, also after further starts', async () => {
  const device = await deviceWith(firstDevice);
  const { settings, readings } = await device.start();
  expect([settings.skinKind, settings.dayPolicy, settings.displayName]).toEqual([
    'jade',
    'zi_23',
    'Lin Yu',
  ]);
  expect(shelfOf(readings)).toEqual([
    { ...plain, question: undefined, note: '雨停了，灯还亮着。' },
    { ...plain, question: '要不要去看他？', isFavorite: true },
    {
      question: 'Shall we move to the coast?',
      title: 'To the coast',
      note: 'The moon was low over the harbour.',
      isFavorite: false,
      done: 1,
      photos: 3,
    },
  ]);
  const photos = readings.current.signPhotoRefs(readings.current.shelfSigns[2]!.id);
  // Has to come before the question below, which answers at once and doesn't wait for the photos.
  await readings.photos.ensureReady();
  expect(photos.map((photo) => readings.photos.hasPhoto(photo))).toEqual([true, true, true]);
  settings.setCurrentScope('acct-7');
  expect(shelfOf(readings)).toEqual([
    { ...plain, question: 'A walk before the rain?', isFavorite: true },
  ]);

  // Records and outbox must be identical after a second start: neither new rows nor changed ones,
  // and nothing queued again for the server.
  const before = await rowsOf(device);
  const again = await device.start();
  expect(shelfOf(again.readings)).toHaveLength(3);
  expect(await rowsOf(device)).toEqual(before);

  // The changed value gives another hash, so the import runs again. The id is taken while `acct-7`
  // is current and belongs to a reading the guest doesn't have; a note alone must not put a fourth
  // sign on the guest's shelf.
  const reflections = JSON.stringify({
    [readings.current.shelfSigns[0]!.id]: 'no reading of mine',
  });
  await device.preferences.set('tessavel_reflections', reflections);
  expect(shelfOf((await device.start()).readings)).toHaveLength(3);
});

test.each([
  ['first', firstDevice],
  ['second', secondDevice],
])(
  'who clears the %s device keeps nothing of the readings in their earlier form',
  async (_, sample) => {
    const device = await deviceWith(sample);
    const stores = await device.start();
    await eraseScopeLocalRecords({ ...stores, natal: new NatalStore(stores.settings) });
    // Looks at the raw leftovers, the preference values and the guest's rows in the older table,
    // since the shelf alone wouldn't show texts that stayed behind there.
    const left = async () => {
      const values = device.preferences.keys().map((key) => device.preferences.get(key));
      const rows = await device.database.query("SELECT payload FROM records WHERE scope='guest'");
      return JSON.stringify([values, rows]);
    };
    // Words from the questions and notes of the two samples.
    expect(await left()).not.toMatch(/coast|harbour|coats/);
    // Another start must not bring the readings back, while a setting such as the skin outlives
    // the clearing.
    const { readings, settings } = await device.start();
    expect(shelfOf(readings)).toEqual([]);
    expect(settings.skinKind).toBe(stores.settings.skinKind);
  },
);

test('readings and conversations come over from an earlier database', async () => {
  const device = await deviceWith(secondDevice);
  const { settings, readings } = await device.start();
  expect(settings.skinKind).toBe('paper');
  expect(shelfOf(readings)).toEqual([
    { ...plain, question: '要不要去看他？', done: 1 },
    {
      ...plain,
      question: 'Shall we move to the coast?',
      note: 'Packed two coats.',
      isFavorite: true,
      photos: 1,
    },
  ]);
  const records = [...readings.repository.store.loadedRecords('guest').values()];
  const bodies = records
    .filter(({ kind }) => kind === 'message')
    .map(({ payload }) => payload.body);
  // The second message was put together from two texts, with a blank line between them.
  expect(bodies).toEqual([
    'What speaks against it?',
    'You would miss the hills.\n\nAsk who comes along.',
  ]);
  expect(records.filter(({ kind }) => kind === 'conversation')).toHaveLength(1);
  // What can't become a record is set aside under this key and doesn't hold up the rest.
  const setAside = await getMeta(device.database, 'guest', 'migration_quarantine');
  expect(setAside).toMatchObject([{ kind: 'photo' }]);

  settings.setCurrentScope('acct-7');
  expect(shelfOf(readings)).toEqual([
    { ...plain, question: 'A walk before the rain?' },
    { ...plain, question: undefined, isFavorite: true },
  ]);
  // The server has one of the two readings, and the conversation of the guest is none of its.
  const [, outbox] = await rowsOf(device);
  expect(outbox!.filter(({ scope }) => scope === 'acct-7')).toHaveLength(1);
  // The deletion of a note is still listed after the start, as it has yet to be applied.
  expect(await getMeta(device.database, 'acct-7', 'legacy-deletes')).toMatchObject([
    { kind: 'note' },
  ]);
});

test('a start that was cut off leaves the rest to the next one', async () => {
  // A device that migrates without interruption gives the measure for the one that is cut off.
  const whole = await deviceWith(secondDevice);
  await whole.start();
  const device = await deviceWith(secondDevice);
  const { change } = device.database;
  // Only the second `commitAll` fails, so the first has already been written and the scope is left
  // half done. The count stays above 2 afterwards, which lets the commits of the next start
  // through although the replaced method is still in place.
  let changes = 0;
  device.database.change = (job, ...args) => {
    if (job === 'commitAll') changes += 1;
    return job === 'commitAll' && changes === 2
      ? Promise.reject(new StoreError('database', 'full'))
      : change(job, ...args);
  };
  const { settings, readings } = await device.start();
  expect(settings.isScopeBlocked()).toBe(true);
  expect(warn).toHaveBeenCalledWith(expect.stringContaining('guest kept for retry'));
  // While the scope is blocked, writing to it has to fail, so that nothing new mixes with a
  // half-finished migration.
  await expect(
    readings.current.restoreSignEntry(readings.current.shelfSigns[0]!),
  ).rejects.toThrow();

  const next = await device.start();
  expect(next.settings.isScopeBlocked()).toBe(false);
  // Outbox rows are told apart by `operation_id` where they have no `id`. Sorting leaves the order
  // of writing aside, which an interruption may change. The comparison holds only if two separate
  // devices arrive at the same ids, so these must not be random.
  const ids = async (each: typeof device) =>
    (await rowsOf(each)).map((rows) =>
      rows.map(({ id, operation_id }) => id ?? operation_id).sort(),
    );
  expect(await ids(device)).toEqual(await ids(whole));
});

test('what an earlier version had deleted goes once the server knows the reading', async () => {
  const { device } = syncedDevices();
  const [a, b] = [await device(), await device()];
  for (const each of [a, b]) await each.signIn();
  const [deleted, changed] = [castOn(1), castOn(2)];
  const { store } = a.allReadings.repository;
  const { scope } = a.readings;
  // The first deletion is dated 2027 and so later than the note saved below, which has to go. The
  // second is dated 1 ms after the epoch, long before its note, which therefore stays.
  await putMeta(store.database, scope, 'legacy-deletes', [
    { kind: 'note', signId: deleted.id, at: Date.UTC(2027, 0) },
    { kind: 'note', signId: changed.id, at: 1 },
  ]);
  for (const sign of [deleted, changed]) {
    await a.readings.restoreSignEntry(sign);
    await a.readings.saveSignNote(sign.id, 'Rain');
  }
  // A deletion can't be applied before its entry has a revision from the server, so the first
  // device passes twice before the other one fetches the result.
  for (const each of [a, a, b]) await each.pass();
  expect([deleted, changed].map(({ id }) => b.readings.entryNoteBody(id))).toEqual(['', 'Rain']);
  // With nothing left waiting, the list itself is gone.
  expect(await getMeta(store.database, scope, 'legacy-deletes')).toBeUndefined();
});
