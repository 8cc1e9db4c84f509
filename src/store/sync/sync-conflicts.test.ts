/*
 * Plays through what happens when two devices change the same sign without knowing of each other.
 * Marks and a heading come together, while two different names become a conflict on the device
 * that was later, until somebody decides. Each test begins with withSign, which puts one sign on
 * both devices; most then stop an engine, make changes and sign in again to let them meet. The
 * request spy and the backend's switches force the order and the refusals that some cases need.
 */
import { expect, test, vi } from 'vitest';
import { castOn } from '../stores.fixture.ts';
import { type SyncedDevice, twoDevices } from './synced-devices.fixture.ts';

vi.spyOn(console, 'warn').mockImplementation(() => {});

const sign = castOn(3);
/**
 * Compared with toMatchObject, so the time of the last sync may be anything.
 */
const well = { phase: 'idle', queued: 0, conflicts: 0 };

async function withSign() {
  const devices = await twoDevices();
  const { a, b, exchange } = devices;
  await a.readings.restoreSignEntry(sign);
  await exchange();
  // Both helpers read anew at each call and list a before b: ['Rain', 'Snow'] means that a shows
  // Rain.
  const titles = () => [a, b].map(({ readings }) => readings.customEntryTitle(sign.id));
  const conflicts = () => [a, b].map(({ engine }) => engine.status.value.conflicts);
  return { ...devices, titles, conflicts };
}

/** Does something just before the device's next change reaches the backend. */
function beforeNextChange({ http }: SyncedDevice, work: () => Promise<unknown>): void {
  // Kept before the spy takes its place, or the mock would end up calling itself.
  const { send } = http;
  const spy = vi.spyOn(http, 'send').mockImplementation(async (request) => {
    if (request.method !== 'POST') return send(request);
    // Restored before the work begins, so only the first POST is held up; it goes on when the work
    // is done.
    spy.mockRestore();
    await work();
    return send(request);
  });
}

test('a mark that another device was quicker with goes out anew in the same pass', async () => {
  const { a, b, exchange, conflicts } = await withSign();
  b.engine.stop();
  await b.readings.setSignFavorite(sign.id, true);
  await b.signIn();
  // The heading reaches the backend after b has made its command but before that command arrives.
  beforeNextChange(b, async () => {
    await a.readings.setSignHeading(sign.id, 90);
    await a.pass();
  });
  await b.pass();
  // Looked at before the next exchange, so the mark must have gone out again within b's one pass.
  expect(b.engine.status.value).toMatchObject(well);
  await exchange();
  expect(conflicts()).toEqual([0, 0]);
  for (const { readings, allReadings } of [a, b]) {
    const entry = allReadings.repository.entryBySignId(readings.scope, sign.id);
    expect(entry?.payload).toMatchObject({ favorite: true, heading: 90 });
  }
});

test('of two marks on one sign the later one stays, though another device was quicker than the first', async () => {
  const { a, b, exchange } = await withSign();
  b.engine.stop();
  await b.readings.setSignFavorite(sign.id, true);
  // Two commands wait for one sign. If the first were made anew and sent after this one, the sign
  // would end up as a favorite.
  await b.readings.setSignFavorite(sign.id, false);
  await b.signIn();
  beforeNextChange(b, async () => {
    await a.readings.setSignHeading(sign.id, 90);
    await a.pass();
  });
  await b.pass();
  await exchange();
  for (const { readings } of [a, b]) expect(readings.isSignFavorite(sign.id)).toBe(false);
});

test('a sign that two devices named apart keeps one name until somebody decides', async () => {
  const { a, b, exchange, titles, conflicts } = await withSign();
  b.engine.stop();
  await a.readings.setEntryTitle(sign.id, 'Rain');
  await b.readings.setEntryTitle(sign.id, 'Snow');
  await a.pass();
  await b.signIn();
  await exchange();
  expect(titles()).toEqual(['Rain', 'Snow']);
  // Only b counts the conflict, because a's name was at the backend first.
  expect(conflicts()).toEqual([0, 1]);
  // Asking by hand sends the refused name once more, and this time it replaces the other on both
  // devices.
  await b.engine.syncNow();
  await exchange();
  expect(titles()).toEqual(['Snow', 'Snow']);
  expect(b.engine.status.value).toMatchObject(well);
});

test('a name that was written without having seen the other is a quarrel, whatever else went before it', async () => {
  const { a, b, exchange, titles, conflicts } = await withSign();
  b.engine.stop();
  await a.readings.setEntryTitle(sign.id, 'Rain');
  await a.pass();
  // This mark goes out before the name and is accepted, which must not make the name look as if it
  // had been written with Rain in view.
  await b.readings.setSignFavorite(sign.id, true);
  await b.readings.setEntryTitle(sign.id, 'Snow');
  await b.signIn();
  await exchange();
  expect([titles(), conflicts()]).toEqual([
    ['Rain', 'Snow'],
    [0, 1],
  ]);
  expect(a.readings.isSignFavorite(sign.id)).toBe(true);
});

test('a name is no quarrel where another device has only set a mark', async () => {
  const { a, b, exchange, titles, conflicts } = await withSign();
  b.engine.stop();
  await b.readings.setEntryTitle(sign.id, 'Snow');
  await a.readings.setSignFavorite(sign.id, true);
  await a.pass();
  await b.signIn();
  await exchange();
  expect([titles(), conflicts()]).toEqual([
    ['Snow', 'Snow'],
    [0, 0],
  ]);
});

test('the name that another device gave is seen beside a mark that still waits', async () => {
  const { a, b, backend } = await withSign();
  backend.switches.nextCommand!.value = 'isFiltered';
  await b.readings.setSignFavorite(sign.id, true);
  // b has to pass before a does, so that the switch meets the mark and not a's new name.
  await b.pass();
  await a.readings.setEntryTitle(sign.id, 'Rain');
  await a.pass();
  await b.pass();
  expect(b.readings.customEntryTitle(sign.id)).toBe('Rain');
  expect(b.readings.isSignFavorite(sign.id)).toBe(true);
});

test.each(['a', 'b'] as const)(
  'a sign that is named anew on %s is no quarrel any more',
  async (name) => {
    const devices = await withSign();
    const { a, b, exchange, titles, conflicts } = devices;
    b.engine.stop();
    await a.readings.setEntryTitle(sign.id, 'Rain');
    await b.readings.setEntryTitle(sign.id, 'Snow');
    await a.pass();
    await b.signIn();
    await exchange();
    await devices[name].readings.setEntryTitle(sign.id, 'Hail');
    await exchange();
    expect(titles()).toEqual(['Hail', 'Hail']);
    expect(conflicts()).toEqual([0, 0]);
  },
);

test('what was erased on all devices leaves no quarrel on the one that was away', async () => {
  const { a, b, exchange } = await withSign();
  b.engine.stop();
  await b.readings.setSignFavorite(sign.id, true);
  await b.readings.saveSignNote(sign.id, 'written meanwhile');
  await a.allReadings.purgeRecords(a.readings.scope);
  await a.pass();
  await b.signIn();
  await exchange();
  // The changes b made while away must not bring the erased sign back.
  expect(b.readings.shelfSigns).toEqual([]);
  expect(b.engine.status.value).toMatchObject(well);
});

test('a refused change can be sent once more', async () => {
  const { a, b, backend, exchange, titles, conflicts } = await withSign();
  a.engine.stop();
  await a.readings.setEntryTitle(sign.id, 'Rain');
  await a.signIn();
  const noteTrouble = vi.fn();
  a.engine.trouble.listen(noteTrouble);
  backend.switches.nextCommand!.value = 'isRefused';
  await exchange();
  // The refused title is taken back on a as well, so neither device shows it, and a counts one
  // conflict.
  expect([titles(), conflicts()]).toEqual([
    [undefined, undefined],
    [1, 0],
  ]);
  expect(noteTrouble).toHaveBeenCalledOnce();
  await a.engine.syncNow();
  // a's own pass has sent the title by now, so b only has to fetch it.
  await b.pass();
  expect([titles(), conflicts()]).toEqual([
    ['Rain', 'Rain'],
    [0, 0],
  ]);
});
