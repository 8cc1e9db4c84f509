/*
 * Holds the tables of the local database and brings a file of any earlier state up to them. The
 * upgrade reads the file's version, makes what is absent, adds columns that came later, and only
 * then builds the index that needs them; the version is written last. Most steps look at what is
 * there and not at the version, so they can run at every opening. The names and expressions given
 * out here let other code address the same tables, rows and index.
 */
import type { Connection } from '#platform/database.ts';

export const databaseFile = 'tessavel_local.db';
const schemaVersion = 5;

/** Stands in the table `meta` from a loss by damage until people have been told. */
export const lossKey = 'lost_to_damage';

/**
 * Run only at version 0, which is what SQLite reports for a new file. They have no IF NOT EXISTS,
 * so a second run would throw.
 */
const firstTables = [
  'CREATE TABLE meta (key TEXT PRIMARY KEY, value TEXT NOT NULL)',
  `CREATE TABLE records (
    scope TEXT NOT NULL,
    kind TEXT NOT NULL,
    record_id TEXT NOT NULL,
    payload TEXT,
    updated_at INTEGER NOT NULL,
    device_id TEXT NOT NULL,
    deleted INTEGER NOT NULL DEFAULT 0,
    dirty INTEGER NOT NULL DEFAULT 0,
    server_seq INTEGER,
    PRIMARY KEY (scope, kind, record_id)
  )`,
  'CREATE INDEX records_dirty ON records(scope) WHERE dirty = 1',
  `CREATE TABLE sync_state (
    scope TEXT PRIMARY KEY,
    cursor INTEGER NOT NULL DEFAULT 0,
    last_synced_at INTEGER,
    last_error TEXT
  )`,
];

/**
 * Run at every opening, whatever the version. IF NOT EXISTS leaves an existing table as it stands,
 * so a column added to the text here would not reach older files; it has to go into the later
 * columns.
 */
const recordsTables = [
  `CREATE TABLE IF NOT EXISTS records_v3 (
    scope TEXT NOT NULL,
    id TEXT NOT NULL,
    kind TEXT NOT NULL,
    revision INTEGER NOT NULL DEFAULT 0,
    lifecycle TEXT NOT NULL DEFAULT 'active',
    created_at INTEGER NOT NULL,
    occurred_at INTEGER NOT NULL,
    updated_at INTEGER NOT NULL,
    payload TEXT NOT NULL,
    dirty INTEGER NOT NULL DEFAULT 0,
    base_revision INTEGER,
    PRIMARY KEY (scope, id)
  )`,
  'CREATE INDEX IF NOT EXISTS idx_records_v3_kind ON records_v3(scope, kind, lifecycle)',
  'CREATE INDEX IF NOT EXISTS idx_records_v3_dirty ON records_v3(scope) WHERE dirty = 1',
  `CREATE TABLE IF NOT EXISTS records_v3_revisions (
    scope TEXT NOT NULL,
    note_id TEXT NOT NULL,
    revision INTEGER NOT NULL,
    body TEXT NOT NULL,
    created_at INTEGER NOT NULL,
    author TEXT NOT NULL,
    PRIMARY KEY (scope, note_id, revision)
  )`,
  `CREATE TABLE IF NOT EXISTS records_v3_outbox (
    operation_id TEXT PRIMARY KEY,
    scope TEXT NOT NULL,
    command TEXT NOT NULL,
    base_revision INTEGER,
    payload TEXT NOT NULL,
    created_at INTEGER NOT NULL,
    attempts INTEGER NOT NULL DEFAULT 0,
    last_error TEXT
  )`,
  'CREATE INDEX IF NOT EXISTS idx_records_v3_outbox_scope ON records_v3_outbox(scope, created_at)',
  `CREATE TABLE IF NOT EXISTS records_v3_sync (
    scope TEXT PRIMARY KEY,
    cursor TEXT NOT NULL DEFAULT '',
    last_synced_at INTEGER,
    last_error TEXT
  )`,
  'DROP TABLE IF EXISTS records_v3_jobs',
  `CREATE TABLE IF NOT EXISTS records_v3_meta (
    scope TEXT NOT NULL, key TEXT NOT NULL, value TEXT NOT NULL, PRIMARY KEY(scope,key)
  )`,
  `CREATE TABLE IF NOT EXISTS records_v3_shadow (
    scope TEXT NOT NULL, id TEXT NOT NULL, value TEXT NOT NULL, PRIMARY KEY(scope,id)
  )`,
  `CREATE TABLE IF NOT EXISTS records_v3_intents (
    scope TEXT NOT NULL,
    id TEXT NOT NULL,
    state TEXT NOT NULL,
    payload TEXT NOT NULL,
    PRIMARY KEY(scope,id)
  )`,
];

/** Where a scope has rows; the full-text table may be damaged, and is asked by itself. */
export const tablesOfRecords = [
  'records_v3',
  'records_v3_revisions',
  'records_v3_outbox',
  'records_v3_sync',
  'records_v3_meta',
  'records_v3_shadow',
  'records_v3_intents',
];

/**
 * The first tables that have a scope column come in here too. The tables meta and inbox have none,
 * so a statement that filters by scope would fail on them.
 */
export const tablesWithScopes = ['records', 'sync_state', ...tablesOfRecords];

/** Columns that came after their tables; older files lack some or all of them. */
const laterColumns = {
  inbox: ['account_id TEXT'],
  records_v3: ['schema_version INTEGER NOT NULL DEFAULT 1'],
  records_v3_outbox: ["state TEXT NOT NULL DEFAULT 'queued'", 'overlay TEXT', 'depends_on TEXT'],
};

/** The record that a queued command is about; nothing for a damaged row. */
export const recordIdOfCommand = "CASE WHEN json_valid(payload) THEN payload ->> '$.id' END";

/** What that record belongs to. */
export const entryIdOfCommand = "CASE WHEN json_valid(payload) THEN payload ->> '$.entryId' END";

/**
 * SQLite uses an index on an expression only for queries with the same expression, hence the
 * shared constant. Its check for valid JSON also matters here: without it one damaged payload
 * would make the building of the index fail.
 */
const outboxIndex = `CREATE INDEX IF NOT EXISTS idx_records_v3_outbox_record
  ON records_v3_outbox(scope, ${recordIdOfCommand}) WHERE state = 'queued'`;

const inboxTable = `CREATE TABLE IF NOT EXISTS inbox (
  id TEXT PRIMARY KEY,
  kind TEXT NOT NULL,
  title TEXT NOT NULL,
  body TEXT NOT NULL,
  date_ms INTEGER NOT NULL,
  deep_link TEXT,
  important INTEGER NOT NULL DEFAULT 0,
  read INTEGER NOT NULL DEFAULT 0,
  deleted INTEGER NOT NULL DEFAULT 0,
  last_active_ms INTEGER
)`;

function runAll(connection: Connection, texts: readonly string[]): void {
  for (const sql of texts) connection.run(sql);
}

/** Brings a file of any age to the present tables; on a present one it changes nothing. */
export function upgradeSchema(connection: Connection): void {
  const [row] = connection.query('PRAGMA user_version');
  const version = Number(row?.user_version);
  if (version === 0) runAll(connection, firstTables);
  // Versions 1 to 3 may still hold this table; a new file never had it.
  if (version > 0 && version < 4) connection.run('DROP TABLE IF EXISTS media_queue');
  runAll(connection, [...recordsTables, inboxTable]);
  // New files pass through here as well, since the CREATE texts above lack these columns. The
  // index that follows filters on state, which the outbox has only after this step.
  ensureLaterColumns(connection);
  connection.run(outboxIndex);
  // Written after all other steps, so a failure before it leaves the old number. At version 5
  // nothing is written.
  if (version !== schemaVersion) connection.run(`PRAGMA user_version=${schemaVersion}`);
}

function ensureLaterColumns(connection: Connection): void {
  for (const [table, columns] of Object.entries(laterColumns)) {
    const present = connection.query(`PRAGMA table_info(${table})`);
    const names = new Set(present.map(({ name }) => name));
    // The name is what stands before the first space: "state TEXT NOT NULL DEFAULT 'queued'" gives
    // state. Columns already there must be skipped, because SQLite throws on a duplicate. A NOT
    // NULL column added this way needs a default, which the existing rows then take.
    const missing = columns.filter((column) => !names.has(column.split(' ')[0]!));
    runAll(
      connection,
      missing.map((column) => `ALTER TABLE ${table} ADD COLUMN ${column}`),
    );
  }
}
