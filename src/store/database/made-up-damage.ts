import type { Statement } from '#platform/database.ts';

/** Fills a page with noise, as a failing disk would do it; the query tells which one of a table. */
const damagedPage = (page: string, table: string): Statement => ({
  sql: `UPDATE sqlite_dbpage SET data=(SELECT randomblob(page_size) FROM pragma_page_size)
    WHERE pgno=(${page})`,
  args: [table],
});

/** Damages what is kept past all checks, to see what then happens. It shows at the next start. */
export const madeUpDamage = {
  /** A record of a time that no date can hold. */
  impossibleRow: (scope: string): Statement => ({
    sql: `INSERT OR REPLACE INTO records_v3
      (scope, id, kind, created_at, occurred_at, updated_at, payload)
      VALUES (?, 'impossible', 'note', 1e999, 1e999, 1e999, '{}')`,
    args: [scope],
  }),
  /** One in the middle of a table: some rows stood there. */
  page: (table: string): Statement =>
    damagedPage(
      `WITH leaves AS (SELECT pageno, path FROM dbstat WHERE name=? AND pagetype='leaf')
        SELECT pageno FROM leaves ORDER BY path LIMIT 1
        OFFSET (SELECT count(*) / 2 FROM leaves)`,
      table,
    ),
  /** The one that leads to all others: no row can be reached. */
  rootPage: (table: string): Statement =>
    damagedPage('SELECT rootpage FROM sqlite_schema WHERE name=?', table),
};
