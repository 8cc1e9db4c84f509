/*
 * Builds a device in memory for tests of the stores, with a clock, network and lifecycle that
 * tests can steer. `start` opens the stores and `end` cuts the database off under them; a later
 * `start` opens them over the same data, as after a crash. The helpers below cast a sign for a
 * given day and look into the tables directly.
 */
import { ValueNotifier } from '#base/notifier.ts';
import type { Database } from '#platform/database.ts';
import type { LifecycleState } from '#platform/lifecycle.ts';
import { openMemoryDatabase } from '#platform/memory-database.ts';
import { memoryFiles } from '#platform/memory-files.ts';
import { memoryPreferences } from '#platform/memory-preferences.ts';
import type { Platform } from '#platform/platform.ts';
import { castingRequest } from '#signs/engine/casting-request.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { utcDevice } from '#signs/engine/stored-signs.fixture.ts';
import { openStores } from './local-stores.ts';
import { mortalDatabase } from './mortal-database.fixture.ts';
import { recordJobs } from './records/record-jobs.ts';

/** A device that keeps everything in memory, and whose app can be started again and again. */
export async function memoryDevice(file?: Uint8Array) {
  const database = await openMemoryDatabase({ jobs: recordJobs, ...(file && { file }) });
  const lifecycle = { state: new ValueNotifier<LifecycleState>('resumed'), restart() {} };
  const texts = new Map<string, string>();
  // Each reading of the clock moves it on by a millisecond, so two readings in a row never give
  // the same time.
  let nowMs = Date.UTC(2026, 0, 1);
  // A wrapper that can be ended, while `database` itself stays open. Tests can thus still look at
  // the data after the app has died.
  let life = mortalDatabase(database);
  const services: Partial<Platform> = {
    clock: { now: () => nowMs++ },
    hasDatabases: async () => true,
    // Reads `life` at the time of the call, so stores opened after a restart get the new wrapper
    // and not the one that ended.
    openDatabase: async () => life.database,
    openPreferences: async () => memoryPreferences(),
    startupTexts: {
      read: (name) => texts.get(name),
      // `set` returns the map, so `has` always gives true: a write here never fails.
      write: (name, text) => texts.set(name, text).has(name),
    },
    files: memoryFiles(),
    network: { isThere: new ValueNotifier(true) },
    zone: utcDevice,
    lifecycle,
  };
  // Only the services above exist; code that reaches for another one finds undefined in spite of
  // the type.
  const platform = services as Platform;
  return {
    database,
    lifecycle,
    platform,
    start() {
      // A life is replaced only once it has ended. Starting twice without an end opens the stores
      // twice over the same one.
      if (life.hasEnded()) life = mortalDatabase(database);
      return openStores({ platform });
    },
    /** Ends what runs, in the middle of whatever it does: after so many more calls to the database. */
    end: (afterCalls = 0) => life.end(afterCalls),
    hasEnded: () => life.hasEnded(),
  };
}

/**
 * Takes 8:00 UTC on that day of January 2025. `Date.UTC` carries days over, so 32 means the first
 * of February.
 */
export const castOn = (day: number): SignResult =>
  SignEngine.compute(castingRequest({ instantMs: Date.UTC(2025, 0, day, 8) }));

/** The tables in which a word can still be read. */
export async function tablesWith(database: Database, word: string): Promise<readonly string[]> {
  const tables = await database.query("SELECT name FROM sqlite_schema WHERE type='table'");
  const found = await Promise.all(
    tables.map(async ({ name }) => {
      const rows = await database.query(`SELECT * FROM ${name}`);
      // Searches the rows as JSON, column names included, so the word should be one that no column
      // is called. An empty list vanishes in `flat`, which leaves only the names of tables with a
      // match.
      return JSON.stringify(rows).includes(word) ? String(name) : [];
    }),
  );
  return found.flat();
}

export async function countRows(database: Database, table: string): Promise<number> {
  const [row] = await database.query(`SELECT COUNT(*) AS count FROM ${table}`);
  return Number(row?.count);
}
