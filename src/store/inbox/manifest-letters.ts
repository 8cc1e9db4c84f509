/*
 * Turns the manifest's notices and release entries into unread inbox messages for one reader. Both
 * kinds get their date from the same helper, which places a written day on the reader's clock. A
 * release letter's id is built from its version, and that id is how a release already in the
 * letterbox is recognised when the letters are made again.
 */
import type { ManifestNotice } from '#backend/manifest/notices.ts';
import { localizedReleaseMessages, type ReleaseEntry } from '#backend/manifest/release-feed.ts';
import { compareVersionTriples } from '#backend/manifest/version-triple.ts';
import { readingAt, readingOn } from '#calendar/clock-reading.ts';
import { gregorianDateText, isRealDate } from '#calendar/gregorian.ts';
import { type DeviceZone, ZoneClock } from '#calendar/zone-clock.ts';
import type { InboxMessage } from './inbox-message.ts';

/** Whose letters they are to be. */
export interface LetterReader {
  readonly nowMs: number;
  readonly zone: DeviceZone;
  /** In which the maker's texts are read. */
  readonly languageTag: string;
  /** The newest release that is told of: the version that runs, or one that is offered. */
  readonly newestVersion: string;
  /**
   * While this is undefined, every release up to `newestVersion` counts as news.
   */
  readonly seenVersion: string | undefined;
}

const releasePrefix = 'release:';

export const releaseLetterId = (version: string): string => `${releasePrefix}${version}`;

/**
 * An id without the prefix comes back whole, so the result is a version only for release letters.
 */
export const versionOfLetter = ({ id }: Pick<InboxMessage, 'id'>): string =>
  id.startsWith(releasePrefix) ? id.slice(releasePrefix.length) : id;

/** Midnight of a day written as 2026-12-31, on the reader's clock. */
function startOfDayMs(day: string, { nowMs, zone }: LetterReader): number {
  // Anchored at the start only, so whatever follows the day is ignored. Text that doesn't match
  // leaves the parts undefined, and they become NaN below.
  const [, year, month, date] = /^(\d{4})-(\d{2})-(\d{2})/.exec(day) ?? [];
  const start = { year: Number(year), month: Number(month), day: Number(date) };
  // A day that can't be real dates the letter now, so a faulty date in the manifest doesn't lose
  // the letter.
  return isRealDate(start) ? new ZoneClock('', zone).fromLocal(readingOn(start)) : nowMs;
}

/** Those of today. */
export function noticeLetters(
  notices: readonly ManifestNotice[],
  reader: LetterReader,
): readonly InboxMessage[] {
  const { nowMs, zone } = reader;
  // The days are compared as text, which puts them in order only while they are written year first
  // with padded numbers. Both ends count: a notice to 2026-12-31 still shows on that day.
  const today = gregorianDateText(readingAt(nowMs, zone.offsetMinutesAt(nowMs)));
  return notices
    .filter(({ from, to }) => from <= today && today <= to)
    .map(({ id, kind, title, body, deepLink, important, from }) => ({
      id,
      kind,
      title,
      body,
      deepLink,
      important,
      dateMs: startOfDayMs(from, reader),
      read: false,
    }));
}

/** Those that the reader doesn't know yet, and those that lie in the letterbox already. */
export function releaseLetters(
  releases: readonly ReleaseEntry[],
  reader: LetterReader,
  present: readonly Pick<InboxMessage, 'id'>[],
): readonly InboxMessage[] {
  const { languageTag, newestVersion, seenVersion } = reader;
  const presentIds = new Set(present.map(({ id }) => id));
  const isNews = (version: string) =>
    seenVersion === undefined || compareVersionTriples(version, seenVersion) > 0;
  // With 2.0.0 seen and 2.1.0 newest, 2.1.0 is told, 2.0.0 only if its letter is present, and
  // 2.2.0 not even then.
  const told = releases.filter(
    ({ version, emphasis }) =>
      emphasis !== 'none' &&
      compareVersionTriples(version, newestVersion) <= 0 &&
      (isNews(version) || presentIds.has(releaseLetterId(version))),
  );
  return told.flatMap((release) => {
    const { version, emphasis, date } = release;
    const highlights = localizedReleaseMessages(release, languageTag);
    const [first] = highlights;
    // The title needs a first message; a release without any adds no letter, since `flatMap` drops
    // the empty array.
    if (!first) return [];
    return {
      id: releaseLetterId(version),
      kind: 'release',
      title: `${version} · ${first.title}`,
      body: highlights.map(({ title, body }) => `${title}\n${body}`).join('\n\n'),
      dateMs: startOfDayMs(date, reader),
      important: emphasis === 'featured',
      read: false,
    };
  });
}
