import { isDatabaseError } from '#platform/store-error.ts';
import { objectIn, textOf } from './json.ts';
import type { RecordEntity } from './record-entity.ts';
import type { RecordStore } from './record-store.ts';
import type { RecordMap } from './scope-records.ts';
import { logSearchFailure } from './search-index.ts';
import { hasLooseCharacters, isSearchable, readableText } from './search-text.ts';

const resultLimit = 50;

/** What the user kept in this scope and contains the text, the newest first. */
export async function searchRecords(
  store: RecordStore,
  scope: string,
  query: string,
): Promise<readonly RecordEntity[]> {
  const needle = query.trim().toLowerCase();
  const expression = matchExpression(needle);
  if (expression === '') return [];
  const records = store.loadedRecords(scope);
  const candidates = (await indexedRecords(store, scope, expression)) ?? [
    ...[...records.values()].filter(isSearchable),
  ];
  const found: RecordEntity[] = [];
  for (const record of candidates.sort((a, b) => b.occurredAt - a.occurredAt)) {
    if (found.length === resultLimit) break;
    if (readableText(record.payload).includes(needle) && isRecordAiEligible(records, record))
      found.push(record);
  }
  return found;
}

/** Every word begins like this; a word in a script without spaces is searched by its characters. */
export function matchExpression(needle: string): string {
  const words = needle.match(/[\p{L}\p{N}]+/gu) ?? [];
  const terms = words.flatMap((word) => (hasLooseCharacters(word) ? [...word] : [word]));
  return terms.map((term) => `${term}*`).join(' AND ');
}

/** Nothing when the index can't be asked. */
async function indexedRecords(
  store: RecordStore,
  scope: string,
  expression: string,
): Promise<RecordEntity[] | undefined> {
  try {
    const rows = await store.database.query(
      'SELECT id FROM records_v3_search WHERE scope=? AND records_v3_search MATCH ?',
      [scope, expression],
    );
    const found = rows.map(({ id }) => store.loadedRecordInScope(scope, String(id)));
    return found.filter((record) => record !== undefined);
  } catch (error) {
    if (!isDatabaseError(error)) throw error;
    logSearchFailure('search', error);
    return undefined;
  }
}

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

/** A found note or message as the shelf shows it; nothing for other records. */
export function buildSearchHit(
  record: RecordEntity,
  signId: string,
  query: string,
): SearchHit | undefined {
  const { id, kind, payload, occurredAt: timeMs } = record;
  const body = textOf(payload.body);
  if (body === undefined || (kind !== 'note' && kind !== 'message')) return undefined;
  const snippet = searchSnippet(body, query);
  return kind === 'note'
    ? { signId, kind, snippet, timeMs, recordId: undefined, isFromAssistant: false }
    : {
        signId,
        kind: 'ask',
        snippet,
        timeMs,
        recordId: id,
        isFromAssistant: payload.role === 'assistant',
      };
}

/** The sign whose reading the record belongs to, if it stands on the shelf. */
export function searchHitSignId(records: RecordMap, record: RecordEntity): string | undefined {
  const entry = records.get(String(record.payload.entryId));
  const isShown = entry?.lifecycle === 'active' && entry.payload.signShelfHidden !== true;
  return isShown ? textOf(entry.payload.signId) : undefined;
}

const snippetLength = 60;
const snippetLead = 20;

export function searchSnippet(text: string, query: string): string {
  const line = text.replace(/\s+/g, ' ').trim();
  const match = line.toLowerCase().indexOf(query.trim().toLowerCase());
  const characters = [...line];
  if (match < 0 || characters.length <= snippetLength) return line;
  const start = Math.max(0, [...line.slice(0, match)].length - snippetLead);
  const end = Math.min(characters.length, start + snippetLength);
  const cut = characters.slice(start, end).join('');
  return `${start > 0 ? '…' : ''}${cut}${end < characters.length ? '…' : ''}`;
}
