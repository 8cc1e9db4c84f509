import type { Connection, DatabaseJobs } from '#platform/database.ts';
import { upgradeSchema } from '../database/schema.ts';
import { commitAll, commitRecords } from './commit-records.ts';
import { deleteCards } from './delete-cards.ts';
import { forgetDeleted } from './forget-wordings.ts';
import { keepItems } from './keep-items.ts';
import { keepNewRecords } from './keep-new-records.ts';
import { keepQuestion } from './keep-question.ts';
import { readRecords } from './read-records.ts';
import { recordDigests } from './record-digests.ts';
import type { RecordEntity } from './record-entity.ts';
import { type PackedRecords, packRecords, readablePiece, recordPiece } from './record-pieces.ts';
import { retryConflicts } from './retry-conflicts.ts';
import { sealCommand, takeQueuedCommand } from './seal-command.ts';
import { indexWords } from './search-index.ts';
import { serverCopies } from './server-copies.ts';
import { rejectImports, revertCommand, settleCommand, takeInGroup } from './settle-command.ts';
import { takeInAnswer } from './take-in-answer.ts';
import { takeInPage } from './take-in-page.ts';

/** The records that a job gives go to the page as bytes. */
const packed =
  <Args extends readonly unknown[]>(
    job: (connection: Connection, scope: string, ...args: Args) => readonly RecordEntity[],
  ) =>
  (connection: Connection, scope: string, ...args: Args): PackedRecords =>
    packRecords(scope, job(connection, scope, ...args));

/** What is done beside the database, so that a page is not kept waiting. */
export const recordJobs = {
  upgradeSchema,
  recordPiece,
  readablePiece,
  readRecords: packed(readRecords),
  recordDigests,
  takeInAnswer,
  takeInPage: packed(takeInPage),
  commitRecords: packed(commitRecords),
  commitAll: packed(commitAll),
  keepItems,
  keepQuestion: packed(keepQuestion),
  keepNewRecords: packed(keepNewRecords),
  takeQueuedCommand,
  sealCommand,
  settleCommand: packed(settleCommand),
  retryConflicts: packed(retryConflicts),
  serverCopies,
  revertCommand: packed(revertCommand),
  rejectImports: packed(rejectImports),
  takeInGroup: packed(takeInGroup),
  indexWords,
  deleteCards: packed(deleteCards),
  forgetDeleted,
} satisfies DatabaseJobs;
