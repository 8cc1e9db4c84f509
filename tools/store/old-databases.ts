import sqlite3InitModule from '@sqlite.org/sqlite-wasm';

/** What the app had from its first version on. */
export const firstTables = `
  CREATE TABLE meta (key TEXT PRIMARY KEY, value TEXT NOT NULL);
  CREATE TABLE records (
    scope TEXT NOT NULL, kind TEXT NOT NULL, record_id TEXT NOT NULL, payload TEXT,
    updated_at INTEGER NOT NULL, device_id TEXT NOT NULL, deleted INTEGER NOT NULL DEFAULT 0,
    dirty INTEGER NOT NULL DEFAULT 0, server_seq INTEGER, PRIMARY KEY (scope, kind, record_id)
  );
  CREATE INDEX records_dirty ON records(scope) WHERE dirty = 1;
  CREATE TABLE sync_state (
    scope TEXT PRIMARY KEY, cursor INTEGER NOT NULL DEFAULT 0, last_synced_at INTEGER,
    last_error TEXT
  );
  INSERT INTO meta VALUES ('device_id', '3f0c8a52-71d4-4e0b-9a6e-5d2f80c1b7aa');
  INSERT INTO records VALUES
    ('guest', 'setting', 'skin', '{"value":"jade"}', 1700000000000, 'phone', 0, 0, NULL),
    ('guest', 'local.flag', 'readings_touched', '{}', 1700000000001, 'phone', 0, 0, NULL),
    ('guest', 'note', 'tessavel-rules-0.1.0:ac4b419e', '{"text":"雨停了"}', 1700000000002, 'phone', 0, 0, NULL),
    ('acct-7', 'setting', 'homeTimezone', '{"value":"Asia/Tokyo"}', 1700000000003, 'phone', 0, 1, 12);
  INSERT INTO sync_state VALUES ('acct-7', 12, 1700000000004, NULL);
`;

const version2 = `
  ${firstTables}
  CREATE TABLE media_queue (id TEXT PRIMARY KEY, path TEXT NOT NULL);
  INSERT INTO media_queue VALUES ('m1', 'sign_photos/old.jpg');
  PRAGMA user_version = 2;
`;

/** From the time before the inbox, and before commands waited for one another. */
const version4 = `
  ${firstTables}
  CREATE TABLE records_v3 (
    scope TEXT NOT NULL, id TEXT NOT NULL, kind TEXT NOT NULL, revision INTEGER NOT NULL DEFAULT 0,
    lifecycle TEXT NOT NULL DEFAULT 'active', created_at INTEGER NOT NULL,
    occurred_at INTEGER NOT NULL, updated_at INTEGER NOT NULL, payload TEXT NOT NULL,
    dirty INTEGER NOT NULL DEFAULT 0, base_revision INTEGER, PRIMARY KEY (scope, id)
  );
  CREATE TABLE records_v3_outbox (
    operation_id TEXT PRIMARY KEY, scope TEXT NOT NULL, command TEXT NOT NULL,
    base_revision INTEGER, payload TEXT NOT NULL, created_at INTEGER NOT NULL,
    attempts INTEGER NOT NULL DEFAULT 0, last_error TEXT, state TEXT NOT NULL DEFAULT 'queued'
  );
  CREATE TABLE records_v3_jobs (id TEXT PRIMARY KEY);
  CREATE TABLE records_v3_meta (
    scope TEXT NOT NULL, key TEXT NOT NULL, value TEXT NOT NULL, PRIMARY KEY(scope,key)
  );
  CREATE VIRTUAL TABLE records_v3_search
    USING fts5(scope UNINDEXED,id UNINDEXED,text,tokenize='unicode61');
  INSERT INTO records_v3_search VALUES ('guest', 'note-1', '{"body":"rain stopped 雨停了"} 雨 停 了');
  INSERT INTO records_v3_meta VALUES ('', 'fts_version', '2');
  INSERT INTO records_v3 VALUES
    ('guest', 'entry-1', 'entry', 0, 'active', 1700000001000, 1700000001000, 1700000001000,
     '{"signId":"tessavel-rules-0.1.0:ac4b419e","title":"今日 · 一个人的开始","signShelfHidden":false}', 1, NULL),
    ('guest', 'note-1', 'note', 0, 'active', 1700000002000, 1700000002000, 1700000002000,
     '{"entryId":"entry-1","type":"note","body":"Rain stopped 雨停了"}', 1, NULL),
    ('guest', 'damaged', 'note', 0, 'active', 1700000003000, 1700000003000, 1700000003000,
     '{"entryId":', 1, NULL);
  INSERT INTO records_v3_outbox (operation_id, scope, command, payload, created_at) VALUES
    ('8d0f4f0e-6f0a-4b0c-8a63-0b6f6a4f1c11', 'guest', 'append_note', '{"id":"note-1"}', 1700000002000);
  PRAGMA user_version = 4;
`;

async function databaseFile(sql: string): Promise<Uint8Array> {
  const sqlite3 = await sqlite3InitModule();
  const database = new sqlite3.oo1.DB(':memory:');
  database.exec(`PRAGMA page_size = 512; ${sql}`);
  return sqlite3.capi.sqlite3_js_db_export(database);
}

export const oldDatabases = async () => ({
  'version-2.db': await databaseFile(version2),
  'version-4.db': await databaseFile(version4),
});
