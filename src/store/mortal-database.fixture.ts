import type { Database, DatabaseAccess } from '#platform/database.ts';

/** A database as one run of the app has it: once that ends, nobody hears of it any more. */
export function mortalDatabase(database: Database) {
  let callsLeft = Number.POSITIVE_INFINITY;
  let cutOff = () => {};
  const ended = new Promise<never>((_, reject) => {
    cutOff = () => reject(new Error('The app has ended'));
  });
  ended.catch(() => {});
  const silence = new Promise<never>(() => {});

  const end = (afterCalls: number) => {
    callsLeft = Math.min(callsLeft, afterCalls);
    if (callsLeft <= 0) cutOff();
  };

  /** The last call is done, but its answer comes too late. */
  async function call<T>(work: () => Promise<T>): Promise<T> {
    if (callsLeft <= 0) return silence;
    end(callsLeft - 1);
    const answer = await work().catch((error) => (callsLeft > 0 ? Promise.reject(error) : silence));
    return callsLeft > 0 ? answer : silence;
  }

  const accessTo = (access: DatabaseAccess): DatabaseAccess => ({
    query: (...args) => call(() => access.query(...args)),
    run: (...args) => call(() => access.run(...args)),
    batch: (...args) => call(() => access.batch(...args)),
    ask: (...args) => call(() => access.ask(...args)),
  });

  const own: Database = {
    ...accessTo(database),
    change: (...args) => call(() => database.change(...args)),
    // What an app hasn't brought to its end is as if it had never begun.
    transaction: (work) =>
      call(() => database.transaction((open) => Promise.race([work(accessTo(open)), ended]))),
    close: () => call(() => database.close()),
  };
  return { database: own, end, hasEnded: () => callsLeft <= 0 };
}
