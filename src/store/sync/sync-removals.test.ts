/*
 * Plays out on two devices of one account what becomes of a card when one of them washes it away
 * and the other may have written on it meanwhile. `withCard` gives each test the same start and
 * the helpers; the test then decides who passes when, by stopping an engine, signing in again or
 * calling `pass` by hand. Most tests end in `onBoth`, which lets the devices settle and demands
 * that they show the same. The order of the passes is what tells one case from the next, so moving
 * a single call changes what is tested.
 */
import { expect, test, vi } from 'vitest';
import { listUnderWay } from '../records/under-way.ts';
import { castOn, tablesWith } from '../stores.fixture.ts';
import { addPhoto, type SyncedDevice, twoDevices } from './synced-devices.fixture.ts';

vi.spyOn(console, 'warn').mockImplementation(() => {});

const sign = castOn(3);
const [action] = sign.content.actions;

/** A card with a note and a tick, which both devices have. */
async function withCard() {
  const devices = await twoDevices();
  const { a, b, exchange } = devices;
  await a.readings.restoreSignEntry(sign);
  await a.readings.saveSignNote(sign.id, 'of both');
  await a.readings.toggleSignAction(sign.id, action!.id);
  await exchange();
  // The listeners are added only once the card stands on both devices, so `told` counts what the
  // test itself causes, as a pair of A and B.
  const returned = [a, b].map(({ allReadings }) => {
    const tell = vi.fn();
    allReadings.returned.listen(tell);
    return tell;
  });
  const told = () => returned.map((tell) => tell.mock.calls.length);
  const shown = ({ readings }: SyncedDevice) => ({
    isOnShelf: readings.shelfSigns.length === 1,
    note: readings.entryNoteBody(sign.id),
    isDone: readings.actionCompletion(sign.id, action!.id).completed,
  });
  /** What both show: it is the same. */
  const onBoth = async () => {
    // One exchange may not be enough: what a device learns in the first can give it something to
    // send in the second.
    for (let times = 0; times < 2; times++) await exchange();
    expect(shown(a)).toEqual(shown(b));
    return shown(a);
  };
  const washAway = async ({ allReadings }: SyncedDevice) => {
    // The wash alone leaves the removal pending, and the flush ends it at once. Tests about a
    // removal that is cut short call the wash without the flush.
    await allReadings.washSignFromShelf(sign);
    await allReadings.flushPendingSignPurge();
  };
  return { ...devices, told, onBoth, washAway };
}

const whole = { isOnShelf: true, isDone: true };

test('of a card that was washed away no wording is left, and of the others all are', async () => {
  const { a, b, exchange, washAway } = await withCard();
  await b.readings.saveSignNote(sign.id, 'of both, and of B');
  await a.readings.restoreSignEntry(castOn(4));
  for (const words of ['first', 'then']) await a.readings.saveSignNote(castOn(4).id, words);
  await exchange();
  await washAway(a);
  for (let times = 0; times < 2; times++) await exchange();
  for (const { database } of [a, b]) expect(await tablesWith(database, 'of both')).toEqual([]);
  // The overwritten wording of the other card still stands among the revisions: clearing is bound
  // to the card that was washed away.
  expect(await tablesWith(a.database, 'first')).toEqual(['records_v3_revisions']);
});

test('what somebody wrote before they could know of a removal brings the card back', async () => {
  const { a, b, told, onBoth, washAway } = await withCard();
  // With its engine stopped B keeps the note to itself, so A's removal reaches the account first.
  b.engine.stop();
  await b.readings.saveSignNote(sign.id, 'of both, and of B');
  await washAway(a);
  await a.pass();
  await a.pass();
  expect(a.readings.entryNoteBody(sign.id)).toBe('');
  await b.signIn();
  expect(await onBoth()).toMatchObject({ isOnShelf: true, note: 'of both, and of B' });
  // Only the device on which the removal meets the unseen wording is told: here B, which signs in
  // with its note unsent. When the removal comes late it is A.
  expect(told()).toEqual([0, 1]);
});

test.each(['before', 'after'])(
  'a photo that its remover hadn’t seen brings the card back, though it came %s the removal',
  async (time) => {
    const { a, b, onBoth, washAway } = await withCard();
    // The photo is always B's and the removal A's. For `before`, B is early and A is stopped, so
    // the photo is in the account when the removal comes; for `after` it is the other way round.
    const [early, late] = time === 'before' ? [b, a] : [a, b];
    late.engine.stop();
    const { photoId } = await addPhoto(b, sign.id, 50);
    await washAway(a);
    // Once all of it has arrived, whoever was early has nothing left to watch over.
    for (let times = 0; times < 3; times++) await early.pass();
    await late.signIn();
    expect(await onBoth()).toMatchObject({ isOnShelf: true });
    for (const { readings } of [a, b])
      expect(readings.signPhotoRefs(sign.id)).toMatchObject([{ photoId }]);
  },
);

test('what has come but isn’t on the screen yet was not seen by who removes its card', async () => {
  const { a, b, onBoth, washAway } = await withCard();
  await b.readings.saveSignNote(sign.id, 'of B alone');
  await b.pass();
  expect(a.readings.entryNoteBody(sign.id)).toBe('of both');
  const { repository } = a.allReadings;
  const getReady = repository.getReady.bind(repository);
  // This puts the wash right behind `getReady`: B's note has come in by then, but A last saw 'of
  // both'. It is bound because it is called without its object, and mocked once so that later
  // passes run as usual.
  vi.spyOn(repository, 'getReady').mockImplementationOnce(async (...news) => {
    await getReady(...news);
    await washAway(a);
  });
  await a.pass();
  expect(await onBoth()).toMatchObject({ isOnShelf: true, note: 'of B alone' });
});

test('what is written again while a pull runs is watched over as well', async () => {
  const { b } = await withCard();
  b.engine.stop();
  await b.readings.saveSignNote(sign.id, 'first of B');
  await b.signIn();
  const { send } = b.http;
  let pulls = 0;
  vi.spyOn(b.http, 'send').mockImplementation(async (request) => {
    // The first pull and the sending of 'first of B' go through. The second note is written during
    // the second pull, and from then on sending fails, so that note can't leave the list by being
    // sent.
    if (request.method === 'POST' && pulls > 1) throw new TypeError('Failed to fetch');
    if (request.method === 'GET') pulls += 1;
    if (request.method === 'GET' && pulls === 2)
      await b.readings.saveSignNote(sign.id, 'second of B');
    return send(request);
  });
  await b.pass();
  const watched = await listUnderWay(b.database, b.readings.scope);
  expect(watched.map(({ text }) => text)).toEqual(['second of B']);
});

test('a removal that comes late leaves what was written meanwhile', async () => {
  const { a, b, told, onBoth, washAway } = await withCard();
  a.engine.stop();
  await washAway(a);
  await b.readings.saveSignNote(sign.id, 'of both, and of B');
  await b.pass();
  await a.signIn();
  // The tick stays too, though A had seen it: a card that comes back this way keeps more than the
  // unseen note.
  expect(await onBoth()).toEqual({ ...whole, note: 'of both, and of B' });
  expect(told()).toEqual([1, 0]);
});

test('a removal that was refused at first takes no more than its remover saw', async () => {
  const { a, b, backend, onBoth, washAway } = await withCard();
  const { send } = a.http;
  let isLost = true;
  const clearing = vi.spyOn(a.http, 'send').mockImplementation(async (request) => {
    // The clearing of the note is known by its command name in the body. It is first lost, so that
    // it still waits while B brings the card back, and then refused on its first arrival.
    const isClearing = String(request.body).includes('edit_note');
    if (isClearing && isLost) throw new TypeError('Failed to fetch');
    if (isClearing) backend.switches.nextCommand!.value = 'isRefused';
    return send(request);
  });
  await washAway(a);
  for (let times = 0; times < 2; times++) await a.pass();
  await b.pass();
  await b.readings.bringBackSign(sign);
  await b.readings.saveSignNote(sign.id, 'of both, and of B');
  await b.pass();
  isLost = false;
  await a.pass();
  expect(a.engine.status.value.conflicts).toBe(1);
  // Without this each later try would be refused as well, and the removal could never end.
  clearing.mockRestore();
  await a.engine.syncNow();
  expect(await onBoth()).toMatchObject({ isOnShelf: true, note: 'of both, and of B' });
});

test('a card that is brought back before its removal has ended keeps all that is on it', async () => {
  const { a, b, onBoth } = await withCard();
  await a.allReadings.washSignFromShelf(sign);
  await a.pass();
  await b.pass();
  a.engine.stop();
  // A stops between the wash and its end, so only what its database holds can tell the restarted
  // device of the removal.
  a.memory.end();
  await b.readings.bringBackSign(sign);
  await b.readings.saveSignNote(sign.id, 'of both, and of B');
  await b.pass();
  await a.restart();
  expect(await onBoth()).toEqual({ ...whole, note: 'of both, and of B' });
});

test('what the remover had seen is gone everywhere, also when the card comes back later', async () => {
  const { b, a, told, onBoth, washAway } = await withCard();
  await washAway(a);
  expect(await onBoth()).toEqual({ isOnShelf: false, note: '', isDone: false });
  await b.readings.bringBackSign(sign);
  // The mark is a fresh change on the card that came back; it must not bring the old note or tick
  // along.
  await b.readings.setSignFavorite(sign.id, true);
  expect(await onBoth()).toEqual({ isOnShelf: true, note: '', isDone: false });
  expect(told()).toEqual([0, 0]);
});

test('a removal that an earlier version had begun takes what stands there before the first pull', async () => {
  const { a, b, onBoth } = await withCard();
  await a.allReadings.washSignFromShelf(sign);
  // Every stored removal is cut down to the sign's id, so nothing tells what the remover had seen.
  await a.database.run("UPDATE records_v3_meta SET value=? WHERE key GLOB 'removal:*'", [
    JSON.stringify({ signId: sign.id }),
  ]);
  await a.restart();
  expect(await onBoth()).toEqual({ isOnShelf: false, note: '', isDone: false });
  // The sign itself is still stored on B; only its place on the shelf and what was on it are gone.
  expect(b.readings.storedSigns).toHaveLength(1);
});
