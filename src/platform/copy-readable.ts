import type { BindableValue, Database as SqliteDatabase } from '@sqlite.org/sqlite-wasm';
import { connectionTo } from './connection-to.ts';
import type { Connection } from './database.ts';

/** What came of a table whose file was damaged. */
export interface CopiedTable {
  readonly name: string;
  readonly rowCount: number;
  /** Nothing of it was lost, as far as its indexes know. */
  readonly isWhole: boolean;
}

const [corrupt, notADatabase] = [11, 26];
/** Speaks of a full-text table alone. */
const corruptFullText = 267;

/** Whether SQLite calls the file itself damaged. */
export function isDamage(error: unknown): boolean {
  const { resultCode } = (error ?? {}) as { readonly resultCode?: number };
  if (resultCode === undefined || resultCode === corruptFullText) return false;
  // What is more exactly wrong stands in the higher bytes.
  return [corrupt, notADatabase].includes(resultCode & 0xff);
}

/** Nothing where the page is damaged that leads to all others. */
export function tableCountOf(database: SqliteDatabase): number | undefined {
  try {
    return Number(database.selectValue("SELECT count(*) FROM sqlite_schema WHERE type='table'"));
  } catch (error) {
    if (!isDamage(error)) throw error;
    return undefined;
  }
}

interface SchemaEntry {
  readonly type: string;
  readonly name: string;
  readonly sql: string;
}

const quoted = (name: unknown) => `"${String(name).replaceAll('"', '""')}"`;

/** Brings a copy, in which there may be nothing, to a state that the app can go on with. */
export type FinishCopy = (copy: Connection, tables: readonly CopiedTable[]) => void;

/**
 * Copies what can be read of a damaged database into an empty one: all of it or, if the app dies
 * meanwhile, nothing. Full-text tables are left out: whoever filled them can do so again.
 */
export function copyReadable(
  from: SqliteDatabase,
  to: SqliteDatabase,
  finishCopy: FinishCopy,
): void {
  to.transaction(() => finishCopy(connectionTo(to), copyTables(from, to)));
}

function copyTables(from: SqliteDatabase, to: SqliteDatabase): readonly CopiedTable[] {
  if (tableCountOf(from) === undefined) return [];
  const entries = from.selectObjects(
    "SELECT type, name, sql FROM sqlite_schema WHERE sql IS NOT NULL AND name NOT GLOB 'sqlite_*'",
  ) as unknown as readonly SchemaEntry[];
  const fullText = entries.filter(({ sql }) => /^CREATE VIRTUAL/i.test(sql));
  const plain = entries.filter(
    ({ name }) => !fullText.some((table) => `${name}_`.startsWith(`${table.name}_`)),
  );
  // In the order in which they were made, so that each comes to stand where it stood.
  for (const { sql } of plain) to.exec(sql);
  const copied = plain
    .filter(({ type }) => type === 'table')
    .map(({ name }) => copyTable(from, to, name));
  to.exec(`PRAGMA user_version=${from.selectValue('PRAGMA user_version')}`);
  return copied;
}

/** From both ends up to the damage; what lies between row by row, as far as an index names it. */
function copyTable(from: SqliteDatabase, to: SqliteDatabase, name: string): CopiedTable {
  const table = quoted(name);
  const columns = from.selectValues('SELECT name FROM pragma_table_info(?)', [name]).map(quoted);
  const places = columns.map(() => '?').join(',');
  const insert = to.prepare(
    `INSERT OR IGNORE INTO ${table} (rowid,${columns.join(',')}) VALUES (?,${places})`,
  );
  const copied = new Set<unknown>();
  const copy = (order: string, rowId?: unknown) =>
    eachRow(from, `SELECT rowid, * FROM ${table} ${order}`, rowId, (row) => {
      if (copied.has(row[0])) return false;
      insert.bind(row).stepReset();
      copied.add(row[0]);
      return true;
    });

  let isWhole = copy('ORDER BY rowid');
  if (!isWhole) {
    copy('ORDER BY rowid DESC');
    for (const index of indexesOf(from, name)) {
      const named: unknown[] = [];
      const sql = `SELECT rowid FROM ${table} INDEXED BY ${quoted(index)}`;
      const isIndexWhole = eachRow(from, sql, undefined, ([rowId]) => named.push(rowId) > 0);
      for (const rowId of named) if (!copied.has(rowId)) copy('WHERE rowid=?', rowId);
      isWhole ||= isIndexWhole && named.every((rowId) => copied.has(rowId));
    }
  }
  insert.finalize();
  return { name, rowCount: copied.size, isWhole };
}

/** Those that name every row. */
function indexesOf(database: SqliteDatabase, table: string): readonly unknown[] {
  return database.selectValues('SELECT name FROM pragma_index_list(?) WHERE partial=0', [table]);
}

/** Hands over rows while they are taken, and tells whether no damage was met. */
function eachRow(
  database: SqliteDatabase,
  sql: string,
  bound: unknown,
  take: (row: BindableValue[]) => boolean,
): boolean {
  try {
    database.exec({
      sql,
      ...(bound !== undefined && { bind: [bound as BindableValue] }),
      rowMode: 'array',
      callback: (row) => (take(row as BindableValue[]) ? undefined : false),
    });
    return true;
  } catch (error) {
    if (!isDamage(error)) throw error;
    return false;
  }
}
