import type { Connection, Statement } from '#platform/database.ts';
import { overwriteRows } from '../database/rows.ts';
import { forgetNotesEndedBy } from './forget-wordings.ts';
import { queueOutboxCommand } from './outbox.ts';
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
  /** Its notes come from a backup, and nobody has typed them here. */
  readonly isRestored?: boolean | undefined;
}

/** Writes records with the commands that tell the server, and gives them as they are stored now. */
export const commitRecords = (
  connection: Connection,
  scope: string,
  commit: RecordCommit,
  nowMs: number,
): RecordEntity[] => commitAll(connection, scope, { commits: [commit] }, nowMs);

/** The same for many changes, which stand or fall together. */
export function commitAll(
  connection: Connection,
  scope: string,
  { commits }: { readonly commits: readonly RecordCommit[] },
  nowMs: number,
): RecordEntity[] {
  for (const commit of commits) writeCommit(connection, scope, commit, nowMs);
  const { sql, args } = unclaim(scope);
  connection.run(sql, args);
  const written = commits.flatMap(({ records }) => records);
  forgetNotesEndedBy(connection, written);
  return [...new Map(written.map((record) => [record.id, record])).values()];
}

function writeCommit(
  connection: Connection,
  scope: string,
  { records, command, followUps = [], alongside = [], isRestored = false }: RecordCommit,
  nowMs: number,
): void {
  refusePurged(connection, scope, records);
  const marks = { dirty: true, baseRevision: command.baseRevision };
  const notes = records.filter(({ kind }) => kind === 'note' && !isRestored);
  const run = ({ sql, args }: Statement) => connection.run(sql, args);
  const rows = records.map((record) => recordToRow(scope, record, marks));
  overwriteRows(connection, 'records_v3', recordKey, rows);
  for (const note of notes) run(noteRevision(scope, note, command.command));
  queueOutboxCommand(connection, scope, command, records, nowMs);
  for (const followUp of followUps) {
    const own = records.filter(({ id }) => id === followUp.payload.id);
    queueOutboxCommand(connection, scope, followUp, own, nowMs);
  }
  alongside.forEach(run);
}

/** What was deleted for good stays so, whoever still writes to it. */
function refusePurged(
  connection: Connection,
  scope: string,
  records: readonly RecordEntity[],
): void {
  const ids = records.filter((record) => !isPurged(record)).map(({ id }) => id);
  const purged = connection.query(
    `SELECT 1 FROM records_v3
      WHERE scope=? AND id IN (SELECT value FROM json_each(?)) AND lifecycle='purged' LIMIT 1`,
    [scope, JSON.stringify(ids)],
  );
  if (purged.length > 0) throw new Error('purged');
}

/** Every wording of a note that was typed here is kept, numbered from 1. */
function noteRevision(scope: string, note: RecordEntity, author: string): Statement {
  const { body = '' } = note.payload;
  return {
    sql: `INSERT OR REPLACE INTO records_v3_revisions (scope, note_id, revision, body, created_at, author)
      SELECT ?1, ?2, COALESCE(MAX(revision), 0) + 1, ?3, ?4, ?5
      FROM records_v3_revisions WHERE scope=?1 AND note_id=?2`,
    args: [scope, note.id, String(body), note.updatedAt, author],
  };
}
