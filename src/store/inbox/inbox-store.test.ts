/*
 * Runs the letterbox against a database in memory, with a clock and a scope that the tests move by
 * hand. The tests follow letters through being written again, cleared away, joined with further
 * replies and shown to one account or another. They look at `messages` and `badge`, which change
 * only when the store reloads, so a write or a change of scope has to be followed by its reload
 * before anything is expected.
 */
import { expect, test } from 'vitest';
import { ValueNotifier } from '#base/notifier.ts';
import { msPerDay } from '#calendar/clock-reading.ts';
import { openMemoryDatabase } from '#platform/memory-database.ts';
import { openLocalDatabase } from '../database/storage-service.ts';
import { recordJobs } from '../records/record-jobs.ts';
import type { InboxKind, InboxMessage } from './inbox-message.ts';
import { InboxStore } from './inbox-store.ts';
import { replyLetter, splitReplyBody } from './reply-letter.ts';
import { termLetter } from './term-letter.ts';

const today = Date.UTC(2026, 2, 25);

async function openInbox() {
  const { database } = await openLocalDatabase({
    openDatabase: () => openMemoryDatabase({ jobs: recordJobs }),
  });
  // An object, so that the store's `now` sees it when a test moves `nowMs` later.
  const time = { nowMs: today };
  const scope = new ValueNotifier('guest');
  const inbox = new InboxStore({ database, now: () => time.nowMs, scope });
  const ids = () => inbox.messages.value.map(({ id }) => id);
  return { inbox, database, time, scope, ids };
}

const letter = (kind: InboxKind, id: string, more: Partial<InboxMessage> = {}): InboxMessage => ({
  id,
  kind,
  title: id,
  body: '',
  dateMs: today,
  important: false,
  read: false,
  ...more,
});

test('a letter written again says what is new, and stays read or deleted', async () => {
  const { inbox, ids } = await openInbox();
  const notices = ['a', 'b', 'c'].map((id) => letter('system', id, { important: true }));
  await inbox.syncFromManifest(notices, []);
  // All three have the same date, so the id decides, in descending order.
  expect(ids()).toEqual(['c', 'b', 'a']);
  expect(inbox.badge.value).toEqual({ anyUnreadImportant: true, unreadCount: 3 });
  await inbox.markRead('a');
  await inbox.delete('b');
  // These copies say `read: false`, but the upsert updates neither `read` nor `deleted` on a row
  // that exists: `a` stays read and `b` stays hidden, while title and date follow the writer.
  const inGerman = notices.map((notice) => ({ ...notice, title: 'Neu', dateMs: today - msPerDay }));
  await inbox.syncFromManifest(inGerman, []);
  expect(inbox.messages.value).toMatchObject([
    { id: 'c', title: 'Neu', dateMs: today - msPerDay, read: false },
    { id: 'a', title: 'Neu', read: true },
  ]);
  await inbox.markAllRead();
  expect(inbox.badge.value).toEqual({ anyUnreadImportant: false, unreadCount: 0 });
});

test('a notice that is over goes at once, an event a month after it was last told of', async () => {
  const { inbox, time, ids } = await openInbox();
  await inbox.syncFromManifest([letter('system', 'outage'), letter('event', 'spring')], []);
  // Day 20: the notice is missing from the list and goes whatever its age, while the event is
  // listed again and has its last active time moved to this day.
  time.nowMs += 20 * msPerDay;
  await inbox.syncFromManifest([letter('event', 'spring')], []);
  expect(ids()).toEqual(['spring']);
  // Day 50 is exactly 30 days after the event was last listed. The deletion asks for a time
  // strictly before the limit, so one more millisecond is needed.
  time.nowMs += 30 * msPerDay;
  await inbox.syncFromManifest([], []);
  expect(ids()).toEqual(['spring']);
  time.nowMs += 1;
  await inbox.syncFromManifest([], []);
  expect(ids()).toEqual([]);
});

test('only the newest releases and terms stay; a reply stays for good', async () => {
  const { inbox, database, ids } = await openInbox();
  // `post` clears nothing away; all 25 terms stay until the sync below.
  for (let number = 1; number <= 25; number++)
    await inbox.post(
      termLetter({ solarYear: 2025, number }, { title: '', body: '', dateMs: today + number }),
    );
  await inbox.post(letter('reply', 'reply:1', { dateMs: 0 }));
  const releases = Array.from({ length: 11 }, (_, minor) =>
    letter('release', `release:1.${minor}.0`, { dateMs: minor }),
  );
  await inbox.delete('term:2025-20');
  await inbox.syncFromManifest([], releases);
  // Of the terms, 2 to 25 are kept. Number 20 was deleted but its row still counts among the 24,
  // which leaves 23 to see. Ten of eleven releases stay, and the reply stays despite having the
  // oldest date.
  expect(ids()).toHaveLength(23 + 10 + 1);
  expect(ids()).not.toContain('term:2025-1');
  expect(ids()).not.toContain('release:1.0.0');
  // Written past the store, since `InboxKind` has no such kind; the row stays in the table and is
  // dropped when read.
  await database.run(
    "INSERT INTO inbox (id, kind, title, body, date_ms) VALUES ('x','poem','','',0)",
  );
  await inbox.reload();
  expect(ids()).not.toContain('x');
});

test('a second reply is news below the first, also in a letter that was deleted', async () => {
  const { inbox, time } = await openInbox();
  const replies: string[] = [];
  // The first reply has a `---` line of its own, which must not split it in two. From the second
  // round on, the letter has been deleted by the round before, and a new reply brings it back
  // unread.
  for (const reply of ['We look into it.\n---\nYours', 'Oil it.', 'Or turn it.']) {
    replies.push(reply);
    const answer = { id: '7', text: 'The dial sticks', reply, repliedAtMs: ++time.nowMs };
    const letter = replyLetter(answer, 'Reply');
    await inbox.postReply(letter);
    expect(inbox.messages.value).toMatchObject([{ read: false, dateMs: time.nowMs }]);
    // The stored body holds the replies so far, while `letter.body` holds only the latest.
    const [{ body } = letter] = inbox.messages.value;
    expect(splitReplyBody(body)).toEqual({ quote: 'The dial sticks', replies });

    await inbox.markRead(letter.id);
    // The same reply again leaves the body as it was, so `postReply` returns before it resets
    // `read` and `deleted`.
    await inbox.postReply(letter);
    expect(inbox.messages.value).toMatchObject([{ read: true, body }]);
    await inbox.delete(letter.id);
    await inbox.postReply(letter);
    expect(inbox.messages.value).toEqual([]);
  }
});

test('an answer is there for the account alone that it is for', async () => {
  const { inbox, scope, ids } = await openInbox();
  const important = { important: true };
  await inbox.post(letter('reply', 'guests', important));
  await inbox.post(letter('reply', 'lins', { ...important, accountId: 'lin' }));
  await inbox.markAllRead();
  expect(ids()).toEqual(['guests']);
  scope.value = 'lin';
  // The scope's listener starts a reload that nobody awaits, hence the polling. The badge is set
  // in the same go as the messages, so it can be read right after.
  await expect.poll(ids).toEqual(['lins', 'guests']);
  expect(inbox.badge.value).toEqual({ anyUnreadImportant: true, unreadCount: 1 });
  scope.value = 'maria';
  await expect.poll(ids).toEqual(['guests']);
  expect(inbox.badge.value.unreadCount).toBe(0);
  await inbox.forgetAccount('lin');
  scope.value = 'lin';
  await inbox.reload();
  expect(ids()).toEqual(['guests']);
});

test('a reminder that was tapped has its letter read, also one that is written later', async () => {
  const { inbox } = await openInbox();
  // No row has this id yet, so the update finds nothing; the store remembers the id and marks the
  // letter in the reload that follows `post`.
  await inbox.markReadByReminder('term:2026-4');
  const term = termLetter({ solarYear: 2026, number: 4 }, { title: '', body: '', dateMs: today });
  await inbox.post(term);
  expect(inbox.messages.value).toMatchObject([{ id: 'term:2026-4', read: true }]);
});
