import type { Connection, Row, Statement } from '#platform/database.ts';

/** Writes a row; one of the same key is replaced, or stays as it is. */
export function insertRow(
  table: string,
  row: Row,
  onConflict: 'replace' | 'ignore' | 'abort' = 'replace',
): Statement {
  const columns = Object.keys(row);
  const places = columns.map(() => '?').join(',');
  return {
    sql: `INSERT OR ${onConflict} INTO ${table} (${columns.join(',')}) VALUES (${places})`,
    args: Object.values(row),
  };
}

/**
 * Writes a whole row over one of the same key, in its place. To replace it would move it, and write
 * the pages of all its indexes.
 */
export function overwriteRow(table: string, key: readonly string[], row: Row): Statement {
  const { sql, args } = insertRow(table, row, 'abort');
  const changes = Object.keys(row)
    .filter((column) => !key.includes(column))
    .map((column) => `${column}=excluded.${column}`);
  return { sql: `${sql} ON CONFLICT (${key.join(',')}) DO UPDATE SET ${changes.join(',')}`, args };
}

/** The same for many rows, which have the same columns. */
export function overwriteRows(
  connection: Connection,
  table: string,
  key: readonly string[],
  rows: readonly Row[],
): void {
  const [first] = rows;
  if (first) connection.runEach(overwriteRow(table, key, first).sql, rows.map(Object.values));
}
