import type { JsonObject } from '#base/json.ts';
import type { RecordEntity } from './record-entity.ts';
import { searchableKinds } from './record-kinds.ts';

export function isSearchable({ kind, lifecycle }: RecordEntity): boolean {
  return lifecycle === 'active' && searchableKinds.has(kind);
}

/** Where the payloads of searchable records hold what people wrote or read. */
const readMembers = ['title', 'body', 'content', 'text', 'question', 'proposition'] as const;

/** What people read of a record, in lower case. */
export function readableText(payload: JsonObject): string {
  return readMembers
    .map((member) => payload[member])
    .filter((text) => typeof text === 'string')
    .join('\n')
    .toLowerCase();
}

/** Characters of the scripts written without spaces: kana, ideographs and Hangul syllables. */
const looseCharacter = /[\u3040-\u30ff\u3400-\u9fff\uac00-\ud7af]/g;

/** The text as the index takes it: each loose character stands once more as a word of its own. */
export function searchRowText(record: RecordEntity): string {
  const text = readableText(record.payload);
  return `${text} ${(text.match(looseCharacter) ?? []).join(' ')}`;
}
