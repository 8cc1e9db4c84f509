/*
 * Turns the untyped notices of a manifest into typed entries, and later into notices in one
 * language. Parsing drops an entry that lacks an id, a known kind or a readable date, but keeps
 * one without words. Whether a title can be shown is decided only when the reader's language is
 * known.
 */
import { objectIn, textOf } from '#base/json.ts';
import { addDays, gregorianDateText } from '#calendar/gregorian.ts';
import { inLanguage, type Localized, localizedIn } from './localized.ts';

/** Something that the maker tells everybody for a while. */
export interface ManifestNotice {
  readonly id: string;
  readonly kind: 'event' | 'system';
  /** The first and the last day: 2026-12-31 */
  readonly from: string;
  readonly to: string;
  readonly title: string;
  readonly body: string;
  readonly deepLink?: string | undefined;
  /**
   * Without a boolean in the manifest, a system notice is important and an event isn't.
   */
  readonly important: boolean;
}

/** A notice in all its languages. */
export interface NoticeEntry extends Omit<ManifestNotice, 'title' | 'body'> {
  readonly title: Localized<string>;
  readonly body: Localized<string>;
}

/** A day or month too many goes on in the next one. */
function dayIn(value: unknown): string | undefined {
  const [, year, month, day] = /^(\d{4})-(\d{2})-(\d{2})$/.exec(textOf(value) ?? '') ?? [];
  if (day === undefined) return undefined;
  // Counts months from zero so that the division carries into the year. For 2026-02-30 it finds
  // February 2026, and 29 days after its first comes 2026-03-02.
  const months = Number(year) * 12 + Number(month) - 1;
  const first = { year: Math.floor(months / 12), month: (months % 12) + 1, day: 1 };
  return gregorianDateText(addDays(first, Number(day) - 1));
}

/**
 * A blank text counts as absent, so the lookup can go on to another language; any other is kept
 * untrimmed.
 */
const wordsOf = (value: unknown): string | undefined =>
  textOf(value)?.trim() ? textOf(value) : undefined;

function noticeOf(value: unknown): NoticeEntry | undefined {
  const notice = objectIn(value) ?? {};
  const { kind } = notice;
  const id = textOf(notice.id);
  const from = dayIn(notice.from);
  const to = dayIn(notice.to);
  if (id === undefined || (kind !== 'event' && kind !== 'system') || !from || !to) return undefined;
  return {
    id,
    kind,
    from,
    to,
    title: localizedIn(notice.title, wordsOf),
    body: localizedIn(notice.body, wordsOf),
    deepLink: textOf(notice.deepLink),
    important: typeof notice.important === 'boolean' ? notice.important : kind === 'system',
  };
}

export const noticesIn = (value: unknown): readonly NoticeEntry[] =>
  Array.isArray(value) ? value.flatMap((each) => noticeOf(each) ?? []) : [];

/** Without those that have no title which the reader could read. */
export const localizedNotices = (
  notices: readonly NoticeEntry[],
  languageTag: string,
): readonly ManifestNotice[] =>
  notices.flatMap((notice) => {
    const title = inLanguage(notice.title, languageTag);
    // A missing title hides the notice, while a missing body only leaves it empty.
    return title ? [{ ...notice, title, body: inLanguage(notice.body, languageTag) ?? '' }] : [];
  });
