import { wrap } from 'comlink';
import { type Database, databasesFolder, memoryName } from './database.ts';
import type { ServedDatabase } from './database-worker.ts';
import { browserLifecycle } from './lifecycle.ts';
import { folderAt } from './private-folders.ts';
import { queuedDatabase } from './queued-database.ts';
import { StoreError } from './store-error.ts';

/** Whether something may have been kept here. */
export const hasDatabases = (): Promise<boolean> =>
  folderAt(databasesFolder).then(
    () => true,
    (error) => error.name !== 'NotFoundError',
  );

/**
 * Safari lets a page that was left sleep, with its files in its hands, and the next page could not
 * open them. So it lets go of them, and whoever comes back to it finds the app started anew.
 */
function letGoWhenLeft(worker: Worker): void {
  window.addEventListener('pagehide', ({ persisted }) => {
    if (!persisted) return;
    worker.terminate();
    window.addEventListener('pageshow', browserLifecycle.restart, { once: true });
  });
}

/**
 * Opens a database in the browser's private files. The worker serves it with `serveDatabase`, and
 * may bring jobs of its own.
 */
export async function openBrowserDatabase(
  fileName: string,
  startWorker: () => Promise<Worker>,
): Promise<Database> {
  const worker = await startWorker();
  const served = wrap<ServedDatabase>(worker);
  const broken = new Promise<never>((_, reject) => {
    worker.onerror = (event) => reject(new StoreError('database', 'failed', event.message));
  });
  const opened = await Promise.race([served.open(fileName), broken]);
  if ('failure' in opened) {
    worker.terminate();
    throw new StoreError('database', opened.failure, opened.detail);
  }
  if (fileName !== memoryName) letGoWhenLeft(worker);
  const database = queuedDatabase(served);
  return {
    ...database,
    async close() {
      await database.close();
      worker.terminate();
    },
  };
}
