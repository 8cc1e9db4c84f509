import { serveDatabase } from '#platform/database-worker.ts';
import { recordJobs } from './record-jobs.ts';

serveDatabase(recordJobs);
