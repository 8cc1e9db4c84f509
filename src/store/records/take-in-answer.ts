import { objectIn, valueInBytes } from '#base/json.ts';
import type { Connection } from '#platform/database.ts';
import { type RecordEntity, readableRecords, recordFromJson } from './record-entity.ts';
import { type PackedRecords, packRecords } from './record-pieces.ts';
import { takeInPage } from './take-in-page.ts';

/** What the server said of changes. */
export interface PulledAnswer {
  /** Where the next page begins; missing where the answer was none of the server's. */
  readonly cursor: string | undefined;
  readonly hasMore: boolean;
  /** How many records could be read. */
  readonly count: number;
  readonly skipped: number;
}

/** Reads an answer with a page of changes and takes them in; the page has other things to do. */
export function takeInAnswer(
  connection: Connection,
  scope: string,
  { body }: { readonly body: Uint8Array },
  nowMs: number,
): PulledAnswer & PackedRecords {
  const answer = objectIn(valueInBytes(body));
  const sent = Array.isArray(answer?.records) ? answer.records : [];
  const records = readableRecords(sent, (element) => recordFromJson(objectIn(element) ?? {}));
  const cursor = answer && String(answer.cursor ?? '');
  const taken: readonly RecordEntity[] =
    cursor === undefined ? [] : takeInPage(connection, scope, { records, cursor }, nowMs);
  return {
    cursor,
    hasMore: answer?.hasMore === true,
    count: records.length,
    skipped: sent.length - records.length,
    ...packRecords(scope, taken),
  };
}
