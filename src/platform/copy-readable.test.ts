/*
 * Damages chosen pages of an in-memory database and checks what copyReadable saves of it. Each
 * test fills a database, overwrites pages in an exported image of it, and copies what that image
 * still gives into an empty one. Where a test aims at a certain table or index, dbstat tells which
 * pages are its own.
 */
import sqlite3InitModule, { type Database } from '@sqlite.org/sqlite-wasm';
import { expect, test } from 'vitest';
import { type CopiedTable, copyReadable } from './copy-readable.ts';

const { capi, oo1, wasm } = await sqlite3InitModule();
const rowCount = 3000;

/** A few hundred pages of rows, with two indexes and a full-text table. */
function filledDatabase(): Database {
  const database = new oo1.DB(':memory:');
  // Every note is of 'guest', so the partial index names none of them, and the copy doesn't look
  // there for lost rows.
  database.exec(`CREATE TABLE notes (scope TEXT, id TEXT, body TEXT, PRIMARY KEY (scope, id));
    CREATE INDEX notes_of_others ON notes(id) WHERE scope <> 'guest';
    CREATE TABLE settings (key TEXT PRIMARY KEY, value TEXT);
    CREATE VIRTUAL TABLE notes_search USING fts5(body);
    INSERT INTO settings VALUES ('skin', 'jade');
    PRAGMA user_version=5`);
  database.exec({
    sql: `WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i+1 FROM n WHERE i < ?)
      INSERT INTO notes SELECT 'guest', 'id' || i, i || hex(zeroblob(100)) FROM n`,
    bind: [rowCount],
  });
  return database;
}

/** Opened anew, since an open one goes on with the pages that it remembers. */
function damaged(database: Database, pages: readonly number[]): Database {
  const bytes = capi.sqlite3_js_db_export(database);
  const pageSize = Number(database.selectValue('PRAGMA page_size'));
  // Pages count from 1: with 4096 bytes each, page 3 is bytes 8192 to 12287.
  for (const page of pages) bytes.fill(0xa5, (page - 1) * pageSize, page * pageSize);
  const again = new oo1.DB(':memory:');
  const file = wasm.allocFromTypedArray(bytes);
  // SQLite takes over the allocated memory and frees it on closing.
  const flags = capi.SQLITE_DESERIALIZE_FREEONCLOSE;
  const { length } = bytes;
  again.checkRc(capi.sqlite3_deserialize(again, 'main', file, length, length, flags));
  return again;
}

const pagesOf = (database: Database, name: string, kind: string) =>
  database.selectValues('SELECT pageno FROM dbstat WHERE name=? AND pagetype=? ORDER BY path', [
    name,
    kind,
  ]) as number[];

function copyOf(database: Database) {
  const copy = new oo1.DB(':memory:');
  let tables: readonly CopiedTable[] = [];
  copyReadable(database, copy, (_, copied) => {
    tables = copied;
  });
  return { copy, notes: tables.find(({ name }) => name === 'notes')!, tables };
}

test('two damaged pages cost the rows on them', () => {
  const database = filledDatabase();
  const leaves = pagesOf(database, 'notes', 'leaf');
  const { copy, notes, tables } = copyOf(damaged(database, [leaves[10]!, leaves[90]!]));
  expect(notes.isWhole).toBe(false);
  // A row takes some 220 bytes, so two pages of 4096 hold about 36 of them.
  expect(notes.rowCount).toBeGreaterThan(rowCount - 50);
  expect(notes.rowCount).toBeLessThan(rowCount);
  expect(copy.selectValue('SELECT count(*) FROM notes')).toBe(notes.rowCount);
  // This row lies between the two damaged leaves, where reading from neither end arrives: the
  // primary key's index names its rowid.
  expect(copy.selectValue("SELECT rowid FROM notes WHERE id='id1500'")).toBe(1500);
  expect(tables).toContainEqual({ name: 'settings', rowCount: 1, isWhole: true });
  expect(copy.selectValue('PRAGMA user_version')).toBe(5);
  expect(copy.selectValue('PRAGMA integrity_check')).toBe('ok');
});

test('a damaged index costs nothing', () => {
  const database = filledDatabase();
  const [page] = pagesOf(database, 'sqlite_autoindex_notes_1', 'internal');
  // The table itself reads through by rowid, so no index is asked for lost rows.
  expect(copyOf(damaged(database, [page!])).notes).toMatchObject({ rowCount, isWhole: true });
});

test('without its first page nothing can be found, and the copy is empty', () => {
  // The tables can't even be counted here, so none is made, yet the callback still runs, with an
  // empty list.
  const { copy, tables } = copyOf(damaged(filledDatabase(), [1]));
  expect([tables, copy.selectValue('SELECT count(*) FROM sqlite_schema')]).toEqual([[], 0]);
});
