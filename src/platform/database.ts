/** Among the browser's private files; the first start that opens a database makes it. */
export const databasesFolder = '/databases';
/** Names a database that lives as long as its worker. */
export const memoryName = ':memory:';

export type SqlValue = string | number | null;
export type Row = Readonly<Record<string, SqlValue>>;

export interface Statement {
  readonly sql: string;
  readonly args?: readonly SqlValue[];
}

/** The database, or a transaction of it. Every failure is a `StoreError`. */
export interface DatabaseAccess {
  query(sql: string, args?: readonly SqlValue[]): Promise<Row[]>;
  run(sql: string, args?: readonly SqlValue[]): Promise<void>;
  /** All statements or none of them. */
  batch(statements: readonly Statement[]): Promise<void>;
  /** Runs one of the jobs that stand beside the data and gives what it returns. */
  ask<T>(job: string, ...args: readonly unknown[]): Promise<T>;
}

export interface Database extends DatabaseAccess {
  /**
   * Has the database alone until `work` is through; if that fails, nothing of it is kept. Inside,
   * only the transaction handed over may be used: the database itself would wait for its end.
   */
  transaction<T>(work: (transaction: DatabaseAccess) => Promise<T>): Promise<T>;
  /** Runs a job that writes: all that it does is kept, or nothing. */
  change<T>(job: string, ...args: readonly unknown[]): Promise<T>;
  /** Lets go of the file, after the work in hand, so that another tab can open it. */
  close(): Promise<void>;
}

/** The connection itself, for the jobs that run beside it. */
export interface Connection {
  query(sql: string, args?: readonly SqlValue[]): Row[];
  run(sql: string, args?: readonly SqlValue[]): void;
  /** Runs one statement for each list of arguments; many take half the time so. */
  runEach(sql: string, lists: readonly (readonly SqlValue[])[]): void;
}

export type DatabaseJobs = Readonly<
  Record<string, (connection: Connection, ...args: never[]) => unknown>
>;
