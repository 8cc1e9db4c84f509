/*
 * Puts a `Database` that throws `StoreError` in front of a host that reports failures as values.
 * While nobody is in line, plain calls go straight to the host; behind a transaction or a close
 * they line up. Work inside a transaction goes past the line through `access`.
 */
import { type TakeTurn, turns } from '#base/turns.ts';
import type { Database, DatabaseAccess, SqlValue, Statement } from './database.ts';
import type { DatabaseHost, Outcome } from './database-host.ts';
import { StoreError } from './store-error.ts';

/** The host, as it is called from here: at once, or on its thread. */
export type HostCalls = {
  readonly [Name in keyof DatabaseHost]: (
    ...args: Parameters<DatabaseHost[Name]>
  ) => ReturnType<DatabaseHost[Name]> | Promise<ReturnType<DatabaseHost[Name]>>;
};

async function settle<T>(outcome: Outcome<T> | Promise<Outcome<T>>): Promise<T> {
  const settled = await outcome;
  if ('failure' in settled) throw new StoreError('database', settled.failure, settled.detail);
  return settled.value;
}

/**
 * Calls are answered in the order in which they were made, and needn't wait for one another's
 * answers; but whoever has a transaction has the database alone.
 */
export function queuedDatabase(host: HostCalls): Database {
  const access: DatabaseAccess = {
    query: (sql, args) => settle(host.query(sql, args)),
    run: (sql, args) => settle(host.batch([args ? { sql, args } : { sql }])),
    batch: async (statements) => {
      if (statements.length > 0) await settle(host.batch(statements));
    },
    ask: <T>(job: string, ...args: readonly unknown[]) => settle(host.ask(job, args)) as Promise<T>,
  };

  const takeTurn = turns();
  // Counts queued and running turns. It rises before anything is awaited, so a call made right
  // after `transaction` already sees 1 and lines up.
  let waiting = 0;
  let isClosed = false;
  const alone: TakeTurn = async (work) => {
    waiting += 1;
    try {
      return await takeTurn(async () => {
        // Looked at when the turn comes, not when the call is made, as a close may be ahead in
        // line.
        if (isClosed) throw new StoreError('database', 'closed');
        return work();
      });
    } finally {
      waiting -= 1;
    }
  };
  const inTurn: TakeTurn = (work) => (waiting > 0 || isClosed ? alone(work) : work());

  // `work` must use the access it is given: awaiting a call on the outer database would wait for a
  // turn that can't come before this one ends.
  async function transact<T>(work: (transaction: DatabaseAccess) => Promise<T>): Promise<T> {
    await settle(host.query('BEGIN IMMEDIATE'));
    try {
      const result = await work(access);
      await settle(host.query('COMMIT'));
      return result;
    } catch (error) {
      // A failed COMMIT ends here too. The rollback is awaited within the turn, so that the next
      // one doesn't start inside this transaction.
      await host.rollBack();
      throw error;
    }
  }

  return {
    query: (sql: string, args?: readonly SqlValue[]) => inTurn(() => access.query(sql, args)),
    run: (sql: string, args?: readonly SqlValue[]) => inTurn(() => access.run(sql, args)),
    batch: (statements: readonly Statement[]) => inTurn(() => access.batch(statements)),
    transaction: (work) => alone(() => transact(work)),
    ask: <T>(job: string, ...args: readonly unknown[]) => inTurn(() => access.ask<T>(job, ...args)),
    change: <T>(job: string, ...args: readonly unknown[]) =>
      inTurn(() => settle(host.change(job, args)) as Promise<T>),
    close: () =>
      alone(async () => {
        await settle(host.close());
        // Set only after the host has closed; if that fails, later calls still reach it.
        isClosed = true;
      }),
  };
}
