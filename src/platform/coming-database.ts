import type { Database } from './database.ts';

/** A database that is still being opened: what is asked of it waits, and keeps its order. */
export function comingDatabase(coming: Promise<Database>): Database {
  // Whoever asks for something hears of a failure.
  coming.catch(() => {});
  return {
    query: async (...args) => (await coming).query(...args),
    run: async (...args) => (await coming).run(...args),
    batch: async (...args) => (await coming).batch(...args),
    ask: async (...args) => (await coming).ask(...args),
    change: async (...args) => (await coming).change(...args),
    transaction: async (work) => (await coming).transaction(work),
    close: async () => (await coming).close(),
  };
}
