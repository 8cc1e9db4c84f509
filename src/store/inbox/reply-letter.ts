import type { FeedbackReply } from '#backend/feedback/reply-poll.ts';
import type { InboxMessage } from './inbox-message.ts';

const separator = '---';
const separatorLine = /\r?\n\s*---\s*\r?\n/;
/** Between two replies; the makers may draw the other line themselves. */
const replyJoint = '\n\n· · ·\n\n';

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
  /** The latest last. */
  readonly replies: readonly string[];
}

function partsOf(body: string): readonly [quote: string, replies: string] {
  const [first = '', ...rest] = body.split(separatorLine);
  return rest.length === 0
    ? ['', first.trim()]
    : [first.trim(), rest.join(`\n${separator}\n`).trim()];
}

export function splitReplyBody(body: string): AnsweredWords {
  const [quote, replies] = partsOf(body);
  const isCut = Array.from(quote).length === longestQuote;
  return { quote: isCut ? `${quote}…` : quote, replies: replies.split(replyJoint) };
}

/** The body of a letter with the reply of another one below its own; as it was if it has that one. */
export function withReplyOf(body: string, other: string): string {
  const [before, next] = [body, other].map((text) => replyJoint + partsOf(text)[1] + replyJoint);
  return before!.includes(next!) ? body : body + replyJoint + partsOf(other)[1];
}
