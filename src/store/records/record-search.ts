import { objectIn } from '#base/json.ts';
import { NarrowingSearch } from '#base/narrowing-search.ts';
import { placesIn, plainText } from '#base/plain-text.ts';
import type { RecordEntity } from './record-entity.ts';
import { readAs } from './record-kinds.ts';
import type { RecordStore } from './record-store.ts';
import type { RecordMap } from './scope-records.ts';
import { isSearchable, readableText } from './search-text.ts';

const resultLimit = 50;

/** Besides blanks and punctuation there must be something to look for. */
const soughtCharacter = /[^\p{P}\s]/u;

const soughtTexts = new WeakMap<RecordEntity, string>();

/** Kept from one letter of a query to the next: to make it takes longer than to search it. */
function soughtText(record: RecordEntity): string {
  const known = soughtTexts.get(record);
  if (known !== undefined) return known;
  const text = plainText(readableText(record.payload));
  soughtTexts.set(record, text);
  return text;
}

/** What is wanted of all that the user kept in this scope, as it is now. */
function openSearch(
  store: RecordStore,
  scope: string,
  isWanted: (record: RecordEntity) => boolean = () => true,
) {
  const records = store.loadedRecords(scope);
  const wanted = [...records.values()]
    .filter((record) => isSearchable(record) && isWanted(record))
    .sort((a, b) => b.occurredAt - a.occurredAt);
  const texts = new NarrowingSearch(wanted, soughtText);
  return {
    /** The newest that contain the text. */
    find(query: string): readonly RecordEntity[] {
      const needle = plainText(query.trim());
      if (!soughtCharacter.test(needle)) return [];
      const found: RecordEntity[] = [];
      for (const record of texts.find(needle)) {
        if (found.length === resultLimit) break;
        if (isRecordAiEligible(records, record)) found.push(record);
      }
      return found;
    },
    readAhead: (hasTime: () => boolean) => texts.readAhead(hasTime),
  };
}

/** All that the user kept in this scope and contains the text, the newest first. */
export const searchRecords = (
  store: RecordStore,
  scope: string,
  query: string,
): readonly RecordEntity[] => openSearch(store, scope).find(query);

/** Whether the record and all that it refers to are there and may be shown to others. */
export function isRecordAiEligible(
  records: RecordMap,
  record: RecordEntity,
  visited: ReadonlySet<string> = new Set(),
): boolean {
  if (record.lifecycle !== 'active' || visited.has(record.id)) return false;
  const seen = new Set([...visited, record.id]);
  const { entryId, conversationId, noteId, sourceRefs } = record.payload;
  const parents = [entryId, conversationId, noteId]
    .filter((id) => id !== record.id)
    .map((id) => records.get(String(id)));
  const sources = (Array.isArray(sourceRefs) ? sourceRefs : []).map((source) =>
    records.get(String(objectIn(source)?.objectId)),
  );
  return (
    parents.every((parent) => !parent || isRecordAiEligible(records, parent, seen)) &&
    sources.every(
      (source) =>
        !source || (source.lifecycle === 'active' && source.payload.aiPolicy !== 'excluded'),
    )
  );
}

export interface SearchHit {
  readonly signId: string;
  readonly kind: 'note' | 'ask';
  readonly snippet: string;
  readonly timeMs: number;
  /** The message that was found. */
  readonly recordId: string | undefined;
  readonly isFromAssistant: boolean;
}

export interface ShelfSearch {
  /** The newest notes and messages that contain the text. */
  find(query: string): readonly SearchHit[];
  /** Prepares the search while there is time; tells whether it is done. */
  readAhead(hasTime: () => boolean): boolean;
}

/** Looks through the notes and messages of the readings with these signs, as they are now. */
export function openShelfSearch(
  store: RecordStore,
  scope: string,
  signs: { has(signId: string): boolean },
): ShelfSearch {
  const records = store.loadedRecords(scope);
  const signIdOf = ({ payload }: RecordEntity) => {
    const entry = records.get(String(payload.entryId));
    const { signId, signShelfHidden } = readAs('entry', entry ?? { payload: {} });
    return signShelfHidden ? undefined : signId;
  };
  const isWanted = (record: RecordEntity) =>
    (record.kind === 'note' || record.kind === 'message') && signs.has(signIdOf(record) ?? '');
  const search = openSearch(store, scope, isWanted);
  const hitOf = (record: RecordEntity, query: string): SearchHit => {
    const { id, kind, occurredAt } = record;
    const { body = '', role } = readAs('message', record);
    return {
      signId: signIdOf(record)!,
      kind: kind === 'note' ? 'note' : 'ask',
      snippet: searchSnippet(body, query),
      timeMs: occurredAt,
      recordId: kind === 'note' ? undefined : id,
      isFromAssistant: role === 'assistant',
    };
  };
  return {
    find: (query) => search.find(query).map((record) => hitOf(record, query)),
    readAhead: search.readAhead,
  };
}

const snippetLength = 60;
const snippetLead = 20;

export function searchSnippet(text: string, query: string): string {
  const line = text.replace(/\s+/g, ' ').trim();
  const characters = [...line];
  if (characters.length <= snippetLength) return line;
  const [match] = placesIn(line, plainText(query.trim()));
  if (!match) return line;
  const start = Math.max(0, [...line.slice(0, match.start)].length - snippetLead);
  const end = Math.min(characters.length, start + snippetLength);
  const cut = characters.slice(start, end).join('');
  return `${start > 0 ? '…' : ''}${cut}${end < characters.length ? '…' : ''}`;
}
