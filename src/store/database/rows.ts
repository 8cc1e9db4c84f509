import type { Row, Statement } from '#platform/database.ts';

/** Writes a row; one of the same key is replaced, or stays as it is. */
export function insertRow(
  table: string,
  row: Row,
  onConflict: 'replace' | 'ignore' = 'replace',
): Statement {
  const columns = Object.keys(row);
  const places = columns.map(() => '?').join(',');
  return {
    sql: `INSERT OR ${onConflict} INTO ${table} (${columns.join(',')}) VALUES (${places})`,
    args: Object.values(row),
  };
}
