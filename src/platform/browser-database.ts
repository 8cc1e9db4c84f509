import { wrap } from 'comlink';
import type { Database } from './database.ts';
import type { ServedDatabase } from './database-worker.ts';
import { queuedDatabase } from './queued-database.ts';
import { StoreError } from './store-error.ts';

/**
 * Opens a database in the browser's private files. The worker serves it with `serveDatabase`, and
 * may bring jobs of its own.
 */
export async function openBrowserDatabase(
  fileName: string,
  startWorker: () => Worker,
): Promise<Database> {
  const worker = startWorker();
  const served = wrap<ServedDatabase>(worker);
  const broken = new Promise<never>((_, reject) => {
    worker.onerror = (event) => reject(new StoreError('database', 'failed', event.message));
  });
  const opened = await Promise.race([served.open(fileName), broken]);
  if ('failure' in opened) {
    worker.terminate();
    throw new StoreError('database', opened.failure, opened.detail);
  }
  const database = queuedDatabase(served);
  return {
    ...database,
    async close() {
      await database.close();
      worker.terminate();
    },
  };
}
