import { type Remote, wrap } from 'comlink';
import type { PhotoPreparer } from './prepare-photo.worker.ts';

/** A worker of its own takes all the memory that a large picture needs along with it. */
export async function withPhotoPreparer<Result>(
  work: (preparer: Remote<PhotoPreparer>) => Promise<Result>,
): Promise<Result> {
  const worker = new Worker(new URL('./prepare-photo.worker.ts', import.meta.url), {
    type: 'module',
  });
  try {
    return await work(wrap<PhotoPreparer>(worker));
  } finally {
    worker.terminate();
  }
}
