import { type JsonObject, objectInText } from '#base/json.ts';
import type { RecordEntity } from './record-entity.ts';

/** Members of payloads that are asked of all records at once. */
export interface PayloadGlance {
  readonly entryId?: unknown;
  readonly conversationId?: unknown;
  readonly noteId?: unknown;
  readonly actionId?: unknown;
  readonly parentId?: unknown;
  readonly bodyRevision?: unknown;
  readonly parts?: unknown;
  /** Of a sign snapshot. */
  readonly input?: unknown;
  /** Of a sign snapshot; a glance shows only its "reading". */
  readonly result?: unknown;
}

const glances = new WeakMap<RecordEntity, PayloadGlance>();

/** What is asked of all records at once, for those with a late payload without reading that. */
export function glanceAt(record: RecordEntity): PayloadGlance {
  return glances.get(record) ?? record.payload;
}

const decoder = new TextDecoder();

/** A record whose payload stays a text until somebody wants more of it than a glance. */
export function withLatePayload(
  record: Omit<RecordEntity, 'payload'>,
  text: Uint8Array,
  glance: PayloadGlance,
): RecordEntity {
  let unread: Uint8Array | undefined = text;
  let payload: JsonObject = {};
  const late = {
    ...record,
    get payload() {
      if (unread) payload = objectInText(decoder.decode(unread)) ?? {};
      unread = undefined;
      return payload;
    },
  };
  glances.set(late, glance);
  return late;
}
