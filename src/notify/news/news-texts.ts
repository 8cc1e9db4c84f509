import type { ReleaseHighlight, ReleaseNotice } from '#backend/manifest/release-feed.ts';
import { isRealDate } from '#calendar/gregorian.ts';
import { isChineseLocaleTag, letterDay, shortDate } from '#l10n/names/date-words.ts';
import type { Text } from '#l10n/text.ts';

/** What the user hasn't heard of yet, or asks for once more. */
export interface News {
  readonly highlights: readonly ReleaseHighlight[];
  /** The version that brought them, or the last of several. */
  readonly version: string;
  /** The one that the user knew before. */
  readonly previousVersion?: string | undefined;
  /** They come from more than one release. */
  readonly several: boolean;
}

const numberWords = [undefined, 'numberWordOne', 'numberWordTwo', 'numberWordThree'] as const;

function whatsNewCountWord(text: Text, count: number): string {
  const word = numberWords[count];
  return word ? text(word) : String(count);
}

/** A range of versions runs from left to right in every language. */
export function newInText(text: Text, { several, previousVersion, version }: News) {
  if (!several || previousVersion === undefined) return text('releaseNotesNewIn', { version });
  return text('whatsNewVersionRange', {
    fromVersion: `\u2066${previousVersion}`,
    toVersion: `${version}\u2069`,
  });
}

export function whatsNewHeadline(text: Text, { highlights, several }: News): string {
  if (highlights.length === 0) return text('releaseNotesTitle');
  const count = whatsNewCountWord(text, highlights.length);
  return text(several ? 'whatsNewAdditionsAcrossReleases' : 'whatsNewAdditionsThisRelease', {
    count,
  });
}

/** As the reader writes a date; what is no date stays as it came. */
export function releaseDateText(text: Text, { date }: ReleaseNotice): string {
  const [, year, month, day] = /^(\d{4})-(\d{2})-(\d{2})(?:$|[T ])/.exec(date) ?? [];
  const known = { year: Number(year), month: Number(month), day: Number(day) };
  if (day === undefined || !isRealDate(known)) return date;
  return isChineseLocaleTag(text.localeName) ? letterDay(text, known) : shortDate(text, known);
}
