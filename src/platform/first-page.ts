import type { Database as SqliteDatabase } from '@sqlite.org/sqlite-wasm';

/** What the root page of a table begins with, and that of an index; zeros are a damage of its own. */
const rootMarks: Readonly<Record<string, readonly number[]>> = {
  table: [0x0d, 0x05, 0],
  index: [0x0a, 0x02, 0],
};
const pageCountAt = 28;

/**
 * The first page of a file leads to all tables. Where it is damaged, that of a new file does so as
 * well, if the tables stand in the same places; gives nothing if they don't.
 */
export function withFirstPageOf(fresh: SqliteDatabase, file: Uint8Array): Uint8Array | undefined {
  const page = fresh.selectValue("SELECT data FROM sqlite_dbpage('main') WHERE pgno=1");
  if (!(page instanceof Uint8Array)) return undefined;
  const roots = fresh.selectArrays('SELECT type, rootpage FROM sqlite_schema WHERE rootpage>0');
  const isAlike = roots.every(([type, root]) =>
    rootMarks[String(type)]?.includes(file[(Number(root) - 1) * page.length]!),
  );
  if (!isAlike) return undefined;
  const mended = file.slice();
  mended.set(page);
  // Then SQLite takes the length of the file.
  mended.fill(0, pageCountAt, pageCountAt + 4);
  return mended;
}
