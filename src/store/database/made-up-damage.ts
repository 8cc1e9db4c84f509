import type { Statement } from '#platform/database.ts';

/** Damages what is kept past all checks, to see what then happens. It shows at the next start. */
export const madeUpDamage = {
  /** A record of a time that no date can hold. */
  impossibleRow: (scope: string): Statement => ({
    sql: `INSERT OR REPLACE INTO records_v3
      (scope, id, kind, created_at, occurred_at, updated_at, payload)
      VALUES (?, 'impossible', 'note', 1e999, 1e999, 1e999, '{}')`,
    args: [scope],
  }),
  /** One page in the middle of a table, as a failing disk would do it. */
  page: (table: string): Statement => ({
    sql: `WITH leaves AS (SELECT pageno, path FROM dbstat WHERE name=? AND pagetype='leaf')
      UPDATE sqlite_dbpage SET data=(SELECT randomblob(page_size) FROM pragma_page_size)
      WHERE pgno=(SELECT pageno FROM leaves ORDER BY path LIMIT 1
        OFFSET (SELECT count(*) / 2 FROM leaves))`,
    args: [table],
  }),
};
