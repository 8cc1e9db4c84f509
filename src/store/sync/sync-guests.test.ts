/*
 * Two devices that share an account play through sign-outs, guest edits and new sign-ins, and the
 * tests compare what both devices show afterwards. carriedCard brings a card with its note from a
 * guest on device a to the account and on to device b. Its exchange function runs the passes one
 * after another, and shown or notes then read the result. The same sign serves all tests, but each
 * of them builds its own pair of devices through carriedCard. Whose data a reading gives depends
 * on whether the device is signed in at that moment.
 */
import { expect, test, vi } from 'vitest';
import { purgeScopeLocalData } from '../purge-scope.ts';
import { forgetGiven } from '../records/guest-claims.ts';
import { castOn, tablesWith } from '../stores.fixture.ts';
import { addPhoto, deleteAll, type SyncedDevice, syncedDevices } from './synced-devices.fixture.ts';

// Not restored in this file, so warnings from refused or merged changes stay out of the output of
// all these tests.
vi.spyOn(console, 'warn').mockImplementation(() => {});

const sign = castOn(3);
const [action] = sign.content.actions;
/**
 * Compared with toMatchObject, so further fields of the status may differ.
 */
const well = { phase: 'idle', queued: 0, conflicts: 0 };

/** A card that a guest has cast and written on, and that the account has by now on two devices. */
async function carriedCard(note = 'first') {
  // Nobody is signed in yet when the card and its note are written on a, so they belong to the
  // guest and have to be carried over at sign-in.
  const { device } = syncedDevices();
  const [a, b] = [await device(), await device()];
  await a.readings.restoreSignEntry(sign);
  // With an empty note nothing is written at all, which leaves a card that never had a note.
  if (note) await a.readings.saveSignNote(sign.id, note);
  await a.signIn();
  await b.signIn();
  const exchange = async () => {
    // The second pass of a is needed: the first sends its changes, b takes them in and sends its
    // own, and only then can a fetch those.
    for (const each of [a, b, a]) await each.pass();
  };
  await exchange();
  const notes = () => [a, b].map(({ readings }) => readings.entryNoteBody(sign.id));
  return { a, b, exchange, notes };
}

const shown = ({ readings }: SyncedDevice) => ({
  note: readings.entryNoteBody(sign.id),
  title: readings.customEntryTitle(sign.id),
  isKept: readings.isSignFavorite(sign.id),
  isDone: readings.actionCompletion(sign.id, action!.id).completed,
});

test('a guest goes on with all that the account was given', async () => {
  const { a, b, exchange } = await carriedCard();
  a.signOut();
  await a.readings.saveSignNote(sign.id, 'second');
  await a.readings.setEntryTitle(sign.id, 'Rain');
  await a.readings.setSignFavorite(sign.id, true);
  await a.readings.toggleSignAction(sign.id, action!.id);
  await a.signIn();
  await exchange();
  const all = { note: 'second', title: 'Rain', isKept: true, isDone: true };
  expect([a, b].map(shown)).toEqual([all, all]);

  a.signOut();
  await a.readings.saveSignNote(sign.id, 'third');
  await a.readings.setEntryTitle(sign.id, 'Snow');
  await a.signIn();
  await exchange();
  // The second round changes only the note and the title; isKept and isDone must still be true
  // from the first round.
  const others = { ...all, note: 'third', title: 'Snow' };
  expect([a, b].map(shown)).toEqual([others, others]);
  expect(a.engine.status.value).toMatchObject(well);
});

test('what the guest and another device have changed apart stands side by side', async () => {
  const { a, b, exchange, notes } = await carriedCard();
  a.signOut();
  await a.readings.saveSignNote(sign.id, 'of the guest');
  await a.readings.setEntryTitle(sign.id, 'Rain');
  await b.readings.saveSignNote(sign.id, 'of the account');
  await b.readings.setEntryTitle(sign.id, 'Snow');
  // This pass brings b's wording to the account before a signs in, so the guest's wording meets a
  // note that has already changed.
  await b.pass();
  await a.signIn();
  await exchange();
  // Notes are joined line by line, with the account's first. A title can't hold both, so the
  // account's 'Snow' wins over 'Rain' on both devices.
  const both = 'of the account\nof the guest';
  expect(notes()).toEqual([both, both]);
  for (const { readings } of [a, b]) expect(readings.customEntryTitle(sign.id)).toBe('Snow');
  expect(a.engine.status.value).toMatchObject(well);

  a.signOut();
  await a.readings.saveSignNote(sign.id, 'of the guest, anew');
  await a.signIn();
  await exchange();
  // The guest's line is replaced, not added: 'of the guest' goes, 'of the guest, anew' takes its
  // place, and the account's line stays.
  const anew = 'of the account\nof the guest, anew';
  expect(notes()).toEqual([anew, anew]);
});

test('words on a card that looks empty to the guest stand beside those of the account', async () => {
  const { a, exchange, notes } = await carriedCard('');
  await a.readings.saveSignNote(sign.id, 'while signed in');
  await exchange();
  a.signOut();
  // What was written while signed in belongs to the account, so the guest sees an empty note and
  // can't know that theirs will meet another.
  expect(a.readings.entryNoteBody(sign.id)).toBe('');
  await a.readings.saveSignNote(sign.id, 'as a guest');
  await a.signIn();
  await exchange();
  const both = ['as a guest', 'while signed in'];
  // The lines are sorted because only their presence counts here, not which of them comes first.
  expect(notes().map((note) => note.split('\n').sort())).toEqual([both, both]);
});

test('what a guest takes back or washes away stays with the account', async () => {
  const { a, b, exchange } = await carriedCard();
  await a.readings.setSignFavorite(sign.id, true);
  await exchange();
  a.signOut();
  // Each of these steps takes something away as a guest: the text, the place on the shelf, and
  // then the data of the sign. None may reach the account, which keeps 'first' and the favorite.
  await a.readings.saveSignNote(sign.id, '');
  await a.readings.removeSignFromShelf(sign.id);
  await a.readings.purgeSignUserData(sign.id);
  await a.signIn();
  await exchange();
  for (const { readings } of [a, b]) {
    expect(readings.shelfSigns).toHaveLength(1);
    expect(readings.entryNoteBody(sign.id)).toBe('first');
    expect(readings.isSignFavorite(sign.id)).toBe(true);
  }
});

test('what is put to a card goes to the account that has it, whoever signs in first', async () => {
  const { a, b, exchange } = await carriedCard('');
  a.signOut();
  await a.readings.saveSignNote(sign.id, 'of a guest');
  await a.readings.setEntryTitle(sign.id, 'Rain');
  await a.signIn('somebody-else');
  await a.pass();
  const { store } = a.allReadings.repository;
  // The scope is that of the second account here. No records in it means that the guest's note and
  // title weren't given to the wrong account.
  expect(store.loadedRecords(a.readings.scope).size).toBe(0);
  a.signOut();
  // Added after the visit of the other account, so the expected result mixes changes from before
  // it (note and title) and after it (isKept).
  await a.readings.setSignFavorite(sign.id, true);
  await a.signIn();
  await exchange();
  const all = { note: 'of a guest', title: 'Rain', isKept: true, isDone: false };
  expect([a, b].map(shown)).toEqual([all, all]);
});

test('a guest goes on with what an earlier version had brought to the account', async () => {
  const { a, exchange, notes } = await carriedCard();
  await forgetGiven(a.allReadings.items);
  await exchange();
  a.signOut();
  await a.readings.saveSignNote(sign.id, 'second');
  await a.signIn();
  await exchange();
  // A single line is expected: 'second' has to replace 'first', not stand beside it as the words
  // of a stranger would.
  expect(notes()).toEqual(['second', 'second']);
});

test.each(['here', 'elsewhere'])(
  'what an account deletes %s is gone also where a guest had brought it',
  async (place) => {
    const { a, b, exchange } = await carriedCard('Flamingoes');
    const { photos } = a.allReadings;
    a.signOut();
    // All texts of this card contain the word 'Flamingoes', so one search through the tables finds
    // whatever is left of them.
    await a.readings.saveSignNote(sign.id, 'Flamingoes at dusk');
    await a.readings.setEntryTitle(sign.id, 'Flamingoes again');
    const photo = await addPhoto(a, sign.id);
    await a.signIn();
    await exchange();
    // The search has to find something before the delete, or else the empty results below would
    // prove nothing.
    expect(await tablesWith(a.database, 'Flamingoes')).not.toEqual([]);

    await deleteAll(place === 'here' ? a : b);
    await exchange();
    await exchange();
    for (const { database } of [a, b]) expect(await tablesWith(database, 'Flamingoes')).toEqual([]);
    expect(photos.hasPhoto(photo)).toBe(false);
    // The second time starts from what the first restart and sign-in left behind, so a card that
    // only comes back later is noticed, too.
    for (const time of [1, 2]) {
      a.signOut();
      expect(a.readings.shelfSignsOrSamples, `signed out ${time}`).toEqual([]);
      await a.restart();
      await a.signIn();
      await exchange();
      for (const { readings } of [a, b]) expect(readings.shelfSigns).toEqual([]);
    }

    // The same sign, with the same id, can be cast again after the delete. Each device has its
    // turn, and deleteAll at the end clears the ground for the next one.
    for (const each of [a, b]) {
      each.signOut();
      await each.readings.restoreSignEntry(sign);
      await each.readings.saveSignNote(sign.id, 'anew');
      await each.signIn();
      await exchange();
      expect([a, b].map(shown)).toMatchObject([{ note: 'anew' }, { note: 'anew' }]);
      expect(each.engine.status.value).toMatchObject(well);
      await deleteAll(each);
      await exchange();
    }
  },
);

test('what an account washes away for good is no longer there once its owner has signed out', async () => {
  const { a, exchange } = await carriedCard('Flamingoes');
  await a.allReadings.washSignFromShelf(sign);
  await exchange();
  a.signOut();
  // The wash alone leaves the guest's card on the shelf; it goes only after flushPendingSignPurge
  // has run in the account and the exchange is done.
  expect(a.readings.shelfSigns).toHaveLength(1);

  await a.signIn();
  await a.allReadings.flushPendingSignPurge();
  await exchange();
  expect(await tablesWith(a.database, 'Flamingoes')).toEqual([]);
  a.signOut();
  expect(a.readings.shelfSigns).toEqual([]);
  await a.readings.restoreSignEntry(sign);
  await a.readings.saveSignNote(sign.id, 'anew');
  await a.signIn();
  await exchange();
  expect(shown(a)).toMatchObject({ note: 'anew' });
});

test('a guest keeps the cards that they have gone on with, and those of others', async () => {
  const { a, b, exchange } = await carriedCard();
  const other = castOn(4);
  a.signOut();
  // This edit makes the guest's copy differ from the 'first' that the account was given, so the
  // account's delete must not take it along.
  await a.readings.saveSignNote(sign.id, 'second');
  await deleteAll(b);
  await b.pass();
  await a.signIn();
  await exchange();
  a.signOut();
  await a.readings.restoreSignEntry(other);
  await a.readings.saveSignNote(other.id, 'of somebody else');
  await a.signIn('somebody-else');
  await a.pass();
  a.signOut();
  await a.signIn();
  await exchange();
  await deleteAll(a);
  await exchange();
  a.signOut();
  // Read while signed out, so these are the guest's own copies, after the first account has
  // deleted everything twice, once from each device.
  const notes = [sign, other].map(({ id }) => a.readings.entryNoteBody(id));
  expect(notes).toEqual(['second', 'of somebody else']);
});

test('a guest keeps what they have brought back from a backup', async () => {
  const { a, b, exchange } = await carriedCard();
  a.signOut();
  // Device a is signed out meanwhile and hears of the delete only at its next sign-in.
  await deleteAll(b);
  await b.pass();
  await forgetGiven(a.allReadings.items);
  await a.signIn();
  await exchange();
  await a.readings.restoreSignEntry(castOn(4));
  await exchange();
  a.signOut();
  expect(a.readings.entryNoteBody(sign.id)).toBe('first');
});

test('a guest keeps what a deleted account was given, and brings it to the next one', async () => {
  const { a } = await carriedCard();
  // Taken while a is signed in, because the purge below runs after the sign-out and still has to
  // name the account's scope.
  const { scope } = a.readings;
  await a.readings.saveSignNote(sign.id, 'Flamingoes');
  a.signOut();
  await purgeScopeLocalData({ ...a.stores, platform: a.platform }, scope);
  expect(shown(a)).toMatchObject({ note: 'first' });
  // 'Flamingoes' was written only in the account, so it must be gone from the tables, while the
  // guest's 'first' stays and goes to the next account.
  expect(await tablesWith(a.database, 'Flamingoes')).toEqual([]);
  await a.signIn('the-right-address');
  await a.pass();
  expect(shown(a)).toMatchObject({ note: 'first' });
});
