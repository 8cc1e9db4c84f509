/*
 * Checks how notices, releases and answers become letters, with no database involved. Notices and
 * releases are judged by one `reader`, whose clock, zone and versions decide which of them are
 * due; replies are built and then split again to show that quote and text come back.
 */
import { expect, test } from 'vitest';
import type { ManifestNotice } from '#backend/manifest/notices.ts';
import { parseReleaseEntry } from '#backend/manifest/release-feed.ts';
import { noticeLetters, releaseLetters } from './manifest-letters.ts';
import { replyLetter, splitReplyBody } from './reply-letter.ts';

const shanghai = { id: '', offsetMinutesAt: () => 480, abbreviationAt: () => 'CST' };
/**
 * 17:00 UTC on 25 March is 01:00 on the 26th at 480 minutes ahead, so the two calendars disagree
 * about today.
 */
const reader = {
  nowMs: Date.UTC(2026, 2, 25, 17),
  zone: shanghai,
  languageTag: 'en',
  newestVersion: '2.5.0',
  seenVersion: '2.3.0',
};

test('notices are letters on their days, as the device counts them', () => {
  const notice = (id: string, from: string, to: string): ManifestNotice => ({
    id,
    kind: 'event',
    from,
    to,
    title: id,
    body: '',
    important: false,
  });
  const notices = [
    notice('over', '2026-03-01', '2026-03-25'),
    notice('new', '2026-03-26', '2026-03-26'),
    notice('coming', '2026-03-27', '2026-04-01'),
  ];
  // `over` ended on the 25th, which is past here though not in UTC. The letter is dated from local
  // midnight of the 26th, 16:00 UTC the day before.
  expect(noticeLetters(notices, reader)).toMatchObject([
    { id: 'new', dateMs: Date.UTC(2026, 2, 25, 16) },
  ]);
});

test('releases are letters until they are known, and follow the language while they lie there', () => {
  const release = (version: string, emphasis = 'normal') =>
    parseReleaseEntry({
      version,
      emphasis,
      date: '2026-03-01',
      highlights: {
        en: [
          { title: 'A', body: 'a' },
          { title: 'B', body: 'b' },
        ],
      },
    })!;
  const releases = [
    release('2.6.0'),
    release('2.5.0', 'featured'),
    release('2.4.0', 'none'),
    release('2.3.0'),
    release('2.2.0'),
  ];
  // 2.6.0 is above the newest version, 2.4.0 has the emphasis `none` and 2.3.0 was seen. 2.2.0 is
  // older still, but its letter already lies there and is written again.
  const letters = releaseLetters(releases, reader, [{ id: 'release:2.2.0' }]);
  expect(letters.map(({ id }) => id)).toEqual(['release:2.5.0', 'release:2.2.0']);
  expect(letters[0]).toMatchObject({ title: '2.5.0 · A', body: 'A\na\n\nB\nb', important: true });
});

test('a reply quotes what it answers', () => {
  const reply = 'Thanks!\n\n---\n\nYours';
  const letter = replyLetter(
    { id: '7', text: '  The  dial\n sticks at noon', reply, repliedAtMs: 1 },
    'Reply',
  );
  // White space is collapsed first, then the title takes twelve characters of the text.
  expect(letter).toMatchObject({ id: 'reply:7', title: 'Reply · The dial sti' });
  expect(splitReplyBody(letter.body)).toEqual({
    quote: 'The dial sticks at noon',
    replies: ['Thanks!\n---\nYours'],
  });
  expect(splitReplyBody(' Only this ')).toEqual({ quote: '', replies: ['Only this'] });
});
