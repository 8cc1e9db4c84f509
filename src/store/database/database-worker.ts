import { takeEarlyWorker } from '#platform/page-head.ts';

const startWorker = () =>
  takeEarlyWorker() ??
  new Worker(new URL('../records/records.worker.ts', import.meta.url), { type: 'module' });

let readyWorker: Worker | undefined;

/** Lets the database's worker load its code, so that opening takes less time later. */
export function prepareDatabaseWorker(): void {
  const worker = startWorker();
  readyWorker = worker;
  // One that breaks before it is needed is left alone; opening then starts another.
  worker.onerror = () => {
    readyWorker = undefined;
  };
}

export function takeDatabaseWorker(): Worker {
  const worker = readyWorker ?? startWorker();
  readyWorker = undefined;
  return worker;
}
