import { expect, test } from 'vitest';
import { castOn } from '../stores.fixture.ts';
import { type SyncedDevice, syncedDevices } from './synced-devices.fixture.ts';

async function twoDevices() {
  const { backend, device } = syncedDevices();
  const [a, b] = [await device(), await device()];
  await a.signIn();
  await b.signIn();
  const exchange = async () => {
    await a.pass();
    await b.pass();
    await a.pass();
  };
  return { a, b, backend, exchange };
}

const sign = castOn(3);
const shelfOf = ({ readings }: SyncedDevice) => readings.shelfSigns.map(({ id }) => id);

test('what is kept on one device stands on the other', async () => {
  const { a, b, exchange } = await twoDevices();
  await a.readings.restoreSignEntry(sign);
  await a.readings.saveSignNote(sign.id, '雨停了');
  await a.readings.setEntryTitle(sign.id, 'Rain');
  const [action] = sign.content.actions;
  await a.readings.toggleSignAction(sign.id, action!.id);
  await exchange();
  expect(a.engine.status.value).toMatchObject({ phase: 'idle', queued: 0, conflicts: 0 });
  expect(shelfOf(b)).toEqual([sign.id]);
  expect(b.readings.entryNoteBody(sign.id)).toBe('雨停了');
  expect(b.readings.customEntryTitle(sign.id)).toBe('Rain');
  expect(b.readings.actionCompletion(sign.id, action!.id).completed).toBe(true);

  await b.readings.removeSignFromShelf(sign.id);
  await b.readings.purgeSignUserData(sign.id);
  await b.pass();
  await a.pass();
  expect(shelfOf(a)).toEqual([]);
  expect(a.readings.entryNoteBody(sign.id)).toBe('');
  expect(b.engine.status.value).toMatchObject({ phase: 'idle', queued: 0, conflicts: 0 });
});
