import type { FeedbackReply } from '#backend/feedback/reply-poll.ts';
import type { InboxMessage } from './inbox-message.ts';

const separator = '---';
const separatorLine = /\r?\n\s*---\s*\r?\n/;

const longestQuote = 200;

const firstCharacters = (text: string, count: number): string =>
  Array.from(text).slice(0, count).join('');

/** A letter that quotes what somebody wrote, and answers it. */
export function replyLetter(
  { id, text, reply, repliedAtMs, accountId }: FeedbackReply,
  label: string,
): InboxMessage {
  const written = text.trim().replace(/\s+/g, ' ');
  return {
    id: `reply:${id}`,
    kind: 'reply',
    title: `${label} · ${firstCharacters(written, 12)}`,
    body: `${firstCharacters(written, longestQuote)}\n\n${separator}\n\n${reply}`,
    dateMs: repliedAtMs,
    important: true,
    read: false,
    accountId,
  };
}

interface AnsweredWords {
  /** What the reader wrote; empty when it isn't known. */
  readonly quote: string;
  readonly reply: string;
}

export function splitReplyBody(body: string): AnsweredWords {
  const [first = '', ...rest] = body.split(separatorLine);
  if (rest.length === 0) return { quote: '', reply: first.trim() };
  const quote = first.trim();
  const isCut = Array.from(quote).length === longestQuote;
  return { quote: isCut ? `${quote}…` : quote, reply: rest.join(`\n${separator}\n`).trim() };
}
