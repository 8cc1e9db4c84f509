import { sha256Hex } from '#base/digests.ts';
import { type JsonObject, objectIn, objectInText, textOf, textsOf } from '#base/json.ts';
import type { ItemRecord } from '../records/item-record.ts';
import type { ScopeMigration } from './scope-migration.ts';

/** What an item tells of a conversation; long ones were cut into pieces. */
export function legacyAiData(
  { items }: Pick<ScopeMigration, 'items'>,
  { payload, deleted }: ItemRecord,
): JsonObject | undefined {
  if (deleted || !payload) return undefined;
  const data = objectIn(payload.data);
  if (data || !Array.isArray(payload.parts)) return data;
  const pieces = textsOf(payload.parts).map((id) => {
    const part = items.get(`ai_part/${id}`);
    return part?.deleted ? undefined : textOf(part?.payload?.text);
  });
  if (pieces.includes(undefined)) return undefined;
  const text = pieces.join('');
  return sha256Hex(text) === payload.sha256 ? objectInText(text) : undefined;
}

/** The same, of an item that is of no use without. */
export function aiDataOf(migration: ScopeMigration, item: ItemRecord): JsonObject {
  const data = legacyAiData(migration, item);
  if (!data) throw new TypeError('parts');
  return data;
}

const blankLine = '\n\n';

/** The texts among these, as paragraphs. */
export const paragraphs = (...values: readonly unknown[]): string =>
  values.filter((value) => typeof value === 'string').join(blankLine);
