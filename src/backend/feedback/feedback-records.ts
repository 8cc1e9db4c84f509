import { integerOf, type JsonObject, objectIn, objectInText, textOf, textsOf } from '#base/json.ts';
import { type PreferencesStore, setOrRestore, textsIn } from '#platform/preferences.ts';

/** Something that was written to the makers and hasn't reached them yet. */
export interface PendingFeedback {
  /** Tells the backend that a second try is no second message. */
  readonly clientOpId: string;
  /** The key to the answer, for who has no account. */
  readonly replyToken: string;
  /** Who was signed in when it was written; nothing for a guest. */
  readonly accountId: string | null;
  readonly text: string;
  readonly contact: string | null;
  readonly locale: string;
  /** Nothing when the writer wanted none to go along. */
  readonly diag: JsonObject | null;
  readonly imagePaths: readonly string[];
  readonly createdAt: number;
}

/** Something that the makers have, and may answer. */
export interface SentFeedback {
  readonly id: string;
  readonly replyToken: string;
  /** Who wrote it; nothing for a guest. */
  readonly accountId: string | null;
  readonly text: string;
  readonly sentAt: number;
  /** It was answered, and may be once more. */
  readonly closed: boolean;
}

function pendingFeedbackIn(record: JsonObject): PendingFeedback | undefined {
  const clientOpId = textOf(record.clientOpId);
  const replyToken = textOf(record.replyToken);
  const text = textOf(record.text);
  const createdAt = integerOf(record.createdAt);
  if (clientOpId === undefined || replyToken === undefined) return undefined;
  if (text === undefined || createdAt === undefined) return undefined;
  return {
    clientOpId,
    replyToken,
    accountId: textOf(record.accountId) ?? null,
    text,
    contact: textOf(record.contact) ?? null,
    locale: textOf(record.locale) ?? 'zh',
    diag: objectIn(record.diag) ?? null,
    imagePaths: textsOf(record.imagePaths),
    createdAt,
  };
}

function sentFeedbackIn(record: JsonObject): SentFeedback | undefined {
  const id = textOf(record.id);
  const replyToken = textOf(record.replyToken);
  const sentAt = integerOf(record.sentAt);
  if (id === undefined || replyToken === undefined || sentAt === undefined) return undefined;
  return {
    id,
    replyToken,
    accountId: textOf(record.accountId) ?? null,
    text: textOf(record.text) ?? '',
    sentAt,
    closed: record.closed === true,
  };
}

/** A list that the preferences keep, the oldest first. What can't be read of it is left out. */
class FeedbackRecords<Kept extends object> {
  readonly #preferences: PreferencesStore;
  readonly #key: string;
  readonly #parse: (record: JsonObject) => Kept | undefined;

  constructor(
    preferences: PreferencesStore,
    key: string,
    parse: (record: JsonObject) => Kept | undefined,
  ) {
    this.#preferences = preferences;
    this.#key = key;
    this.#parse = parse;
  }

  read(): readonly Kept[] {
    return (textsIn(this.#preferences, this.#key) ?? []).flatMap((text) => {
      const record = objectInText(text);
      return (record && this.#parse(record)) ?? [];
    });
  }

  /** Changes the list as it is now; false when the new one couldn't be stored. */
  change(work: (records: readonly Kept[]) => readonly Kept[]): Promise<boolean> {
    const texts = work(this.read()).map((record) => JSON.stringify(record));
    return setOrRestore(this.#preferences, this.#key, texts);
  }
}

/** Names the time of the newest answer that an account has got here. */
export const repliesSinceKey = (accountId: string) =>
  `tessavel_feedback_replies_since_${accountId}`;

export const pendingRecords = (preferences: PreferencesStore) =>
  new FeedbackRecords(preferences, 'tessavel_feedback_pending', pendingFeedbackIn);

export const sentRecords = (preferences: PreferencesStore) =>
  new FeedbackRecords(preferences, 'tessavel_feedback_sent', sentFeedbackIn);
