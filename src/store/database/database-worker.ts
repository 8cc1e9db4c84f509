import { takeEarlyWorker } from '#platform/page-head.ts';
import type { Platform } from '#platform/platform.ts';

const startWorker = () =>
  new Worker(new URL('../records/records.worker.ts', import.meta.url), { type: 'module' });

let readyWorker: Promise<Worker | undefined> | undefined;

/**
 * Lets the database's worker load its code, so that opening takes less time later. On a new device
 * the files of the first screen come first.
 */
export function prepareDatabaseWorker({ hasDatabases }: Pick<Platform, 'hasDatabases'>): void {
  readyWorker =
    takeEarlyWorker() ?? hasDatabases().then((isThere) => (isThere ? startWorker() : undefined));
  void readyWorker.then((worker) => {
    // One that breaks before it is needed is left alone; opening then starts another.
    worker?.addEventListener('error', () => {
      readyWorker = undefined;
    });
  });
}

export async function takeDatabaseWorker(): Promise<Worker> {
  const worker = await readyWorker;
  readyWorker = undefined;
  return worker ?? startWorker();
}
