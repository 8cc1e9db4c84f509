import { type ClockReading, readingAt } from '#calendar/clock-reading.ts';
import { dayNumberOf } from '#calendar/gregorian.ts';
import { solarTerms } from '#calendar/solar-terms.ts';
import type { DeviceZone } from '#calendar/zone-clock.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { letterDay, shortDay } from '#l10n/names/date-words.ts';
import { solarTermNameOf } from '#l10n/names/solar-terms.ts';
import type { FixedMessageKey, Text } from '#l10n/text.ts';
import type { InboxKind, InboxMessage } from '#store/inbox/inbox-message.ts';
import { splitReplyBody } from '#store/inbox/reply-letter.ts';
import { termNumberOf } from '#store/inbox/term-letter.ts';

interface KindWords {
  readonly name: FixedMessageKey;
  /** For where there is room for a letter or two. */
  readonly mark: FixedMessageKey;
}

export const kindWords: Readonly<Record<InboxKind, KindWords>> = {
  release: { name: 'letterKindRelease', mark: 'kindMarkVersion' },
  term: { name: 'letterKindTerm', mark: 'kindMarkTerm' },
  event: { name: 'letterKindEvent', mark: 'kindMarkEvent' },
  system: { name: 'letterKindNotice', mark: 'kindMarkNotice' },
  reply: { name: 'replyLabel', mark: 'kindMarkReply' },
};

const titleJoint = ' · ';

/**
 * A reply was headed in the language of its day, and is shown in the reader's. Its title has but the
 * first characters of what was written.
 */
export function displayTitleOf(text: Text, { kind, title, body }: InboxMessage): string {
  if (kind !== 'reply' || !title.includes(titleJoint)) return title;
  const words = title.slice(title.indexOf(titleJoint) + titleJoint.length);
  const isCut = splitReplyBody(body).quote.length > words.length;
  return joinTexts(text, [text('replyLabel'), isCut ? `${words.trimEnd()}…` : words]);
}

/** One line of it, for the list. */
export function previewOf({ kind, body }: InboxMessage): string {
  const { quote, replies } = splitReplyBody(body);
  return (kind === 'reply' ? replies.at(-1) || quote : body).replace(/\s+/g, ' ').trim();
}

const dateOf = ({ dateMs }: InboxMessage, zone: DeviceZone): ClockReading =>
  readingAt(dateMs, zone.offsetMinutesAt(dateMs));

/** Today as a day number, by the device's clock. */
export const dayNumberAt = (instantMs: number, zone: DeviceZone): number =>
  dayNumberOf(readingAt(instantMs, zone.offsetMinutesAt(instantMs)));

export function dateLabelOf(
  text: Text,
  letter: InboxMessage,
  { zone, today }: { readonly zone: DeviceZone; readonly today: number },
): string {
  const date = dateOf(letter, zone);
  return dayNumberOf(date) === today ? text('todayHeading') : shortDay(text, date);
}

/** The letters since Monday, and those before. */
export function byWeek(
  letters: readonly InboxMessage[],
  { zone, today }: { readonly zone: DeviceZone; readonly today: number },
) {
  // A Julian day number that seven divides is a Monday.
  const monday = today - (today % 7);
  const isOfThisWeek = (letter: InboxMessage) => dayNumberOf(dateOf(letter, zone)) >= monday;
  return [
    { header: 'inboxThisWeek', letters: letters.filter(isOfThisWeek) },
    { header: 'inboxEarlier', letters: letters.filter((letter) => !isOfThisWeek(letter)) },
  ] as const;
}

export function inboxLetterEyebrow(text: Text, letter: InboxMessage, zone: DeviceZone): string {
  const date = dateOf(letter, zone);
  const termNumber = termNumberOf(letter);
  return joinTexts(text, [
    text(kindWords[letter.kind].name),
    letterDay(text, date),
    termNumber !== undefined && solarTermNameOf(text, solarTerms[termNumber - 1]!.name),
  ]);
}
