/*
 * Two devices change the note of one sign while apart, while typing or while the backend refuses,
 * and the tests check which texts survive. withNote prepares the sign on both devices and hands
 * out helpers to write, compare and count conflicts. Stopping an engine holds its changes back;
 * signing in and exchanging lets them meet. The order of the passes decides whose text the account
 * has first.
 */
import { expect, test, vi } from 'vitest';
import { castOn } from '../stores.fixture.ts';
import { type SyncedDevice, twoDevices } from './synced-devices.fixture.ts';

vi.spyOn(console, 'warn').mockImplementation(() => {});

const sign = castOn(3);
const well = { phase: 'idle', queued: 0, conflicts: 0 };

async function withNote(body: string) {
  const devices = await twoDevices();
  const { a, b, exchange } = devices;
  await a.readings.restoreSignEntry(sign);
  if (body) await a.readings.saveSignNote(sign.id, body);
  await exchange();
  const write = (device: SyncedDevice, text: string) => device.readings.saveSignNote(sign.id, text);
  /** What both show: their notes are the same. */
  const shown = () => {
    const [onA, onB] = [a, b].map(({ readings }) => readings.entryNoteBody(sign.id));
    expect(onA).toBe(onB);
    // Sorted, so that the expected lists don't depend on the order in which texts were joined; an
    // empty note gives [''].
    return onA!.split('\n').sort();
  };
  const conflicts = () => [a, b].map(({ engine }) => engine.status.value.conflicts);
  return { ...devices, write, shown, conflicts };
}

test('a note that two devices changed apart holds both texts, and one device counts a conflict', async () => {
  const { a, b, exchange, write, shown, conflicts } = await withNote('first');
  a.engine.stop();
  b.engine.stop();
  await write(a, 'of A');
  await write(b, 'of B');
  // Only the last wording of b counts: 'of B' was never sent and must not turn up as a line of its
  // own.
  await write(b, 'of B, and more');
  await a.signIn();
  await a.pass();
  await b.signIn();
  await exchange();
  expect(shown()).toEqual(['of A', 'of B, and more']);
  // Device a passed first, so its text was taken as it was. The conflict is counted on b, whose
  // change came second.
  expect(conflicts()).toEqual([0, 1]);

  // A new text written over the joined note settles the matter: it replaces both lines and clears
  // the count on b.
  await write(a, 'of both');
  await exchange();
  expect(shown()).toEqual(['of both']);
  expect(b.engine.status.value).toMatchObject(well);
});

test('devices that were apart each write the first note of a sign, and show both', async () => {
  const { a, b, exchange, write, shown, conflicts } = await withNote('');
  a.engine.stop();
  await write(a, 'of A');
  await write(b, 'of B');
  await b.pass();
  await a.signIn();
  await exchange();
  expect(shown()).toEqual(['of A', 'of B']);
  // Unlike two changes of an existing note, two first notes are joined without counting as a
  // conflict on either device.
  expect(conflicts()).toEqual([0, 0]);
  await write(b, '');
  await exchange();
  expect(shown()).toEqual(['']);
});

test('who writes on before the screen shows the other note takes nothing from it', async () => {
  const { a, b, exchange, write, shown } = await withNote('first');
  b.engine.stop();
  await write(a, 'of A');
  await a.pass();
  await write(b, 'of B');
  await b.signIn();
  const { store } = b.allReadings.repository;
  // Holds back the news of what the pass brought in, so b writes on without having been told of
  // 'of A'.
  const tell = vi.spyOn(store, 'tellWaitingNews').mockImplementation(() => {});
  await b.pass();
  await write(b, 'of B, and more');
  tell.mockRestore();
  await exchange();
  // 'of B' stays as a line as well, since the pass had already joined it with 'of A' before b
  // wrote on.
  expect(shown()).toEqual(['of A', 'of B', 'of B, and more']);
});

test('a refused note stands beside the former one, and if that is refused, too, it waits', async () => {
  const { a, b, backend, exchange, write, shown, conflicts } = await withNote('first');
  const refuseNext = () => {
    backend.switches.nextCommand!.value = 'isRefused';
  };
  refuseNext();
  await write(a, 'second');
  await exchange();
  expect([shown(), conflicts()]).toEqual([
    ['first', 'second'],
    [0, 0],
  ]);

  const { send } = a.http;
  const refusing = vi.spyOn(a.http, 'send').mockImplementation((request) => {
    // The switch is set again before each command request, so that the second attempt within this
    // pass is refused like the first.
    if (request.url.endsWith('/commands')) refuseNext();
    return send(request);
  });
  await write(a, 'third');
  await a.pass();
  refusing.mockRestore();
  await write(b, 'of B');
  await exchange();
  expect(b.readings.entryNoteBody(sign.id)).toBe('of B');
  expect(a.readings.entryNoteBody(sign.id).split('\n').sort()).toEqual(['of B', 'third']);
  // The text 'third' waits on a, which shows it beside 'of B' and counts it as a conflict, while b
  // knows nothing of it until syncNow has run on a.
  expect(conflicts()).toEqual([1, 0]);
  await a.engine.syncNow();
  await exchange();
  expect(shown()).toEqual(['of B', 'third']);
});

test('what comes in beneath a note that is being typed stays beside it', async () => {
  const { a, b, exchange, write, shown, conflicts } = await withNote('first');
  /** As the card's field does it. */
  const type = (text: string, before: string) => b.readings.holdNoteDraft(sign.id, text, before);
  type('first, of B', 'first');
  await write(a, 'of A');
  await exchange();
  expect(b.readings.entryNoteBody(sign.id)).toBe('of A');
  await write(b, 'first, of B');
  // The former text is now that of the first draft, so this draft goes on from b's own line and
  // not from 'of A'.
  type('first, of B alone', 'first, of B');
  await exchange();
  await write(b, 'first, of B alone');
  await exchange();
  // 'first, of B' was only a step on the way and is replaced, while 'of A', which came in beneath
  // the draft, keeps its own line.
  expect(shown()).toEqual(['first, of B alone', 'of A']);
  expect(conflicts()).toEqual([0, 0]);
});

test('a note may be written again after its last wording went and before the other changes have', async () => {
  const { a, exchange, write, shown, conflicts } = await withNote('first');
  a.allReadings.changes.listen(() => a.readings.entryNoteBody(sign.id));
  a.engine.stop();
  await write(a, 'second');
  await a.readings.setSignFavorite(sign.id, true);
  await a.signIn();
  const { send } = a.http;
  let sent = 0;
  vi.spyOn(a.http, 'send').mockImplementation(async (request) => {
    if (request.url.endsWith('/commands')) sent += 1;
    // Two changes wait, the note and the favorite. At the second command request the first has
    // gone out and the other is still on its way, and just then the note is written again.
    if (sent === 2) await write(a, 'third');
    return send(request);
  });
  await exchange();
  expect(shown()).toEqual(['third']);
  expect(conflicts()).toEqual([0, 0]);
});
