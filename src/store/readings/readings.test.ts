/*
 * Checks what becomes of kept signs when they are changed, washed away, brought back or read after
 * a restart. The tests that need storage begin on a new memory device, change readings through
 * `own` or directly in the store, then look at the shelf, the notes, the database or the queued
 * commands. Calling `device.start()` again builds a second set of readings over the same data, so
 * what that set shows was stored and not just remembered. Changes to readings run in turn, so
 * awaiting a later change also waits for earlier ones; work that nothing awaits has to be polled
 * for.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { sha256Hex } from '#base/digests.ts';
import { randomUuidV4 } from '#base/uuid.ts';
import { castingRequest } from '#signs/engine/casting-request.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { photoKey, type SignPhotoRef } from '../photos/photo-ref.ts';
import { newRecordEntity } from '../records/record-entity.ts';
import { castOn, memoryDevice, tablesWith } from '../stores.fixture.ts';
import { keepMadeUpReadings, madeUpReadings } from './made-up-readings.ts';
import { readAhead } from './read-ahead.ts';
import { idsWhenKept, keptIds } from './reading-ids.fixture.ts';
import { addSignPhoto, assetRecordId, setSignPhotos, signPhotoRefs } from './sign-photos.ts';
import { buildEntryPayload } from './sign-snapshot.ts';

/**
 * The id is one digit written 64 times, the length of a SHA-256 in hex, so it suits the `sha256`
 * field of an attachment as well. Use a single digit: 10 would give 128 characters.
 */
const photo = (digit: number): SignPhotoRef => ({ photoId: `${digit}`.repeat(64) });

/**
 * `own` is taken once, for the scope that is current at the start. It stays with that scope when a
 * test switches accounts, while `readings.current` follows the switch.
 */
async function openReadings() {
  const device = await memoryDevice();
  const { readings, settings } = await device.start();
  const commands = async () => {
    // Sorting by rowid gives the commands in the order in which they were queued, which the tests
    // compare exactly.
    const rows = await device.database.query(
      'SELECT command FROM records_v3_outbox ORDER BY rowid',
    );
    return rows.map(({ command }) => command);
  };
  return { device, readings, settings, commands, own: readings.current };
}

test.each(Object.entries(keptIds))('the ids never change: %s', (name, ids) => {
  expect(idsWhenKept(name)).toEqual(ids);
});

test('a reading has the date of the place where it was cast', () => {
  // Months count from 0 in `Date.UTC`, so this is 31 December 2025, 23:30 UTC. With 480 minutes
  // added it is 07:30 on 1 January 2026 at the place of the cast, hence the date expected below.
  const instantMs = Date.UTC(2025, 11, 31, 23, 30);
  const sign = SignEngine.compute(castingRequest({ instantMs, tzOffsetMinutes: 480 }));
  expect(buildEntryPayload(sign, sign.id, '')).toMatchObject({ displayDate: '2026-01-01' });
});

test('the same cast kept twice is one reading, and comes back to the shelf', async () => {
  const { own, commands } = await openReadings();
  const sign = castOn(1);
  await own.restoreSignEntry(sign);
  await own.restoreSignEntry(sign);
  expect(own.shelfSigns.map(({ id }) => id)).toEqual([sign.id]);
  expect(await own.removeSignFromShelf(sign.id)).toBe(true);
  // Once a guest has kept a sign, an empty shelf stays empty and the examples don't come back to
  // fill it.
  expect(own.shelfSignsOrSamples).toEqual([]);
  // Leaving the shelf hides the reading but doesn't delete it, so it still counts among the stored
  // ones.
  expect(own.storedSigns).toHaveLength(1);
  await own.restoreSignEntry(sign);
  expect(own.shelfSigns).toHaveLength(1);
  // Four changes queue three commands: the second keeping finds the reading already on the shelf
  // and adds none, then the removal and the return are one update each.
  expect(await commands()).toEqual(['create_entry', 'update_entry', 'update_entry']);
});

test('a sign is kept and counts as kept, though the mark beside it could not be stored', async () => {
  const { own, readings } = await openReadings();
  // One call fails and later ones work again. The failure must not reach the caller, or the
  // awaited `restoreSignEntry` would reject and end the test.
  vi.spyOn(readings.items, 'setItemValues').mockRejectedValueOnce(new Error('full'));
  await own.restoreSignEntry(castOn(1));
  expect(own.shelfSigns).toHaveLength(1);
});

test('a sign that older apps kept twice, in other words, goes and comes back as one', async () => {
  const { own, readings } = await openReadings();
  const { store } = readings.repository;
  const sign = castOn(1);
  // Both entries name the same sign but differ in id, fingerprint and snapshot, so nothing except
  // `signId` shows that they belong together. They go straight into the store, because keeping the
  // sign twice in the usual way would make a single entry.
  for (const id of ['one', 'two']) {
    const { instant } = SignEngine.toJson(sign.input);
    const entry = { signId: sign.id, signSnapshotId: `${id}-snapshot`, inputFingerprint: id };
    const records = [
      newRecordEntity({ id, kind: 'entry', payload: entry }, 1),
      newRecordEntity(
        { id: `${id}-snapshot`, kind: 'sign_snapshot', payload: { input: { instant } } },
        1,
      ),
    ];
    await store.writeRecords('guest', ({ put }) => put(records));
  }
  await own.saveSignNote(sign.id, 'From long ago');
  await own.removeSignFromShelf(sign.id);
  // The removal has to hide both entries; if it hid just one, the other would still put the sign
  // on the shelf.
  expect(own.shelfSigns).toEqual([]);
  await own.restoreRemovedSign(sign);
  expect(own.shelfSigns).toHaveLength(1);
  expect(own.entryNoteBody(sign.id)).toBe('From long ago');
});

test('a few signs of many are given without computing the others', async () => {
  const { readings, device } = await openReadings();
  await keepMadeUpReadings(readings.repository.store, 'guest', madeUpReadings({ count: 60 }));
  // Starting again gives readings that have computed nothing yet, so the calls counted below come
  // from the questions asked here.
  const own = (await device.start()).readings.current;
  const compute = vi.spyOn(SignEngine, 'compute');
  const newest = own.newestOwnSigns(3);
  // The limit is the moment of the third newest sign itself. As the result must equal all three, a
  // sign cast exactly at the limit is included.
  const since = own.ownSignsSince(newest[2]!.input.instantMs);
  expect(own.ownSignCount).toBe(60);
  expect(own.hasOwnSigns).toBe(true);
  // Read while calls are still being counted, so the number of hexagrams, too, has to be found
  // without computing all 60 signs.
  const { ownHexagramCount } = own;
  // With those of the three examples.
  expect(compute.mock.calls.length).toBeLessThanOrEqual(6);
  // The count has been checked by now, and the full shelf read next may compute as many signs as
  // it needs.
  compute.mockRestore();
  // A reading may have no changed hexagram; the `?? []` below drops that gap before the distinct
  // numbers are counted.
  const hexagrams = own.shelfSigns.flatMap(({ reading }) => [reading.primary, reading.changed]);
  expect(ownHexagramCount).toBe(new Set(hexagrams.flatMap((each) => each?.number ?? [])).size);
  expect(newest).toEqual(own.shelfSigns.slice(0, 3));
  expect(since).toEqual(newest);
});

test('all signs get computed, however short the time for each few of them', async () => {
  const { readings, device } = await openReadings();
  await keepMadeUpReadings(readings.repository.store, 'guest', madeUpReadings({ count: 100 }));
  const { repository } = (await device.start()).readings;
  const compute = vi.spyOn(SignEngine, 'compute');
  // Zero calls count as a tenth as well, so each slice begins when its time is already said to be
  // up. It must compute one sign regardless, or the work would never get ahead.
  const isTenth = () => compute.mock.calls.length % 10 === 0;
  const slices = Array.from({ length: 11 }, () =>
    repository.computeAhead('guest', () => !isTenth()),
  );
  // Slices one to nine stop at 10, 20 and so on up to 90 computed signs and report that more is
  // left. The tenth reaches 100 and reports the end, and the eleventh finds nothing to do.
  expect(slices).toEqual([...Array(9).fill(false), true, true]);
  expect(compute).toHaveBeenCalledTimes(100);
  // Another library makes the computed signs out of date, so work begins again: with no time at
  // all one sign is computed, the 101st call, and the answer is false because others remain.
  repository.libraries.value = { library: {} as never };
  expect(repository.computeAhead('guest', () => false)).toBe(false);
  expect(compute).toHaveBeenCalledTimes(101);
  compute.mockRestore();
});

test('changes made at the same moment all stay', async () => {
  const { own } = await openReadings();
  const sign = castOn(1);
  // None of these waits for another, yet the later ones need the entry that the first creates.
  // They take effect in the order of the calls, which is why the note ends as "Second".
  await Promise.all([
    own.restoreSignEntry(sign),
    own.setSignFavorite(sign.id, true),
    own.setEntryTitle(sign.id, 'To the sea'),
    own.setSignHeading(sign.id, -90),
    own.saveSignNote(sign.id, 'First'),
    own.saveSignNote(sign.id, 'Second'),
  ]);
  expect(own.isSignFavorite(sign.id)).toBe(true);
  expect(own.customEntryTitle(sign.id)).toBe('To the sea');
  expect(own.entryNoteBody(sign.id)).toBe('Second');
  await own.setEntryTitle(sign.id, undefined);
  expect(own.customEntryTitle(sign.id)).toBeUndefined();
});

test('a new guest finds examples, and touching one makes it their own', async () => {
  const { own, device } = await openReadings();
  const [first, second, third] = own.shelfSignsOrSamples;
  expect(await own.removeSignFromShelf(first!.id)).toBe(true);
  expect(own.shelfSignsOrSamples).toEqual([second, third]);
  await own.restoreRemovedSign(first!);
  expect(own.shelfSignsOrSamples).toEqual([first, second, third]);

  await own.saveSignNote(second!.id, 'Mine now');
  // The others have gone with that; on a card that is still open one can be washed away.
  expect(await own.removeSignFromShelf(third!.id)).toBe(true);
  // Asks a new start, so the answer comes from what was stored and not from the card that was open
  // before.
  const { readings } = await device.start();
  expect(readings.current.shelfSignsOrSamples.map(({ id }) => id)).toEqual([second!.id]);
  // An example with a note is kept and stands on the shelf, but it doesn't count as a sign of the
  // guest's own. The shelf and this flag can therefore differ.
  expect(readings.current.hasOwnSigns).toBe(false);
});

test('an action is done, opened again and done anew', async () => {
  const { own, commands } = await openReadings();
  const sign = castOn(1);
  const key = sign.content.actions[0]!.id;
  await own.restoreSignEntry(sign);
  const states: boolean[] = [];
  for (const _ of [1, 2, 3]) {
    await own.toggleSignAction(sign.id, key);
    states.push(own.actionCompletion(sign.id, key).completed);
  }
  expect(states).toEqual([true, false, true]);
  // The first toggle queues two commands, since the action has to be adopted before it can be
  // completed. The later toggles find it adopted and queue one each.
  expect(await commands()).toEqual([
    'create_entry',
    'adopt_action',
    'complete_action',
    'reopen_action',
    'complete_action',
  ]);
});

test('an action that was done in an older app is still done, and can be opened again', async () => {
  const { own, readings } = await openReadings();
  const sign = castOn(1);
  const [first, second] = sign.content.actions;
  await own.restoreSignEntry(sign);
  const { store } = readings.repository;
  const entryId = readings.repository.entryBySignId('guest', sign.id)!.id;
  // The payload below names the reading but not which of its actions was done. That link lies in
  // this id alone, a hash over the sign's id and the action's id, so the exact form of the text
  // matters.
  const id = `legacy-action:${sha256Hex(`${sign.id}:${first!.id}`)}`;
  const payload = { entryId, origin: 'sign', state: 'completed', completedAt: 5 };
  await store.writeRecords('guest', ({ put }) =>
    put([newRecordEntity({ id, kind: 'action', payload }, 5)]),
  );
  const done = () =>
    [first, second].map((action) => own.actionCompletion(sign.id, action!.id).completed);
  expect(done()).toEqual([true, false]);
  // The second action has no such record and is toggled first, to show that completing it leaves
  // the first as it was until its own toggle.
  await own.toggleSignAction(sign.id, second!.id);
  await own.toggleSignAction(sign.id, first!.id);
  expect(done()).toEqual([false, true]);
});

/**
 * Gives a sign with a note and a completed action, and a `state` that reads both anew at each
 * call: `['A note', true]` while they are kept, `['', false]` once purged. It can be given other
 * readings, such as those of the next start.
 */
async function filledReading(own: Awaited<ReturnType<typeof openReadings>>['own'], day: number) {
  const sign = castOn(day);
  const key = sign.content.actions[0]!.id;
  await own.restoreSignEntry(sign);
  await own.saveSignNote(sign.id, 'A note');
  await own.toggleSignAction(sign.id, key);
  const state = (readings = own) => [
    readings.entryNoteBody(sign.id),
    readings.actionCompletion(sign.id, key).completed,
  ];
  return { sign, state };
}

test('only the last removal can be undone, and it belongs to its account', async () => {
  const { own, readings, settings } = await openReadings();
  const one = await filledReading(own, 1);
  const two = await filledReading(own, 2);
  expect(await readings.washSignFromShelf(one.sign)).toBe(true);
  expect(await readings.washSignFromShelf(two.sign)).toBe(true);

  // The pending removal remembers whose readings it came from, so the undo below puts the sign
  // back on the guest's shelf although an account is current.
  settings.setCurrentScope('acct-7');
  expect(readings.current.shelfSignsOrSamples).toEqual([]);
  expect(await readings.undoSignRemoval()).toBe(two.sign);
  expect(await readings.undoSignRemoval()).toBeUndefined();
  expect(own.shelfSigns.map(({ id }) => id)).toEqual([two.sign.id]);
  expect(two.state()).toEqual(['A note', true]);
  // Washing the second sign away purges the first, but not until a timer of 900 ms has run.
  // Nothing awaits that purge, so the state is polled.
  await expect.poll(one.state).toEqual(['', false]);
});

test('where nothing may be written, every change says so and nothing changes', async () => {
  const { own, readings, settings } = await openReadings();
  const { sign, state } = await filledReading(own, 1);
  readings.repository.store.readOnlyScopes.add('guest');
  expect(settings.isScopeBlocked()).toBe(true);
  // Functions and not promises: each change starts when the loop reaches it, so its rejection is
  // awaited at once and doesn't go unhandled behind an earlier one.
  const changes = [
    () => readings.washSignFromShelf(sign),
    () => own.saveSignNote(sign.id, 'Another'),
    () => own.toggleSignAction(sign.id, sign.content.actions[0]!.id),
    () => own.addSignPhoto(sign.id, new Blob()),
    () => own.restoreSignEntry(castOn(2)),
  ];
  for (const change of changes) await expect(change()).rejects.toMatchObject({ code: 'read_only' });
  // `washSignFromShelf` offers the removal before it knows whether hiding works, and has to
  // withdraw that offer when hiding fails.
  expect(readings.pendingRemoval.value).toBeUndefined();
  expect(own.shelfSigns).toHaveLength(1);
  expect(state()).toEqual(['A note', true]);
});

test('a note outlives the page on which it is typed, unless its sign has gone', async () => {
  const { own, readings, device } = await openReadings();
  const [first, second, third] = [1, 2, 3].map(castOn) as [SignResult, SignResult, SignResult];
  for (const sign of [first, second, third]) await own.restoreSignEntry(sign);
  own.holdNoteDraft(first.id, ' Half a sentence ');
  own.holdNoteDraft(second.id, 'Of no use');
  // A draft of nothing but spaces is given up without making a note, while the first draft is kept
  // without the spaces around it.
  own.holdNoteDraft(third.id, '   ');
  await readings.washSignFromShelf(second);

  const next = (await device.start()).readings.current;
  // Brought back on purpose, to show that the draft doesn't return with it. Awaiting this change
  // also lets the drafts of the last run be settled first, so the notes need no polling.
  await next.restoreSignEntry(second);
  const notes = [first, second, third].map(({ id }) => [
    next.entryNoteBody(id),
    next.noteDraft(id),
  ]);
  expect(notes).toEqual([
    ['Half a sentence', undefined],
    ['', undefined],
    ['', undefined],
  ]);
});

test('what can not be kept waits for another start', async () => {
  const { own, readings, device } = await openReadings();
  const sign = castOn(1);
  await own.restoreSignEntry(sign);
  own.holdNoteDraft(sign.id, 'Not lost');
  readings.repository.store.readOnlyScopes.add('guest');
  await expect(own.keepNoteDraft(sign.id)).rejects.toThrow();
  // A draft is let go once it has been kept; after a failure it must remain, or the text would be
  // lost.
  expect(own.noteDraft(sign.id)).toBe('Not lost');
  const next = (await device.start()).readings.current;
  // The new start isn't bound by the block set on the earlier store. It doesn't wait for drafts to
  // be kept, and no later change is awaited here, hence the polling.
  await expect.poll(() => next.entryNoteBody(sign.id)).toBe('Not lost');
});

test('a removal that the app did not live to finish is finished at the next start', async () => {
  const { own, readings, device } = await openReadings();
  const { sign, state } = await filledReading(own, 1);
  await readings.washSignFromShelf(sign);

  const next = (await device.start()).readings.current;
  // This has to come after the purge that the start began. Run before it, the sign would return
  // with its old note and then lose it.
  await next.restoreSignEntry(sign);
  expect(next.shelfSigns).toHaveLength(1);
  expect(state(next)).toEqual(['', false]);
});

test('a wiped account leaves nothing in memory', async () => {
  const { readings, settings, device } = await openReadings();
  // The switch comes before `current` is read; otherwise `own` would be the guest's readings.
  settings.setCurrentScope('acct-7');
  const own = readings.current;
  const { store } = readings.repository;
  const wanted = vi.fn();
  store.pushWanted.listen(wanted);
  const { sign } = await filledReading(own, 1);
  expect(wanted).toHaveBeenCalled();
  own.holdNoteDraft(sign.id, 'Half a');
  await readings.washSignFromShelf(sign);
  // Blocked after the removal, which would be refused otherwise. `forgetScope` must lift this
  // block along with the rest.
  store.readOnlyScopes.add('acct-7');
  // `forgetScope` clears memory but deletes no rows, so these go first; rows left behind could be
  // loaded again.
  for (const table of ['records', 'records_v3', 'records_v3_meta'])
    await device.database.run(`DELETE FROM ${table} WHERE scope='acct-7'`);

  readings.forgetScope('acct-7');
  expect(store.isScopeWritable('acct-7')).toBe(true);
  expect(readings.pendingRemoval.value).toBeUndefined();
  // Asks `readings.current` and not `own`, which was closed and dropped with the account; a new
  // object now stands for the scope.
  expect(readings.current.noteDraft(sign.id)).toBeUndefined();
  expect(readings.current.storedSigns).toEqual([]);
  await readings.current.restoreSignEntry(sign);
  expect(readings.current.entryNoteBody(sign.id)).toBe('');
});

test('a sign that was brought back and washed away again can be brought back once more, with all on it', async () => {
  const { readings } = await (await memoryDevice()).start();
  const own = readings.current;
  const sign = castOn(1);
  await own.restoreSignEntry(sign);
  // Just `setTimeout` is replaced, so the delayed purge runs when the test says so while promises
  // go on as usual.
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  await readings.washSignFromShelf(sign);
  await own.bringBackSign(sign);
  await own.saveSignNote(sign.id, 'Since then');
  // The first removal is still the pending one here, so this call sets a timer to purge it,
  // although sign and readings are the same as in the new removal.
  await readings.washSignFromShelf(sign);
  // 1000 ms is past the 900 ms of that timer. When it fires, it must see that the same sign is on
  // offer again and leave it alone, or the undo would bring back a sign without its note.
  vi.advanceTimersByTime(1000);
  await readings.undoSignRemoval();
  expect(own.entryNoteBody(sign.id)).toBe('Since then');
});

test('leaving the app makes a removal final', async () => {
  const { own, readings, device } = await openReadings();
  const { sign, state } = await filledReading(own, 1);
  await readings.washSignFromShelf(sign);
  // Pausing takes the pending removal at once, before the purge itself has finished, so an undo
  // right after it finds nothing.
  device.lifecycle.state.value = 'paused';
  expect(await readings.undoSignRemoval()).toBeUndefined();
  await own.restoreSignEntry(sign);
  expect(state()).toEqual(['', false]);
  expect(await tablesWith(device.database, 'A note')).toEqual([]);
});

test('a reading keeps more photos than it takes, and new ones come last', async () => {
  const { own, readings } = await openReadings();
  const { repository } = readings;
  const { store } = repository;
  const sign = castOn(1);
  await own.restoreSignEntry(sign);
  const keys = () => signPhotoRefs(repository, 'guest', sign.id).map(photoKey);
  const add = (digit: number) => addSignPhoto(repository, 'guest', sign.id, photo(digit));
  for (const digit of [1, 2, 3, 4]) expect(await add(digit)).toBe(true);
  // A reading takes four photos by `addSignPhoto`; the fifth is refused with false and not with an
  // error.
  expect(await add(5)).toBe(false);

  // Two more arrive from another device.
  const entryId = repository.activeEntryBySignId('guest', sign.id)!.id;
  for (const digit of [6, 7]) {
    const payload = { entryId, sha256: photo(digit).photoId, position: digit };
    // Written as a bare record, past the limit of four, so the reading now has six photos. Their
    // positions 6 and 7 place them behind the others.
    await store.putRecordRow(
      'guest',
      newRecordEntity({ id: randomUuidV4(), kind: 'attachment', payload }, store.now()),
    );
  }
  await own.removeSignPhoto(sign.id, photo(2));
  expect(keys()).toEqual([1, 3, 4, 6, 7].map((digit) => photoKey(photo(digit))));

  // The list says which photos stay, not how they are ordered: 1, 4 and 6 go, 3 and 7 keep their
  // old order, and 8 is new and comes last.
  await setSignPhotos(repository, 'guest', sign.id, [photo(7), photo(3), photo(8)]);
  expect(keys()).toEqual([3, 7, 8].map((digit) => photoKey(photo(digit))));
});

test('what was read ahead of a sign is read anew once any of it changes', async () => {
  const { own, readings } = await openReadings();
  const { repository } = readings;
  const { store } = repository;
  await own.restoreSignEntry(castOn(1));
  const sign = own.shelfSigns[0]!;
  const key = sign.content.actions[0]!.id;
  await own.saveSignNote(sign.id, 'Rain');
  await own.toggleSignAction(sign.id, key);
  await addSignPhoto(repository, 'guest', sign.id, photo(1));
  const read = () => ({
    note: own.entryNoteBody(sign.id),
    widths: own.signPhotoRefs(sign.id).map(({ width }) => width),
    done: own.completedActions(sign).map(({ action }) => action.id),
  });
  // With no time left the work reports that it isn't through; the next call has time and finishes.
  expect(readAhead(repository, 'guest', () => false)).toBe(false);
  expect(readAhead(repository, 'guest', () => true)).toBe(true);
  expect(read()).toEqual({ note: 'Rain', widths: [undefined], done: [key] });

  const assetId = assetRecordId('guest', photo(1).photoId!);
  const asset = store.loadedRecordInScope('guest', assetId)!;
  // The width stands in the record of the photo's asset, not in one of the reading's own. A change
  // there must still reach what was read ahead. The payload is replaced whole, so its other fields
  // are copied.
  await store.putRecordRow('guest', { ...asset, payload: { ...asset.payload, width: 640 } });
  expect(read()).toEqual({ note: 'Rain', widths: [640], done: [key] });
  await own.saveSignNote(sign.id, 'Snow');
  expect(read()).toEqual({ note: 'Snow', widths: [640], done: [key] });
  await own.toggleSignAction(sign.id, key);
  expect(read()).toEqual({ note: 'Snow', widths: [640], done: [] });
});

test('a photo that names any other file is missing, and takes no file along', async () => {
  const { own, readings } = await openReadings();
  const { repository, photos } = readings;
  const sign = castOn(1);
  await own.restoreSignEntry(sign);
  const paths = ['sign_photos/../tessavel_local.db', '/etc/passwd', 'sign_photos/a.jpg'];
  for (const storedPath of paths) await addSignPhoto(repository, 'guest', sign.id, { storedPath });
  const [first] = own.signPhotoRefs(sign.id);
  expect(first).toEqual({ storedPath: paths[0] });
  expect(await photos.signPhotoFileIfExists(first!)).toBeUndefined();
  await own.removeSignPhoto(sign.id, first!);
  // These photos have a path and no id, so the path has to tell them apart: removing one leaves
  // the other two.
  expect(own.signPhotoRefs(sign.id)).toHaveLength(2);
});
