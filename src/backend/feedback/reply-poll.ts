import { instantOf, numberOf, objectIn, textOf, valueInBytes } from '#base/json.ts';
import { msPerDay } from '#calendar/clock-reading.ts';
import type { Clock } from '#platform/clock.ts';
import type { Http } from '#platform/http.ts';
import { numberIn, type PreferencesStore } from '#platform/preferences.ts';
import { toBackend } from '../to-backend.ts';
import { repliesSinceKey, type SentFeedback, sentRecords } from './feedback-records.ts';

/** What the makers have answered. */
export interface FeedbackReply {
  /** Of the message that it answers. */
  readonly id: string;
  readonly reply: string;
  /** That message itself. */
  readonly text: string;
  readonly repliedAtMs: number;
  /** Whom it is for; nothing for a guest. */
  readonly accountId?: string | undefined;
}

export interface ReplyPollParts {
  /** Of the backend. */
  readonly address: string;
  readonly http: Http;
  readonly preferences: PreferencesStore;
  readonly clock: Clock;
  /** Nothing for a guest, or while there is none to be had. */
  readonly accessToken: () => Promise<string | undefined>;
  readonly accountId: () => string | undefined;
  /** Puts an answer where it is read; the same one may come again and again. */
  readonly deliver: (reply: FeedbackReply) => Promise<void>;
}

const keyLastsMs = 180 * msPerDay;
const pauseMs = 10 * 60 * 1000;
const answerMs = 20_000;
const mostTokens = 20;

/** Nothing for a damaged answer, which must not hold up the others. */
function replyIn(value: unknown, nowMs: number): FeedbackReply | undefined {
  const { id, reply, text, repliedAt } = objectIn(value) ?? {};
  const toldMs = numberOf(repliedAt ?? nowMs);
  // A time ahead of now would keep all later answers from being asked for.
  const repliedAtMs = toldMs === undefined ? undefined : instantOf(Math.min(toldMs, nowMs));
  const words = textOf(text ?? '');
  if (typeof id !== 'string' || typeof reply !== 'string') return undefined;
  if (words === undefined || repliedAtMs === undefined) return undefined;
  return { id, reply, text: words, repliedAtMs: Math.trunc(repliedAtMs) };
}

/** First those of messages without an answer, then those whose answer may be followed by another. */
function askedKeys(sent: readonly SentFeedback[], nowMs: number): readonly string[] {
  const newestFirst = sent.filter(({ sentAt }) => nowMs - sentAt < keyLastsMs).reverse();
  return newestFirst
    .sort((a, b) => Number(a.closed) - Number(b.closed))
    .slice(0, mostTokens)
    .map(({ replyToken }) => replyToken);
}

/** Asks now and then whether there are answers to what was written on this device or account. */
export class ReplyPoll {
  readonly #parts: ReplyPollParts;
  readonly #sent;
  #lastPollMs: number | undefined;

  constructor(parts: ReplyPollParts) {
    this.#parts = parts;
    this.#sent = sentRecords(parts.preferences);
  }

  /** Gives how many there are, former ones among them. */
  async poll(): Promise<number> {
    const nowMs = this.#parts.clock.now();
    const isTooSoon =
      this.#lastPollMs !== undefined && Math.abs(nowMs - this.#lastPollMs) < pauseMs;
    if (isTooSoon) return 0;
    this.#lastPollMs = nowMs;
    try {
      return await this.#takeReplies(nowMs);
    } catch (error) {
      console.warn(`feedback replies: ${error}`);
      return 0;
    }
  }

  async #takeReplies(nowMs: number): Promise<number> {
    const { preferences, accessToken, accountId, deliver } = this.#parts;
    const token = await accessToken();
    const replyTokens = askedKeys(this.#sent.read(), nowMs);
    if (!token && replyTokens.length === 0) return 0;
    const account = token && accountId();
    const storedMs = account && numberIn(preferences, repliesSinceKey(account));
    const sinceMs = storedMs && storedMs <= nowMs ? storedMs : undefined;

    const answers = await this.#ask(token, replyTokens, sinceMs);
    // Whoever has left meanwhile gets theirs another time, if they still have an account.
    if (account && account !== accountId()) return 0;
    const replies = answers.flatMap((answer) => replyIn(answer, nowMs) ?? []);
    const writers = new Map(this.#sent.read().map((sent) => [sent.id, sent.accountId]));
    for (const reply of replies) {
      const writer = writers.has(reply.id) ? writers.get(reply.id) : account;
      await deliver({ ...reply, accountId: writer ?? undefined });
    }

    const answered = new Set(replies.map(({ id }) => id));
    const isFirst = ({ id, closed }: SentFeedback) => !closed && answered.has(id);
    if (this.#sent.read().some(isFirst))
      await this.#sent.change((records) =>
        records.map((sent) => (isFirst(sent) ? { ...sent, closed: true } : sent)),
      );
    const latestMs = Math.max(sinceMs ?? 0, ...replies.map(({ repliedAtMs }) => repliedAtMs));
    if (account && latestMs > 0) await preferences.set(repliesSinceKey(account), latestMs);
    return replies.length;
  }

  async #ask(
    token: string | undefined,
    replyTokens: readonly string[],
    sinceMs: number | undefined,
  ): Promise<readonly unknown[]> {
    const { address, http } = this.#parts;
    const request = {
      path: '/api/v2/app/feedback/replies',
      query: sinceMs === undefined ? undefined : { since: sinceMs },
      accessToken: token,
      headers: {
        ...(replyTokens.length > 0 && { 'X-Tessavel-Reply-Tokens': replyTokens.join(',') }),
      },
      hasSecretHeaders: true,
      timeoutMs: answerMs,
    };
    const { status, body } = await http.send(toBackend(address, request));
    const replies = status === 200 ? objectIn(valueInBytes(body))?.replies : undefined;
    return Array.isArray(replies) ? replies : [];
  }
}
