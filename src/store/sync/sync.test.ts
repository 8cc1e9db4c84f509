/*
 * Tests syncing from end to end, with devices from a fixture whose backend can be told to
 * misbehave. One device changes readings, notes, marks or photos, passes carry them over, and the
 * test compares what the devices show and whether the engine's status is `well`. Trouble comes in
 * through `backend.switches`, through a replaced `http.send`, or by stopping an engine, which
 * keeps changes queued until the next sign-in. So the calls to `pass` and `exchange` decide what
 * meets what, and their order matters.
 */
import { expect, test, vi } from 'vitest';
import { sha256Hex } from '#base/digests.ts';
import { patience } from '#base/patience.fixture.ts';
import { findAssetBySha256 } from '../photos/asset-files.ts';
import { castOn } from '../stores.fixture.ts';
import {
  addPhoto,
  type SyncedDevice,
  syncedDevices,
  twoDevices,
} from './synced-devices.fixture.ts';

vi.spyOn(console, 'warn').mockImplementation(() => {});

const sign = castOn(3);
const shelfOf = ({ readings }: SyncedDevice) => readings.shelfSigns.map(({ id }) => id);
/**
 * Used with `toMatchObject`, so the time of the last sync, which differs from run to run, doesn't
 * have to be named.
 */
const well = { phase: 'idle', queued: 0, conflicts: 0 };

test('what is kept on one device stands on the other', async () => {
  const { a, b, exchange } = await twoDevices();
  await a.readings.restoreSignEntry(sign);
  await a.readings.saveSignNote(sign.id, '雨停了');
  await a.readings.setEntryTitle(sign.id, 'Rain');
  const [action] = sign.content.actions;
  await a.readings.toggleSignAction(sign.id, action!.id);
  await exchange();
  expect(a.engine.status.value).toMatchObject(well);
  expect(shelfOf(b)).toEqual([sign.id]);
  expect(b.readings.entryNoteBody(sign.id)).toBe('雨停了');
  expect(b.readings.customEntryTitle(sign.id)).toBe('Rain');
  expect(b.readings.actionCompletion(sign.id, action!.id).completed).toBe(true);

  // Taking the card off the shelf and clearing what was on it are two calls; the checks on A below
  // need both.
  await b.readings.removeSignFromShelf(sign.id);
  await b.readings.purgeSignUserData(sign.id);
  await b.pass();
  await a.pass();
  expect(shelfOf(a)).toEqual([]);
  expect(a.readings.entryNoteBody(sign.id)).toBe('');
  expect(b.engine.status.value).toMatchObject(well);
});

test('a pass with nothing to do writes the time alone, and no screen looks anew', async () => {
  const { a, exchange } = await twoDevices();
  await a.readings.restoreSignEntry(sign);
  await exchange();
  const { revision } = a.allReadings.repository.store;
  const writes = async () => {
    // SQLite counts here the rows written over this connection since it was opened. Reading
    // doesn't raise the count, so a growth of 1 means that the pass wrote a single row.
    const [row] = await a.database.query('SELECT total_changes() AS count');
    return Number(row!.count);
  };
  const [writesBefore, revisionBefore] = [await writes(), revision.value];
  await a.pass();
  expect(await writes()).toBe(writesBefore + 1);
  expect(revision.value).toBe(revisionBefore);
});

test('a pass that sent something fetches what others changed meanwhile', async () => {
  const { a } = await twoDevices();
  a.engine.stop();
  await a.readings.restoreSignEntry(sign);
  await a.signIn();
  // Emptied in place, because the device goes on adding its calls to this same array; the
  // sign-in's own requests are thereby left out.
  a.asked.length = 0;
  await a.pass();
  const changes = 'GET /api/v3/records/changes';
  // The first pull comes before the sending, and the second one is there only because something
  // was sent.
  expect(a.asked).toEqual([changes, 'POST /api/v3/records/commands', changes]);
});

test('a photo comes to the other device as it was, and only when it is wanted', async () => {
  const { a, b, backend, exchange } = await twoDevices();
  await a.readings.restoreSignEntry(sign);
  backend.switches.uploadTime!.value = 'endsHalfWay';
  const { photoId } = await addPhoto(a, sign.id);
  await exchange();
  expect(a.engine.status.value).toMatchObject(well);
  expect(b.readings.signPhotoRefs(sign.id)).toMatchObject([{ photoId }]);
  const { signPhotos } = b.members;
  // The state is `synced` although B has no file yet: it says that the server has the photo, and
  // the next check shows that nothing was fetched.
  expect(signPhotos.stateOf(photoId)).toBe('synced');
  expect(b.asked.filter((call) => call.startsWith('GET /api/v3/media'))).toEqual([]);

  // Two calls at once for the same photo: only one of them reports that it brought the file, and
  // sorting makes the check independent of which.
  const twice = [photoId, photoId].map((id) => signPhotos.fetchSignPhotoIfMissing(id));
  expect((await Promise.all(twice)).toSorted()).toEqual([false, true]);
  const file = await b.allReadings.photos.signPhotoFileIfExists({ photoId });
  // A photo's id is the SHA-256 of its bytes, so equal digests prove that the file arrived
  // unchanged.
  expect(sha256Hex(new Uint8Array(await file!.arrayBuffer()))).toBe(photoId);

  await b.readings.removeSignPhoto(sign.id, { photoId });
  await exchange();
  // After this round A has had a pass later than the one in which B sent the removal, whichever of
  // them goes first in an exchange.
  await exchange();
  expect(a.readings.signPhotoRefs(sign.id)).toEqual([]);
});

test('a photo that is removed while it comes leaves no file', async () => {
  const { a, b, exchange } = await twoDevices();
  await a.readings.restoreSignEntry(sign);
  const { photoId } = await addPhoto(a, sign.id, 50);
  await exchange();
  const { send } = b.http;
  vi.spyOn(b.http, 'send').mockImplementation(async (request) => {
    const answer = await send(request);
    // The photo is taken off after its bytes have come but before the fetch gets to see them, the
    // last moment at which a file could still be written for a photo that is gone.
    if (request.url.includes('/media/')) await b.readings.removeSignPhoto(sign.id, { photoId });
    return answer;
  });
  expect(await b.members.signPhotos.fetchSignPhotoIfMissing(photoId)).toBe(false);
  expect(await b.allReadings.photos.signPhotoFileIfExists({ photoId })).toBeUndefined();
});

/** One that another device has added, while the backend can't be reached. */
async function unreachablePhoto() {
  const { a, b, exchange } = await twoDevices();
  await a.readings.restoreSignEntry(sign);
  const { photoId } = await addPhoto(a, sign.id, 50);
  await exchange();
  // The outage begins only after the exchange, so B knows of the photo and lacks just its file.
  const outage = vi.spyOn(b.http, 'send').mockRejectedValue(new TypeError('Failed to fetch'));
  return { photoId, outage, ...b.members, ...b.platform.network };
}

test('of many photos a few come at a time, and the one that is opened before the others', async () => {
  const { a, b, exchange } = await twoDevices();
  await a.readings.restoreSignEntry(sign);
  await a.readings.restoreSignEntry(castOn(4));
  const ids: string[] = [];
  for (let place = 0; place < 8; place++) {
    const { photoId } = await addPhoto(a, place < 4 ? sign.id : castOn(4).id, 50 + place);
    ids.push(photoId);
  }
  await exchange();
  const { signPhotos } = b.members;
  const { send } = b.http;
  const asked: string[] = [];
  let answer = () => {};
  // Every request hangs on this promise until `answer` is called, so the length of `asked` shows
  // how many are let out at once.
  const answering = new Promise<void>((resolve) => {
    answer = resolve;
  });
  vi.spyOn(b.http, 'send').mockImplementation(async (request) => {
    asked.push(request.url);
    await answering;
    return send(request);
  });
  const coming = ids.map((id) => signPhotos.fetchSignPhotoIfMissing(id));
  // All eight count as `downloading`, also those whose request hasn't gone out. Waiting for this
  // makes sure that they are all lined up before one is moved ahead.
  await vi.waitFor(
    () =>
      expect(new Set(ids.map((id) => signPhotos.stateOf(id)))).toEqual(new Set(['downloading'])),
    patience,
  );
  // The sixth photo lies beyond the four that go out first; one of those would prove nothing about
  // being moved ahead.
  const opened = ids[5]!;
  void signPhotos.retry(opened);
  await vi.waitFor(() => expect(asked).toHaveLength(4), patience);
  answer();
  expect(await Promise.all(coming)).toEqual(ids.map(() => true));
  const records = b.allReadings.repository.store.loadedRecords(b.readings.scope);
  // Index 4 is the first request after the four that were already under way. The address names the
  // asset's own id, not the digest, so it has to be looked up in the records.
  expect(asked[4]).toContain(findAssetBySha256(records, opened)!.id);
});

test('a photo that didn’t come for want of a network is asked for again when there is one', async () => {
  const { signPhotos, photoId, outage, isThere } = await unreachablePhoto();
  isThere.value = false;
  expect(await signPhotos.fetchSignPhotoIfMissing(photoId)).toBe(false);
  outage.mockRestore();
  // The backend answers again, but the device still counts as without a network, so the photo
  // isn't fetched.
  expect(await signPhotos.fetchSignPhotoIfMissing(photoId)).toBe(false);
  const asking = new Promise<boolean>((resolve) => {
    // The listener has to stand before the network returns below, or the change of `revision` that
    // calls for a new try would be missed.
    signPhotos.revision.listen(() => resolve(signPhotos.fetchSignPhotoIfMissing(photoId)));
  });
  isThere.value = true;
  expect(await asking).toBe(true);
});

test('a photo that didn’t come is asked for again after a rest, however the clock goes', async () => {
  const { signPhotos, photoId, outage } = await unreachablePhoto();
  // Only `setTimeout` is faked, so two minutes pass for the timers while the system clock hardly
  // moves. A rest that was measured by the clock would not be over.
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  expect(await signPhotos.fetchSignPhotoIfMissing(photoId)).toBe(false);
  outage.mockRestore();
  vi.advanceTimersByTime(120_000);
  // The real timers come back before the next fetch, so that nothing in it waits on a timer that
  // no longer moves.
  vi.useRealTimers();
  expect(await signPhotos.fetchSignPhotoIfMissing(photoId)).toBe(true);
});

test('a photo is no quarrel because some network answered with its own page', async () => {
  const { a } = await twoDevices();
  await a.readings.restoreSignEntry(sign);
  const { send } = a.http;
  // Status 200 with a page of HTML is what a network with a login page of its own gives. Only the
  // upload gets it; all other requests reach the backend.
  const page = { status: 200, header: () => 'text/html; charset=utf-8', body: new Uint8Array(9) };
  const hotel = vi.spyOn(a.http, 'send').mockImplementation(async (request) => {
    return request.method === 'PUT' ? page : send(request);
  });
  const { photoId } = await addPhoto(a, sign.id, 50);
  await a.pass();
  // Such an answer counts as being offline and not as a refusal, so the photo stays waiting and
  // goes out in the next pass.
  expect(a.engine.status.value).toMatchObject({ phase: 'offline', conflicts: 0 });
  hotel.mockRestore();
  await a.pass();
  expect(a.engine.status.value).toMatchObject(well);
  expect(a.members.signPhotos.stateOf(photoId)).toBe('synced');
});

test('a photo that is taken off before it was sent leaves no quarrel', async () => {
  const { a } = await twoDevices();
  await a.readings.restoreSignEntry(sign);
  const { photoId } = await addPhoto(a, sign.id, 10);
  // The upload and the removal are both settled by the single pass below, and nothing may be left
  // queued or in conflict.
  await a.readings.removeSignPhoto(sign.id, { photoId });
  await a.pass();
  expect(a.engine.status.value).toMatchObject(well);
});

test('marks that two devices set between their passes are no quarrel: the last one stays', async () => {
  const { a, b, exchange } = await twoDevices();
  const other = castOn(4);
  await a.readings.restoreSignEntry(sign);
  await a.readings.restoreSignEntry(other);
  await exchange();
  const [action] = sign.content.actions;
  b.engine.stop();
  for (const { readings } of [a, b]) {
    await readings.setSignFavorite(sign.id, true);
    // Both devices tick the same action. If the flip were sent instead of the state it led to, the
    // second would undo the first.
    await readings.toggleSignAction(sign.id, action!.id);
  }
  // On the other card a mark meets a removal. Unlike a note that the remover hadn't seen, the mark
  // doesn't bring the card back: only `sign` is left on both shelves.
  await a.readings.setSignFavorite(other.id, true);
  await b.readings.removeSignFromShelf(other.id);
  await a.pass();
  await b.signIn();
  await exchange();
  // What stood on the card that was washed away goes in a pass of its own.
  await exchange();
  for (const { engine, readings } of [a, b]) {
    expect(engine.status.value).toMatchObject(well);
    expect(readings.shelfSigns.map(({ id }) => id)).toEqual([sign.id]);
    expect(readings.isSignFavorite(sign.id)).toBe(true);
    expect(readings.actionCompletion(sign.id, action!.id).completed).toBe(true);
  }
});

test('a refused change is taken back, and those after it go out', async () => {
  const { a, b, backend, exchange } = await twoDevices();
  await a.readings.restoreSignEntry(sign);
  await a.readings.setEntryTitle(sign.id, 'Rain');
  await exchange();
  a.engine.stop();
  await a.readings.setEntryTitle(sign.id, 'Snow');
  await a.readings.saveSignNote(sign.id, 'after');
  await a.signIn();
  // The switch hits the next command to arrive, which is the title 'Snow', queued before the note.
  // The title falls back to 'Rain', the last one that the account took.
  backend.switches.nextCommand!.value = 'isRefused';
  await exchange();
  expect(a.readings.customEntryTitle(sign.id)).toBe('Rain');
  expect(b.readings.entryNoteBody(sign.id)).toBe('after');
  // A refused change no longer counts as queued; it is counted as a conflict and leaves the engine
  // in `error`.
  expect(a.engine.status.value).toMatchObject({ phase: 'error', queued: 0, conflicts: 1 });
});

test.each([
  ['answers get lost', 'records', 'lost'],
  ['a record in each answer can’t be read', 'unreadableRecord', 'inAnswers'],
  ['a record in each page can’t be read', 'unreadableRecord', 'inPages'],
  ['the first answer is of a word that nobody knows', 'nextCommand', 'isUnknown'],
])('while %s, everything arrives once', async (_, name, value) => {
  // Each row of the table names a switch of the backend and the value that turns its trouble on;
  // it stays set through all passes below.
  const { a, b, backend } = await twoDevices();
  backend.switches[name]!.value = value;
  const signs = [1, 2, 3, 4, 5].map(castOn);
  for (const each of signs) {
    await a.readings.restoreSignEntry(each);
    await a.readings.saveSignNote(each.id, each.id);
  }
  // Far more passes than an undisturbed device would need, since a lost or unreadable answer
  // leaves work for a later one.
  for (let pass = 0; pass < 12; pass++) await a.pass();
  await b.pass();
  expect(a.engine.status.value).toMatchObject(well);
  // The shelf shows the latest card first, so the order in which the signs were kept comes out
  // reversed.
  expect(shelfOf(b)).toEqual(signs.map(({ id }) => id).reverse());
  expect(signs.map(({ id }) => b.readings.entryNoteBody(id))).toEqual(signs.map(({ id }) => id));
  const notes = [...b.allReadings.repository.store.loadedRecords(b.readings.scope).values()];
  // Five notes for five signs: commands whose answer was lost and that were sent again haven't
  // made a second record.
  expect(notes.filter(({ kind }) => kind === 'note')).toHaveLength(signs.length);
});

test('what a guest kept goes to the first account that signs in, and to no other', async () => {
  const { backend, device } = syncedDevices();
  const [a, b] = [await device(), await device()];
  const signs = [1, 2, 3].map(castOn);
  for (const each of signs) await a.readings.restoreSignEntry(each);
  await a.readings.saveSignNote(signs[0]!.id, 'of a guest');
  const { photoId } = await addPhoto(a, signs[1]!.id, 50);
  await a.signIn();
  await b.signIn();
  // A passes twice so that all it kept as a guest, the photo included, is in the account before B
  // pulls.
  for (const each of [a, a, b]) await each.pass();
  expect(a.engine.status.value).toMatchObject(well);
  for (const each of [a, b]) {
    expect(shelfOf(each)).toEqual(signs.map(({ id }) => id).reverse());
    expect(each.readings.entryNoteBody(signs[0]!.id)).toBe('of a guest');
    expect(each.readings.signPhotoRefs(signs[1]!.id)).toMatchObject([{ photoId }]);
  }
  expect(await b.members.signPhotos.fetchSignPhotoIfMissing(photoId)).toBe(true);

  // The guest's cards went to the first account, so the shelf of the second one on this same
  // device is empty.
  await a.signIn('somebody-else');
  await a.pass();
  expect(shelfOf(a)).toEqual([]);
  await a.signIn();
  // With the records out of reach, the three cards can only come from what the device kept for the
  // first account.
  backend.switches.records!.value = 'down';
  await a.pass();
  expect(shelfOf(a)).toHaveLength(3);
  expect(a.engine.status.value.phase).toBe('error');
});

test('what is written on a card that was open before its reader signed in comes to the account', async () => {
  const a = await syncedDevices().device();
  await a.readings.restoreSignEntry(sign);
  // This holds on to the guest's readings, as an open card would. `a.readings` is read anew after
  // the sign-in, so the checks below look at the account while the writing went through the old
  // object.
  const onCard = a.readings;
  await a.signIn();
  await a.pass();
  await onCard.saveSignNote(sign.id, 'written late');
  await onCard.setSignFavorite(sign.id, true);
  await a.pass();
  expect(a.readings.entryNoteBody(sign.id)).toBe('written late');
  expect(a.readings.isSignFavorite(sign.id)).toBe(true);
});
