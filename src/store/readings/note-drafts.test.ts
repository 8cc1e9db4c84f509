/*
 * Plays through crashes while a note is being typed, on a device in memory whose start can be
 * repeated. Each test types through the same store calls, then puts an earlier state of the
 * browser's storage back and starts again. What the note says after that shows whether the draft
 * in that storage or the row in the database won.
 */
import { expect, test } from 'vitest';
import { castOn, memoryDevice } from '../stores.fixture.ts';

const textName = 'tessavel_note_drafts';

async function openNote() {
  const device = await memoryDevice();
  const { readings } = await device.start();
  const own = readings.current;
  const sign = castOn(1);
  await own.restoreSignEntry(sign);
  const { startupTexts } = device.platform;
  return {
    own,
    readings,
    sign,
    type: (text: string) => own.holdNoteDraft(sign.id, text),
    close: (text: string) => own.saveSignNote(sign.id, text),
    /** What the browser has written to its disk by now. */
    written: () => startupTexts.read(textName) ?? '',
    /** The browser dies, and finds that again; the next start gives the note. */
    async crash(written: string): Promise<string> {
      startupTexts.write(textName, written);
      const next = (await device.start()).readings.current;
      // Comes after what the start finishes.
      await next.restoreSignEntry(sign);
      // The start has to have dealt with the draft, not just left it waiting beside the note.
      expect(next.noteDraft(sign.id)).toBeUndefined();
      return next.entryNoteBody(sign.id);
    },
  };
}

test.each([
  ['longer', ['First words, and more']],
  ['emptied', ['First words', '']],
  ['changed and changed back', ['First words', 'First words, no', 'First words']],
])('a note that was %s stays so, whatever old draft a crash brings back', async (_, wordings) => {
  const { type, close, written, crash } = await openNote();
  type('First');
  // Holds the first draft alone, as a disk would that is several letters behind.
  const old = written();
  let last = old;
  for (const wording of wordings) {
    type(wording);
    last = written();
    await close(wording);
  }
  expect(written()).toBe('');
  // Loading takes the database's row first and replaces it only by a higher number. A note settled
  // at number 2 thus beats both the old draft with 1 and the last one with 2.
  for (const state of [old, last]) expect(await crash(state)).toBe(wordings.at(-1));
});

test('what was typed a second ago outlives a crash that takes all drafts along', async () => {
  const { type, readings, crash } = await openNote();
  type('Half a');
  type('Half a sentence');
  // The drafts reach the database by a timer of one second, so this waits for the row.
  await expect
    .poll(
      () =>
        readings.repository.store.database.query(
          "SELECT value FROM records_v3_meta WHERE key LIKE 'note:%'",
        ),
      { timeout: 3000 },
    )
    .toHaveLength(1);
  // With the browser's storage empty, the words can come from the database alone.
  expect(await crash('')).toBe('Half a sentence');
});

test('the draft of a sign that is removed for good does not come back with it', async () => {
  const { own, readings, sign, type, written, crash } = await openNote();
  type('Gone');
  const old = written();
  await readings.washSignFromShelf(sign);
  await readings.flushPendingSignPurge();
  await own.restoreSignEntry(sign);
  expect(await crash(old)).toBe('');
});
