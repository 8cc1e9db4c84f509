/*
 * Checks the opening of the local database against real SQLite: sample files of older versions
 * must end with the same tables and columns as a new one and keep their contents, a malformed
 * installation id must be replaced, and a failed opening must be tried once more. The fresh
 * database serves as the measure, so a change of the schema needs no list of tables here.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test, vi } from 'vitest';
import type { Database } from '#platform/database.ts';
import { openMemoryDatabase } from '#platform/memory-database.ts';
import { StoreError } from '#platform/store-error.ts';
import { recordJobs } from '../records/record-jobs.ts';
import { memoryDevice } from '../stores.fixture.ts';
import { openLocalDatabase, openLocalDatabaseWithRetry } from './storage-service.ts';

/**
 * Keeps the output quiet, and lets the last test read what was warned.
 */
const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});

const sample = (name: string) => readFileSync(join(import.meta.dirname, '../samples', name));

async function schemaOf(database: Database) {
  // Tables of the full-text search are left out, as are SQLite's own, so the comparison says
  // nothing about them.
  const objects = await database.query(
    "SELECT name FROM sqlite_schema WHERE name NOT LIKE 'sqlite%' AND name NOT LIKE '%search%' ORDER BY name",
  );
  // Sorted by cid, so the columns must agree in their order too, not just in their names. Columns
  // that an upgrade adds stand at the end, in old files and new ones alike.
  const columns = await database.query(`
    SELECT columns.name FROM sqlite_schema AS tables, pragma_table_info(tables.name) AS columns
    WHERE tables.name IN ('records_v3', 'records_v3_outbox') ORDER BY tables.name, cid`);
  const [version] = await database.query('PRAGMA user_version');
  return [version, objects.map(({ name }) => name), columns.map(({ name }) => name)];
}

test('databases of earlier versions come to the tables of a new one, with every row', async () => {
  const fresh = await memoryDevice();
  await fresh.start();
  const expected = await schemaOf(fresh.database);
  expect(expected).toMatchObject([{ user_version: 5 }, expect.arrayContaining(['inbox']), {}]);

  const old = await memoryDevice(sample('version-2.db'));
  const { settings } = await old.start();
  expect(await schemaOf(old.database)).toEqual(expected);
  expect(await old.database.query('SELECT count(*) AS n FROM records')).toEqual([{ n: 4 }]);
  expect(settings.skinKind).toBe('jade');
  expect(settings.deviceId).toBe('3f0c8a52-71d4-4e0b-9a6e-5d2f80c1b7aa');

  const newer = await memoryDevice(sample('version-4.db'));
  const { readings } = await newer.start();
  expect(await schemaOf(newer.database)).toEqual(expected);
  expect(await newer.database.query('SELECT state, overlay FROM records_v3_outbox')).toEqual([
    { state: 'queued', overlay: null },
  ]);
  const sign = 'tessavel-rules-0.1.0:ac4b419e';
  expect(readings.current.entryNoteBody(sign)).toBe('Rain stopped 雨停了');
  expect(readings.repository.store.loadedRecordInScope('guest', 'damaged')?.payload).toEqual({});
  // The index held the names of members too, and is filled anew.
  const indexed = (word: string) =>
    newer.database.query('SELECT id FROM records_v3_search WHERE text MATCH ?', [word]);
  expect(await indexed('停')).toHaveLength(1);
  expect(await indexed('body')).toEqual([]);
});

test('an installation id that is none is replaced once', async () => {
  const database = await openMemoryDatabase({ jobs: recordJobs });
  // Hands out the same database that the test made.
  const storage = await openLocalDatabase({ openDatabase: async () => database });
  const made = await storage.installationId();
  // The first call has stored the id it made, and this one must read it back.
  expect(await storage.installationId()).toBe(made);
  // In capitals the id no longer passes the check for a UUID, so the next call has to make
  // another.
  await storage.writeMeta('device_id', made.toUpperCase());
  expect(await storage.installationId()).not.toBe(made.toUpperCase());
});

test('the database is tried twice, and the second failure is told', async () => {
  const failure = new StoreError('database', 'in_use');
  // Functions, so that a rejection comes into being only when it is asked for. The first call uses
  // up two of them, a failure and a success; the second call uses the two failures that remain.
  const openings = [
    () => Promise.reject(failure),
    () => openMemoryDatabase({ jobs: recordJobs }),
    () => Promise.reject(failure),
    () => Promise.reject(failure),
  ];
  const platform = { openDatabase: () => openings.shift()!() };
  await expect(openLocalDatabaseWithRetry(platform)).resolves.toBeDefined();
  expect(warn.mock.lastCall).toEqual([
    'StorageService: database did not open, retrying: StoreError(database:in_use)',
  ]);
  // The error of the second attempt comes through unchanged, without a third.
  await expect(openLocalDatabaseWithRetry(platform)).rejects.toBe(failure);
});
