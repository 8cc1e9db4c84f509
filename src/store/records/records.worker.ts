import { serveDatabase } from '#platform/database-worker.ts';
import { finishCopy } from './finish-copy.ts';
import { recordJobs } from './record-jobs.ts';

serveDatabase({ jobs: recordJobs, finishCopy });
