import type { Row, Statement } from '#platform/database.ts';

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
export function overwriteRow(table: string, row: Row): Statement {
  const changes = Object.keys(row).map((column) => `${column}=excluded.${column}`);
  const { sql, args } = insertRow(table, row, 'abort');
  return { sql: `${sql} ON CONFLICT DO UPDATE SET ${changes.join(',')}`, args };
}
