import type { Remote } from 'comlink';
import { withWorker } from '#platform/with-worker.ts';
import type { PhotoPreparer } from './prepare-photo.worker.ts';

/** A worker of its own takes all the memory that a large picture needs along with it. */
export const withPhotoPreparer = <Result>(
  work: (preparer: Remote<PhotoPreparer>) => Promise<Result>,
): Promise<Result> =>
  withWorker(
    new Worker(new URL('./prepare-photo.worker.ts', import.meta.url), { type: 'module' }),
    work,
  );
