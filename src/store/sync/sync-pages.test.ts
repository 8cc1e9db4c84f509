/*
 * Four signs with notes are synced between two devices while the backend answers with foreign
 * pages or a filter swallows a command. withSigns puts the signs on both devices, write gives all
 * of them the same word, and notes lists the texts for each device. The tests check that changes
 * wait without being lost and go out where they can.
 */
import { expect, test, vi } from 'vitest';
import { castOn } from '../stores.fixture.ts';
import { twoDevices } from './synced-devices.fixture.ts';

vi.spyOn(console, 'warn').mockImplementation(() => {});

const signs = [1, 2, 3, 4].map(castOn);

async function withSigns() {
  const devices = await twoDevices();
  const { a, b, exchange } = devices;
  for (const sign of signs) await a.readings.restoreSignEntry(sign);
  await exchange();
  const write = async (word: string) => {
    for (const { id } of signs) await a.readings.saveSignNote(id, word);
  };
  const notes = () =>
    [a, b].map(({ readings }) => signs.map(({ id }) => readings.entryNoteBody(id)));
  return { ...devices, write, notes };
}

const all = (word: string) => signs.map(() => word);

test.each([
  ['records', 'page403'],
  ['records', 'page404'],
  ['records', 'page401'],
  ['accounts', 'page401'],
])(
  'while "%s" answers with a %s, everything waits and nobody is signed out',
  async (name, mood) => {
    const { a, backend, write, notes, exchange } = await withSigns();
    await write('before');
    await exchange();
    backend.switches[name]!.value = mood;
    // The access token is over, too.
    backend.time.nowMs += 20 * 60_000;
    await write('after');
    for (let minute = 0; minute < 15; minute++) {
      const { store } = a.allReadings.repository;
      const nowMs = store.now();
      // Each round puts the store's clock a minute further, 15 in all, so that passes are also
      // tried after longer waits.
      Object.assign(store, { now: () => nowMs + 60_000 });
      await a.pass();
    }
    // Device a keeps its own new texts, but nothing has reached b, which still shows the former
    // ones.
    expect(notes()).toEqual([all('after'), all('before')]);
    expect(a.account.state.status).toBe('signedIn');
    expect(a.engine.status.value).toMatchObject({ phase: 'offline', conflicts: 0 });
    backend.switches[name]!.value = 'well';
    await exchange();
    expect(notes()).toEqual([all('after'), all('after')]);
  },
);

test('what some filter never lets through holds up only what builds on it', async () => {
  const { a, b, backend, write, notes, exchange } = await withSigns();
  a.engine.stop();
  await write('short');
  // The first sign now has a second change that builds on 'short', while the others have one each.
  await a.readings.saveSignNote(signs[0]!.id, 'longer');
  await a.signIn();
  backend.switches.nextCommand!.value = 'isFiltered';
  await exchange();
  await exchange();
  // The first command is held up, and 'longer' with it, so b has no note for that sign; the other
  // three arrive.
  expect(notes()).toEqual([
    ['longer', ...all('short').slice(1)],
    ['', ...all('short').slice(1)],
  ]);
  expect([a, b].map(({ engine }) => engine.status.value.conflicts)).toEqual([0, 0]);
});
