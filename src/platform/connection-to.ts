/*
 * Gives an open SQLite database the shape of a Connection; the calls run synchronously, and what
 * SQLite throws goes on to the caller.
 */
import type { Database as SqliteDatabase } from '@sqlite.org/sqlite-wasm';
import type { Connection, Row } from './database.ts';

export function connectionTo(database: SqliteDatabase): Connection {
  return {
    query: (sql, args = []) =>
      database.exec({ sql, bind: args, rowMode: 'object', returnValue: 'resultRows' }) as Row[],
    run(sql, args = []) {
      database.exec({ sql, bind: args });
    },
    runEach(sql, lists) {
      const statement = database.prepare(sql);
      try {
        // Compiled once, the statement must be reset before it takes the next list.
        for (const args of lists) statement.bind(args).stepReset();
      } finally {
        statement.finalize();
      }
    },
  };
}
