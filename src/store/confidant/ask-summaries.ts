import { textOf } from '../records/json.ts';
import { glanceAt } from '../records/late-payload.ts';
import type { RecordEntity } from '../records/record-entity.ts';
import { readAs } from '../records/record-kinds.ts';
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

type Talk = Pick<AskSummary, 'questionCount' | 'lastActivityAtMs' | 'firstQuestion'>;

const newest = (a: RecordEntity, b: RecordEntity): number =>
  b.occurredAt - a.occurredAt || b.createdAt - a.createdAt;

const countedKinds: ReadonlySet<string> = new Set(['entry', 'conversation', 'message']);

/** Records by what they belong to. */
class Families {
  readonly #members = new Map<string, Set<RecordEntity>>();

  of(id: string): ReadonlySet<RecordEntity> {
    return this.#members.get(id) ?? new Set();
  }

  change(id: string, record: RecordEntity, isThere: boolean): void {
    const members = this.#members.get(id) ?? new Set();
    this.#members.set(id, members);
    if (isThere) members.add(record);
    else members.delete(record);
  }
}

/**
 * Sums up all conversations of a scope. It is asked after every change of any record, so it reads
 * again only what has changed: a record that is another object, or stands in another place.
 */
export class AskMarks {
  #seen: RecordEntity[] = [];
  readonly #entries = new Map<string, RecordEntity>();
  readonly #conversations = new Families();
  readonly #messages = new Families();
  readonly #talks = new Map<string, Talk>();
  readonly #newestTalk = new Map<string, string | undefined>();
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
      const conversationId = this.#conversationOf(records, entryId);
      if (conversationId === undefined && !draftSignIds.has(signId)) continue;
      const talk = conversationId === undefined ? undefined : this.#talkOf(records, conversationId);
      summaries.set(signId, { ...noAskSummary(signId), ...talk, conversationId });
    }
    this.#summaries = summaries;
    return summaries;
  }

  /** Takes in what is new; gives whether anything is. */
  #follow(records: RecordMap): boolean {
    const before = this.#seen;
    let place = 0;
    let hasChanged = false;
    const gone: RecordEntity[] = [];
    const come: RecordEntity[] = [];
    for (const record of records.values()) {
      const former = before[place];
      if (former !== record) {
        if (former) gone.push(former);
        come.push(record);
        before[place] = record;
      }
      place += 1;
    }
    gone.push(...before.splice(place));
    for (const record of gone) hasChanged = this.#note(record, false) || hasChanged;
    for (const record of come) hasChanged = this.#note(record, true) || hasChanged;
    return hasChanged;
  }

  #note(record: RecordEntity, isThere: boolean): boolean {
    const { id, kind } = record;
    if (!countedKinds.has(kind)) return false;
    const entryId = String(glanceAt(record).entryId);
    if (kind === 'entry') {
      if (isThere) this.#entries.set(id, record);
      else if (this.#entries.get(id) === record) this.#entries.delete(id);
      this.#newestTalk.delete(id);
    }
    if (kind === 'conversation') {
      this.#conversations.change(entryId, record, isThere);
      this.#newestTalk.delete(entryId);
      this.#talks.delete(id);
    }
    if (kind === 'message') {
      const conversationId = String(record.payload.conversationId);
      this.#messages.change(conversationId, record, isThere);
      this.#talks.delete(conversationId);
    }
    return true;
  }

  #conversationOf(records: RecordMap, entryId: string): string | undefined {
    if (!this.#newestTalk.has(entryId)) {
      const [first] = [...this.#conversations.of(entryId)]
        .filter((conversation) => isRecordAiEligible(records, conversation))
        .sort(newest);
      this.#newestTalk.set(entryId, first?.id);
    }
    return this.#newestTalk.get(entryId);
  }

  #talkOf(records: RecordMap, conversationId: string): Talk {
    const talk =
      this.#talks.get(conversationId) ??
      talkIn([...this.#messages.of(conversationId)].filter((m) => isRecordAiEligible(records, m)));
    this.#talks.set(conversationId, talk);
    return talk;
  }
}

function talkIn(messages: readonly RecordEntity[]): Talk {
  const questions = messages
    .filter((message) => readAs('message', message).role === 'user')
    .sort((a, b) => a.createdAt - b.createdAt);
  const first = questions[0] && readAs('message', questions[0]).body?.trim();
  return {
    questionCount: questions.length,
    lastActivityAtMs: messages.length
      ? messages.reduce((last, { createdAt }) => Math.max(last, createdAt), 0)
      : undefined,
    firstQuestion: first || undefined,
  };
}
