/*
 * Serves the record jobs from a worker, and names the schema upgrade as the `ahead` job.
 */
import { serveDatabase } from '#platform/database-worker.ts';
import { databaseFile } from '../database/schema.ts';
import { finishCopy } from './finish-copy.ts';
import { recordJobs } from './record-jobs.ts';

serveDatabase({
  jobs: recordJobs,
  finishCopy,
  ahead: { fileName: databaseFile, job: 'upgradeSchema' satisfies keyof typeof recordJobs },
});
