import type { DatabaseJobs } from '#platform/database.ts';
import { upgradeSchema } from '../database/schema.ts';
import { commitAll, commitRecords } from './commit-records.ts';
import { keepNewRecords } from './keep-new-records.ts';
import { keepQuestion } from './keep-question.ts';
import { readRecords } from './read-records.ts';
import { readablePiece, recordPiece } from './record-pieces.ts';
import { sealCommand, takeQueuedCommand } from './seal-command.ts';
import { rejectImports, revertCommand, settleCommand, takeInGroup } from './settle-command.ts';
import { takeInPage } from './take-in-page.ts';

/** What is done beside the database, so that a page is not kept waiting. */
export const recordJobs = {
  upgradeSchema,
  recordPiece,
  readablePiece,
  readRecords,
  takeInPage,
  commitRecords,
  commitAll,
  keepQuestion,
  keepNewRecords,
  takeQueuedCommand,
  sealCommand,
  settleCommand,
  revertCommand,
  rejectImports,
  takeInGroup,
} satisfies DatabaseJobs;
