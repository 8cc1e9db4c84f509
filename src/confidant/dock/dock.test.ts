/*
 * Checks how a question's draft is read, kept and moved between accounts, when scrolling narrows
 * the dock, and which letters count as half-written. The draft tests use a store in memory whose
 * reads wait for `letRead`, so a test decides whether typing or leaving comes before the stored
 * text.
 */
import { describe, expect, test } from 'vitest';
import type { AskDraft } from '#store/confidant/ask-drafts.ts';
import { isHalfWritten } from './half-written.ts';
import { type QuestionDrafts, QuestionField } from './question-field.ts';
import { ScrollIntent } from './scroll-intent.ts';

/** The drafts of one account, which are read only when the test lets them. */
function draftsOf(stored: AskDraft) {
  let draft = stored;
  // The promise below runs its function at once, so this is already the real resolver when it is
  // returned.
  let letRead = () => {};
  const reading = new Promise<void>((resolve) => {
    letRead = resolve;
  });
  const drafts: QuestionDrafts = {
    // Gives the draft as it is once reading is let through, not as it was when the read began.
    readDraft: () => reading.then(() => draft),
    putDraft(_, next) {
      draft = next;
    },
    async clearDraft() {
      draft = { text: '' };
    },
    flushDrafts: async () => {},
  };
  // A function, because `draft` is replaced by later writes.
  return { drafts, letRead, read: () => draft };
}

const fieldOf = () => new QuestionField({ signId: 'sign', scrollTop: () => 120 });

describe('a question that is being written', () => {
  test('stays as it was when its paper is left before it has been read', async () => {
    const { drafts, letRead, read } = draftsOf({ text: 'Should I go?', cursor: 6 });
    const field = fieldOf();
    const opened = field.open(drafts);
    // Leaving comes before the read is let through, so the empty field must not overwrite the
    // stored question.
    expect(field.leave()).toBe(false);
    letRead();
    await opened;
    expect(read().text).toBe('Should I go?');
  });

  test('goes on at its caret, and not over what was typed meanwhile', async () => {
    // The caret of 10 lies beyond the three characters and is expected at 3.
    const stored = draftsOf({ text: 'Go?', cursor: 10 });
    const field = fieldOf();
    stored.letRead();
    await field.open(stored.drafts);
    expect([field.text.value, field.caret]).toEqual(['Go?', 3]);

    const late = draftsOf({ text: 'Old' });
    const typed = fieldOf();
    const opened = typed.open(late.drafts);
    typed.write('New', 3);
    late.letRead();
    // Typing came first, so opening brings back nothing and the stored "Old" gives way.
    expect(await opened).toBeUndefined();
    expect(typed.text.value).toBe('New');
    expect(late.read()).toEqual({ text: 'New', cursor: 3, scroll: 120 });
  });

  test('comes along when somebody signs in or out, and an account keeps it, too', async () => {
    const guest = draftsOf({ text: '' });
    const account = draftsOf({ text: 'Old' });
    const field = fieldOf();
    // Neither store's read is ever let through here, so the text can only come from the field.
    field.open(guest.drafts);
    field.write('Mine', 4);
    field.close({ keepsCopy: false });
    field.open(account.drafts);
    expect([guest.read().text, account.read().text]).toEqual(['', 'Mine']);
    field.close({ keepsCopy: true });
    field.open(guest.drafts);
    expect([guest.read().text, account.read().text]).toEqual(['Mine', 'Mine']);
  });
});

test('only a decided way down makes the dock narrow, and a short one up brings it back', () => {
  const intent = new ScrollIntent();
  const take = (...pixels: number[]) => pixels.map((step) => intent.take(step));
  // The steps add up to 10, 20, 24 and 25: 24 isn't enough, 25 is.
  expect(take(10, 10, 4, 1)).toEqual([undefined, undefined, undefined, true]);
  // A turn starts the count again; a plain sum of -8, 20 and 10 would be 22 and stay short.
  expect(take(-8, 20, 10)).toEqual([undefined, undefined, true]);
  // Upwards 12 isn't enough and 13 is, and the answer is repeated at 14.
  expect(take(-8, -4, -1, -1)).toEqual([undefined, undefined, false, false]);
});

test.each([
  ['ni hao', false, true],
  ['にほ', false, true],
  ['你好', false, false],
  ['한', false, false],
  ['brother', true, false],
])('letters held by the keyboard: %s', (held, holdsEachWord, expected) => {
  expect(isHalfWritten(held, holdsEachWord)).toBe(expected);
});
