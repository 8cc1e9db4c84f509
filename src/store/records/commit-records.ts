import type { Connection, Statement } from '#platform/database.ts';
import { overwriteRow } from '../database/rows.ts';
import { queueOutboxCommand } from './outbox.ts';
import { readRecords } from './read-records.ts';
import type { RecordCommand } from './record-command.ts';
import { isPurged, type RecordEntity, recordKey, recordToRow } from './record-entity.ts';
import { unclaim } from './record-meta.ts';

/** One change: all of it is kept, or nothing. */
export interface RecordCommit {
  readonly records: readonly RecordEntity[];
  readonly command: RecordCommand;
  /** Commands that tell of one record each, by the "id" in their payload. */
  readonly followUps?: readonly RecordCommand[] | undefined;
  readonly alongside?: readonly Statement[] | undefined;
}

/** Writes records with the commands that tell the server, and gives them as they are stored now. */
export function commitRecords(
  connection: Connection,
  scope: string,
  { records, command, followUps = [], alongside = [] }: RecordCommit,
  nowMs: number,
): RecordEntity[] {
  refusePurged(connection, scope, records);
  const marks = { dirty: true, baseRevision: command.baseRevision };
  const notes = records.filter(({ kind }) => kind === 'note');
  const run = ({ sql, args }: Statement) => connection.run(sql, args);
  for (const record of records)
    run(overwriteRow('records_v3', recordKey, recordToRow(scope, record, marks)));
  for (const note of notes) run(noteRevision(scope, note, command.command));
  queueOutboxCommand(connection, scope, command, records, nowMs);
  for (const followUp of followUps) {
    const own = records.filter(({ id }) => id === followUp.payload.id);
    queueOutboxCommand(connection, scope, followUp, own, nowMs);
  }
  for (const statement of [...alongside, unclaim(scope)]) run(statement);
  const ids = records.map(({ id }) => id);
  return readRecords(connection, scope, ids);
}

/** Many changes that stand or fall together. */
export const commitAll = (
  connection: Connection,
  scope: string,
  { commits }: { readonly commits: readonly RecordCommit[] },
  nowMs: number,
): RecordEntity[] => commits.flatMap((commit) => commitRecords(connection, scope, commit, nowMs));

/** What was deleted for good stays so, whoever still writes to it. */
function refusePurged(
  connection: Connection,
  scope: string,
  records: readonly RecordEntity[],
): void {
  const ids = records.filter((record) => !isPurged(record)).map(({ id }) => id);
  const stored = readRecords(connection, scope, ids);
  if (stored.some(({ lifecycle }) => lifecycle === 'purged')) throw new Error('purged');
}

/** Every wording of a note is kept, numbered from 1. */
function noteRevision(scope: string, note: RecordEntity, author: string): Statement {
  const { body = '' } = note.payload;
  return {
    sql: `INSERT OR REPLACE INTO records_v3_revisions (scope, note_id, revision, body, created_at, author)
      SELECT ?1, ?2, COALESCE(MAX(revision), 0) + 1, ?3, ?4, ?5
      FROM records_v3_revisions WHERE scope=?1 AND note_id=?2`,
    args: [scope, note.id, String(body), note.updatedAt, author],
  };
}
