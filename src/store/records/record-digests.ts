/*
 * Hashes records over their canonical JSON, after bodies that stand in other records were filled
 * in.
 */
import { canonicalJsonSha256 } from '#base/digests.ts';
import type { Connection } from '#platform/database.ts';
import { readWithBodies } from './read-records.ts';
import { type RecordEntity, recordToJson } from './record-entity.ts';

export const recordDigest = (record: RecordEntity): string =>
  canonicalJsonSha256(recordToJson(record));

/** Of the record as it was at that time. */
export type RecordDigest = readonly [id: string, updatedAt: number, digest: string];

/**
 * Ids without a readable record give no digest, so match results by id, not by position.
 */
export const recordDigests = (
  connection: Connection,
  scope: string,
  ids: readonly string[],
): readonly RecordDigest[] =>
  readWithBodies(connection, scope, ids).map((record) => [
    record.id,
    record.updatedAt,
    recordDigest(record),
  ]);
