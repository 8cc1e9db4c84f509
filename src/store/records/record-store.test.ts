/*
 * Drives the record store against an in-memory database and compares what is loaded in memory with
 * the rows beneath it. Local changes go in through commits that also queue a command, and the
 * server's copies through pulled pages that move a cursor. Where a test starts the same device
 * again, the new store has to rebuild its records from the rows that the earlier one left. Several
 * tests damage rows or tables by plain SQL first, to see that the harm stays confined.
 */
import { expect, test, vi } from 'vitest';
import { sha256Hex } from '#base/digests.ts';
import { pause } from '#base/pause.ts';
import { countRows, memoryDevice } from '../stores.fixture.ts';
import { getIntent, putIntentGuarded } from './intents.ts';
import { applyPulledPage, readCursor } from './pulled-records.ts';
import { newCommand } from './record-command.ts';
import {
  type Lifecycle,
  newRecordEntity,
  type RecordEntity,
  recordFromJson,
} from './record-entity.ts';
import type { CommandName } from './record-kinds.ts';
import { getMeta } from './record-meta.ts';
import type { RecordStore } from './record-store.ts';

// Damaged rows are reported as warnings, which these tests cause on purpose.
vi.spyOn(console, 'warn').mockImplementation(() => {});

async function openStore(): Promise<RecordStore> {
  return (await (await memoryDevice()).start()).readings.repository.store;
}

const scope = 'acct-7';

/**
 * The fields replace whole members: a payload given here takes the place of the default body,
 * which is otherwise the id.
 */
const note = (id: string, fields: Partial<RecordEntity> = {}): RecordEntity => ({
  ...newRecordEntity({ id, kind: 'note', payload: { body: id } }, 1000),
  ...fields,
});

/**
 * Writes the record and queues its command in one commit, and hands the record's own revision to
 * the command.
 */
const commit = (store: RecordStore, record: RecordEntity, command: CommandName = 'edit_note') =>
  store.commitRecords(scope, {
    records: [record],
    command: newCommand(command, { id: record.id }, record.revision),
  });

/**
 * Reads the copy in memory and not the row, so it shows what a screen would get.
 */
const shownBody = (store: RecordStore, id: string) =>
  store.loadedRecordInScope(scope, id)?.payload.body;

test('what fails leaves database, memory and listeners as they were', async () => {
  const store = await openStore();
  await store.putRecordRow(scope, note('a', { lifecycle: 'purged' }));
  const revision = store.revision.value;
  // The good record stands before the purged one, so a commit that stopped halfway would leave "b"
  // behind.
  const records = [note('b'), note('a')];
  const command = newCommand('edit_note', { id: 'a' });
  await expect(store.commitRecords(scope, { records, command })).rejects.toThrow('purged');
  // The put comes before the statement that fails, as there must be something to roll back. Its
  // record may reach neither the table nor memory.
  const failing = store.writeRecords(scope, async ({ put, transaction }) => {
    await put([note('c')]);
    await transaction.run('INSERT INTO nowhere VALUES (1)');
  });
  await expect(failing).rejects.toMatchObject({ kind: 'database', code: 'failed' });
  expect(await countRows(store.database, 'records_v3')).toBe(1);
  expect(await countRows(store.database, 'records_v3_outbox')).toBe(0);
  expect([...store.loadedRecords(scope).keys()]).toEqual(['a']);
  // The revision is what listeners follow; had it moved, they would have been told of a change
  // that never took place.
  expect(store.revision.value).toBe(revision);
});

test('a transaction has the database alone', async () => {
  const { database } = await openStore();
  const seen: string[] = [];
  // Not awaited yet: the query below has to be issued while this transaction is still pausing
  // between its two statements.
  const slow = database.transaction(async (transaction) => {
    await transaction.run("INSERT INTO meta VALUES ('a', 'half')");
    await pause(20);
    await transaction.run("UPDATE meta SET value = 'whole' WHERE key = 'a'");
    seen.push('transaction');
  });
  // It has to wait for the transaction to end. Were it let in during the pause, it would read
  // "half" and be first in the list.
  const [row] = await database.query("SELECT value FROM meta WHERE key = 'a'");
  seen.push(String(row?.value));
  await slow;
  expect(seen).toEqual(['transaction', 'whole']);
});

test('every wording of a note is kept', async () => {
  const store = await openStore();
  await commit(store, note('a'), 'append_note');
  await commit(store, note('a', { payload: { body: 'Again' } }));
  // Both notes were made with the same record revision, so the numbers 1 and 2 count the wordings
  // kept. The author is the name of the command that made the change.
  expect(
    await store.database.query('SELECT revision, body, author FROM records_v3_revisions'),
  ).toEqual([
    { revision: 1, body: 'a', author: 'append_note' },
    { revision: 2, body: 'Again', author: 'edit_note' },
  ]);
});

test('a note shows the text of its parts as soon as they are all there', async () => {
  const store = await openStore();
  const whole = 'Half and half';
  const revision = { parts: ['p1', 'p2'], sha256: sha256Hex(whole) };
  // The note has no text itself: it names a revision, which names two parts and the digest of the
  // whole text. Each is stored separately, as they may arrive one by one.
  await store.putRecordRow(scope, note('n', { payload: { bodyRevision: 'r' } }));
  await store.putRecordRow(scope, note('r', { kind: 'note_revision', payload: revision }));
  await store.putRecordRow(scope, note('p1', { payload: { body: 'Half ' } }));
  expect(shownBody(store, 'n')).toBeUndefined();
  // Only the part is written, yet the note has to change with it: "Half " and "and half" now give
  // the text whose digest the revision holds.
  await store.putRecordRow(scope, note('p2', { payload: { body: 'and half' } }));
  expect(shownBody(store, 'n')).toBe(whole);
  // Both parts are there, but joined they no longer fit the digest, so the note shows no text
  // instead of a wrong one.
  await store.putRecordRow(scope, note('p2', { payload: { body: 'and more' } }));
  expect(shownBody(store, 'n')).toBeUndefined();
});

test('a command waits for the one before it on the same record', async () => {
  const store = await openStore();
  const queue = async (command: CommandName, id: string) => {
    const queued = newCommand(command, { id });
    await store.commitRecords(scope, { records: [], command: queued });
    return queued.operationId;
  };
  const waitsFor = async (operationId: string) => {
    const sql = 'SELECT depends_on FROM records_v3_outbox WHERE operation_id=?';
    return (await store.database.query(sql, [operationId]))[0]?.depends_on;
  };
  const first = await queue('update_entry', 'e');
  const second = await queue('update_entry', 'e');
  const other = await queue('update_entry', 'f');
  expect([await waitsFor(second), await waitsFor(other)]).toEqual([first, null]);
  // A creation goes ahead of what is already queued for its record: the first update now waits for
  // it, and the second still waits for the first.
  const creation = await queue('create_entry', 'e');
  expect([await waitsFor(creation), await waitsFor(first)]).toEqual([null, creation]);

  // With the creation gone, the first update names a command that is no longer in the table. The
  // newest of the chain must still be found, so the next update waits for the second.
  await store.database.run('DELETE FROM records_v3_outbox WHERE operation_id=?', [creation]);
  expect(await waitsFor(await queue('update_entry', 'e'))).toBe(second);
});

/**
 * One case of a pull. The shadow is an earlier pulled copy, the local record is what the device
 * holds, and with a command it counts as a change not yet sent. What is shown is the outcome,
 * active unless it says otherwise.
 */
interface Merge {
  readonly local?: Partial<RecordEntity>;
  readonly shadow?: Partial<RecordEntity>;
  readonly pulled: Partial<RecordEntity>;
  readonly command?: CommandName;
  readonly shown: { revision: number; lifecycle?: Lifecycle; payload: object };
  readonly dirty?: 1;
  readonly conflict?: true;
}

/**
 * The local path is known to this device alone; the server's copy never has it, so a merge that
 * dropped it would show.
 */
const mine = { body: 'mine', localPath: 'here' };
const theirs = { body: 'theirs' };

// Without a command the newer copy wins, as in the first case: revision 2 with their body, but the
// local path kept. With a queued command the local payload stays on top and only the revision
// moves, here to 4. A purge outranks both: the local change is given up and its command marked as
// a conflict. Trashing does not, if the queued command is a restore.
test.each<[string, Merge]>([
  [
    'the server’s copy is taken, with what only this device knows',
    {
      local: { payload: mine },
      pulled: { revision: 2, payload: theirs },
      shown: { revision: 2, payload: { ...theirs, localPath: 'here' } },
    },
  ],
  [
    'nothing goes back to an older revision',
    {
      shadow: { revision: 5, payload: theirs },
      pulled: { revision: 3, payload: {} },
      shown: { revision: 5, payload: theirs },
    },
  ],
  [
    'nothing deleted comes to life again',
    {
      shadow: { revision: 1, lifecycle: 'purged' },
      pulled: { revision: 3 },
      shown: { revision: 1, lifecycle: 'purged', payload: { body: 'a' } },
    },
  ],
  [
    'a change made here lies over the server’s copy',
    {
      local: { payload: mine },
      command: 'edit_note',
      pulled: { revision: 4, payload: theirs },
      shown: { revision: 4, payload: mine },
      dirty: 1,
    },
  ],
  [
    'a change to something that was deleted elsewhere is a conflict',
    {
      local: { payload: mine },
      command: 'edit_note',
      pulled: { revision: 4, lifecycle: 'purged', payload: theirs },
      shown: { revision: 4, lifecycle: 'purged', payload: theirs },
      conflict: true,
    },
  ],
  [
    'something trashed is restored on the revision that it was trashed at',
    {
      local: { revision: 4, payload: mine },
      command: 'restore',
      pulled: { revision: 4, lifecycle: 'trashed' },
      shown: { revision: 4, payload: mine },
      dirty: 1,
    },
  ],
])('%s', async (_, { local, shadow, pulled, command, shown, dirty = 0, conflict }) => {
  const store = await openStore();
  // The shadow comes through a page of its own, so that it is stored as the server's copy and not
  // as a local change.
  if (shadow) await applyPulledPage(store, scope, [note('a', shadow)], '1');
  // A commit queues a command and leaves the record dirty; a plain put does neither.
  if (local && command) await commit(store, note('a', local), command);
  else if (local) await store.putRecordRow(scope, note('a', local));
  await applyPulledPage(store, scope, [note('a', pulled)], '2');

  expect(store.loadedRecordInScope(scope, 'a')).toMatchObject({ lifecycle: 'active', ...shown });
  // The match above tolerates further members, so the payload is compared again in full.
  expect(store.loadedRecordInScope(scope, 'a')?.payload).toEqual(shown.payload);
  expect(await store.database.query('SELECT dirty FROM records_v3')).toEqual([{ dirty }]);
  const states = await store.database.query('SELECT state FROM records_v3_outbox');
  expect(states.map(({ state }) => state)).toEqual(
    command ? [conflict ? 'conflict' : 'queued'] : [],
  );
  // The cursor moves on in every case, even when the pulled copy was refused or ended in a
  // conflict.
  expect(await readCursor(store, scope)).toBe('2');
});

test('a record that comes twice in a page is merged with itself', async () => {
  const store = await openStore();
  await commit(store, note('a', { revision: 1, payload: mine }));
  await commit(store, note('b', { revision: 1, payload: mine }));
  const gone = note('a', { revision: 3, lifecycle: 'purged' });
  const older = note('a', { revision: 2, payload: theirs });
  // The purge comes first and an older, living copy of the same record after it. The second must
  // be merged with the result of the first, not with what was stored before the page, or the
  // record would come back.
  await applyPulledPage(store, scope, [gone, older, note('b', { revision: 2 })], '1');
  expect(store.loadedRecordInScope(scope, 'a')).toEqual(gone);
  expect(store.loadedRecordInScope(scope, 'b')).toMatchObject({ revision: 2, payload: mine });
  const states = await store.database.query('SELECT state FROM records_v3_outbox ORDER BY rowid');
  expect(states).toEqual([{ state: 'conflict' }, { state: 'queued' }]);
});

test('records are as they were after a start, whether they come in pieces or are read late', async () => {
  const device = await memoryDevice();
  const first = (await device.start()).readings.repository.store;
  // 1500 records are more than one piece of 1000 holds, and every third is a sign snapshot, whose
  // payload is read late. The titles have characters of several bytes, so late payloads cut by
  // characters instead of bytes would come out wrong.
  const records = Array.from({ length: 1500 }, (_, index) => {
    const texts = { entryId: `${index}`, title: `第${index}卦 "🌧"` };
    const payload =
      index % 3 === 0
        ? { ...texts, input: { instant: `${index}` }, result: { reading: index, content: texts } }
        : texts;
    const kind = index % 3 === 0 ? 'sign_snapshot' : 'note';
    return note(`${index}`, { kind, schemaVersion: 1 + (index % 2), payload });
  });
  await first.writeRecords(scope, ({ put }) => put(records));
  const started = async () => (await device.start()).readings.repository.store.loadedRecords(scope);
  const byId = new Map(records.map((record) => [record.id, record]));
  expect(await started()).toEqual(byId);
  // A copy made by spreading, before anything has looked at the payload, must still carry all of
  // it.
  const copy = { ...(await started()).get('1497')!, revision: 2 };
  expect(copy).toEqual({ ...records[1497], revision: 2 });

  // The JSON breaks off in the middle. The record keeps its other members and gets an empty
  // payload, and the rest of its piece is unharmed.
  await device.database.run(`UPDATE records_v3 SET payload='{"input":{' WHERE id='1497'`);
  expect(await started()).toEqual(byId.set('1497', { ...records[1497]!, payload: {} }));
});

test.each([
  ['a time that no date can hold', "created_at=1e999, payload='{}'"],
  ['a time that is a text', "updated_at='soon'"],
  ['a kind of bytes', "kind=x'00ff'"],
])('a row with %s costs only itself, and stays as it is', async (_, damage) => {
  const device = await memoryDevice();
  const first = (await device.start()).readings.repository.store;
  for (const id of ['a', 'b', 'c']) await first.putRecordRow(scope, note(id));
  // Damage in the payload alone costs only the payload, so "c" stays in the list with an empty
  // one, while "a", damaged in its other columns, is left out.
  await device.database.run("UPDATE records_v3 SET payload='{' WHERE id='c'");
  await device.database.run(`UPDATE records_v3 SET ${damage} WHERE id='a'`);
  const row = () => device.database.query("SELECT * FROM records_v3 WHERE id='a'");
  const before = await row();

  const { store } = (await device.start()).readings.repository;
  const payloads = () => [...store.loadedRecords(scope)].map(([id, { payload }]) => [id, payload]);
  expect(payloads()).toEqual([
    ['b', { body: 'b' }],
    ['c', {}],
  ]);
  // Reading the damaged row again by its id must neither bring it in nor push out "b".
  await store.reloadRecords(scope, ['a', 'b']);
  expect(store.loadedRecords(scope).size).toBe(2);
  expect(await row()).toEqual(before);

  await commit(store, note('b'));
  // A queued change that cannot be read must not stop the page either, and the server's copy of
  // "a" takes the place of the damaged one.
  await device.database.run("UPDATE records_v3_outbox SET overlay='{'");
  await applyPulledPage(store, scope, [note('a', { revision: 2 })], '1');
  expect(store.loadedRecordInScope(scope, 'a')).toMatchObject({ revision: 2 });
});

test('a record with a number that no date can hold is unreadable', () => {
  // The numbers are written as JSON text, since 1e999 is parsed as Infinity, which JSON.stringify
  // could not have written.
  const json = (createdAt: string) =>
    JSON.parse(`{"id":"a","kind":"note","createdAt":${createdAt}}`);
  // 8.64e15 milliseconds is the last time a Date can hold, so the limit itself is still readable.
  expect(recordFromJson(json('8.64e15')).occurredAt).toBe(8.64e15);
  for (const time of ['1e999', '-1e999', '1e18', '"1"'])
    expect(() => recordFromJson(json(time))).toThrow(TypeError);
});

test('an intent that has moved on is not written over', async () => {
  const store = await openStore();
  const intent = { id: 'i', state: 'accepted', jobId: 'j' };
  expect(await putIntentGuarded(store, scope, intent)).toBe(true);
  const late = { ...intent, state: 'cancelled' };
  const expectedValues = { jobId: 'j' };
  const put = (expectedState: string, isFree = true) =>
    putIntentGuarded(store, scope, late, { expectedState, expectedValues, isFree: () => isFree });
  // The first put expects a state that the intent is not in; the second expects the right one but
  // is told that it is not free. Either is enough to refuse the write.
  expect([await put('queued'), await put('accepted', false)]).toEqual([false, false]);
  expect(await getIntent(store, scope, 'i')).toEqual(intent);
  expect(await put('accepted')).toBe(true);
  expect(await getIntent(store, scope, 'i')).toEqual(late);
});

test.each([
  ['dropped', ['DROP TABLE records_v3_search']],
  ['emptied', ['DELETE FROM records_v3_search_data']],
  // It shows when the table is opened again.
  ['unreadable', ['DELETE FROM records_v3_search_config', 'PRAGMA writable_schema=RESET']],
])(
  'a search table that was %s fails no change, and the next start makes it anew',
  async (_, damage) => {
    const device = await memoryDevice();
    const { readings } = await device.start();
    const { store } = readings.repository;
    // Stored while the search table is still whole, so that the rebuilt one has to take in a
    // record from before the damage as well as one from after it.
    await store.putRecordRow('guest', note('b'));
    for (const sql of damage) await device.database.query(sql);
    // The record must be written although its search entry cannot be.
    await store.putRecordRow('guest', note('a'));
    expect(store.loadedRecordInScope('guest', 'a')).toBeDefined();
    // The version is dropped some time after the write has returned, hence the polling.
    await expect.poll(() => getMeta(device.database, '', 'fts_version')).toBeUndefined();
    await device.start();
    expect(await countRows(device.database, 'records_v3_search')).toBe(2);
  },
);
