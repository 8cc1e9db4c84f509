import { filledTextOf, textOf } from '#base/json.ts';
import type { RecordEntity } from '../records/record-entity.ts';
import { isRecordAiEligible } from '../records/record-search.ts';
import type { RecordMap } from '../records/scope-records.ts';

/** What lists of readings say of the questions about one of them. */
export interface AskSummary {
  readonly signId: string;
  readonly conversationId: string | undefined;
  readonly questionCount: number;
  readonly lastActivityAtMs: number | undefined;
  readonly firstQuestion: string | undefined;
}

export type AskSummaries = ReadonlyMap<string, AskSummary>;

export const noAskSummary = (signId: string): AskSummary => ({
  signId,
  conversationId: undefined,
  questionCount: 0,
  lastActivityAtMs: undefined,
  firstQuestion: undefined,
});

const countedKinds: ReadonlySet<string> = new Set(['entry', 'conversation', 'message']);

type Groups = Map<string, RecordEntity[]>;

function put(groups: Groups, id: string, record: RecordEntity): void {
  const group = groups.get(id);
  if (group) group.push(record);
  else groups.set(id, [record]);
}

function drop(groups: Groups, id: string, record: RecordEntity): void {
  const group = groups.get(id);
  const place = group?.indexOf(record) ?? -1;
  if (place >= 0) group!.splice(place, 1);
}

/** Most records refer to nothing but what they belong to, and that is looked at before. */
const isEligible = (records: RecordMap, record: RecordEntity): boolean =>
  record.payload.sourceRefs === undefined
    ? record.lifecycle === 'active'
    : isRecordAiEligible(records, record);

/**
 * Sums up all conversations of a scope. It is asked after every change of any record, so it reads
 * again only what has changed: a record that is another object, or stands in another place.
 */
export class AskMarks {
  readonly #seen: RecordEntity[] = [];
  readonly #entries = new Map<string, RecordEntity>();
  /** By entry. */
  readonly #conversations: Groups = new Map();
  /** By conversation. */
  readonly #messages: Groups = new Map();
  readonly #entryOf = new Map<string, string>();
  /** By entry, as far as nothing about it has changed; nothing for those without a conversation. */
  readonly #known = new Map<string, AskSummary | undefined>();
  #summaries: AskSummaries = new Map();
  #drafts = '';

  /** By sign: those with a conversation, and those for which a question is being written. */
  update(records: RecordMap, draftSignIds: ReadonlySet<string>): AskSummaries {
    const hasChanged = this.#follow(records);
    const drafts = [...draftSignIds].sort().join(' ');
    if (!hasChanged && drafts === this.#drafts) return this.#summaries;
    this.#drafts = drafts;
    const summaries = new Map<string, AskSummary>();
    for (const [entryId, entry] of this.#entries) {
      const signId = textOf(entry.payload.signId);
      if (signId === undefined || entry.lifecycle !== 'active') continue;
      const summary = this.#summaryOf(records, entryId, signId);
      if (summary) summaries.set(signId, summary);
      else if (draftSignIds.has(signId) && !summaries.has(signId))
        summaries.set(signId, noAskSummary(signId));
    }
    this.#summaries = summaries;
    return summaries;
  }

  /** Takes in what is new; gives whether anything is. */
  #follow(records: RecordMap): boolean {
    const seen = this.#seen;
    const gone: RecordEntity[] = [];
    const come: RecordEntity[] = [];
    let place = 0;
    for (const record of records.values()) {
      const former = seen[place];
      if (former !== record) {
        if (former) gone.push(former);
        come.push(record);
        seen[place] = record;
      }
      place += 1;
    }
    for (const record of seen.splice(place)) gone.push(record);
    for (const record of gone) this.#note(record, drop);
    for (const record of come) this.#note(record, put);
    return [...gone, ...come].some(({ kind }) => countedKinds.has(kind));
  }

  #note(record: RecordEntity, change: typeof put): void {
    const { id, kind } = record;
    if (!countedKinds.has(kind)) return;
    // That of others may be read only now, which takes a while.
    const { payload } = record;
    if (kind === 'entry') {
      if (change === put) this.#entries.set(id, record);
      else if (this.#entries.get(id) === record) this.#entries.delete(id);
      this.#known.delete(id);
      return;
    }
    if (kind === 'conversation') {
      const entryId = String(payload.entryId);
      this.#known.delete(entryId);
      this.#entryOf.set(id, entryId);
      change(this.#conversations, entryId, record);
      return;
    }
    const conversationId = String(payload.conversationId);
    this.#known.delete(this.#entryOf.get(conversationId) ?? '');
    change(this.#messages, conversationId, record);
  }

  #summaryOf(records: RecordMap, entryId: string, signId: string): AskSummary | undefined {
    if (this.#known.has(entryId)) return this.#known.get(entryId);
    let newest: RecordEntity | undefined;
    for (const conversation of this.#conversations.get(entryId) ?? [])
      if (isEligible(records, conversation) && (!newest || isNewer(conversation, newest)))
        newest = conversation;
    const messages = this.#messages.get(newest?.id ?? '') ?? [];
    const summary = newest && {
      signId,
      conversationId: newest.id,
      ...talkIn(messages.filter((message) => isEligible(records, message))),
    };
    this.#known.set(entryId, summary);
    return summary;
  }
}

const isNewer = (a: RecordEntity, b: RecordEntity): boolean =>
  (a.occurredAt - b.occurredAt || a.createdAt - b.createdAt) > 0;

function talkIn(messages: readonly RecordEntity[]) {
  let questionCount = 0;
  let first: RecordEntity | undefined;
  let lastActivityAtMs: number | undefined;
  for (const message of messages) {
    const { createdAt, payload } = message;
    lastActivityAtMs = Math.max(lastActivityAtMs ?? createdAt, createdAt);
    if (payload.role !== 'user') continue;
    questionCount += 1;
    if (!first || createdAt < first.createdAt) first = message;
  }
  const firstQuestion = filledTextOf(first?.payload.body);
  return { questionCount, lastActivityAtMs, firstQuestion };
}
