import { canonicalJsonSha256 } from '#base/digests.ts';
import type { DeviceZone } from '#calendar/zone-clock.ts';
import { loadPart } from '#platform/load-part.ts';
import type { PreferencesStore } from '#platform/preferences.ts';
import type { StorageService } from '../database/storage-service.ts';
import type { Readings } from '../readings/readings.ts';
import { getMeta } from '../records/record-meta.ts';
import { insightLabPrefix } from '../records/user-scope.ts';
import { type LegacyValues, legacyValuesIn, scopeOfLegacyKey } from './legacy-keys.ts';
import {
  additionsKey,
  deletesKey,
  migratedKinds,
  passingErrors,
  quarantineKey,
  versionKey,
} from './legacy-marks.ts';
import type { MigrationParts } from './scope-migration.ts';

const importedKey = 'legacy_prefs_migrated_at';
const hashKey = 'legacy_prefs_history_hash';

const loadImport = () => import('./import-preferences.ts');
const loadDeletes = () => import('./apply-legacy-deletes.ts');
const loadMigration = () => import('./migrate-records.ts');

/** Whether the first versions of the app have left something here that isn't in the database. */
export const hasEarlierPreferences = (preferences: PreferencesStore): boolean =>
  Object.keys(legacyValuesIn(preferences)).length + archivedScopes(preferences).length > 0;

interface HistoryParts {
  readonly preferences: PreferencesStore;
  readonly storage: StorageService;
  readonly deviceId: string;
  readonly deviceZone: DeviceZone;
  readonly now: () => number;
}

/**
 * Takes over what the first versions of the app kept as preferences, when that has changed. Gives the
 * scopes that have to wait for another start.
 */
export async function importEarlierPreferences(parts: HistoryParts): Promise<readonly string[]> {
  const values = legacyValuesIn(parts.preferences);
  const keys = Object.keys(values);
  if (keys.length === 0) return [];
  try {
    await importValues(parts, values);
    return [];
  } catch (error) {
    console.warn(`What the first versions kept could not be taken over: ${error}`);
    return [...new Set(keys.map((key) => scopeOfLegacyKey(key)!))];
  }
}

async function importValues(parts: HistoryParts, values: LegacyValues): Promise<void> {
  const { storage, now } = parts;
  const hash = canonicalJsonSha256(values);
  if ((await storage.readMeta(hashKey)) === hash) return;
  const isFirst = (await storage.readMeta(importedKey)) === undefined;
  const marks = { [hashKey]: hash, ...(isFirst && { [importedKey]: String(now()) }) };
  const { importPreferences } = await loadPart(loadImport);
  await importPreferences({ ...parts, isFirst }, values, marks);
}

/**
 * Makes records of what earlier versions kept, and closes the scopes in which that fails until the next
 * start. Nearly everybody has nothing of theirs, which one question settles.
 */
export async function migrateEarlierRecords(
  parts: MigrationParts,
  preferences: PreferencesStore,
): Promise<void> {
  const { store } = parts.repository;
  const kinds = migratedKinds.map((kind) => `'${kind}'`).join(',');
  const isPassing = passingErrors.map((error) => `value LIKE '%"error":"${error}%'`).join(' OR ');
  const rows = await store.database.query(
    `SELECT scope FROM (
      SELECT DISTINCT scope FROM records WHERE kind IN (${kinds})
      UNION SELECT value FROM json_each(?)
    ) AS earlier
    WHERE NOT EXISTS (SELECT 1 FROM records_v3_meta AS meta
        WHERE meta.scope=earlier.scope AND key='${versionKey}' AND value='1')
      OR EXISTS (SELECT 1 FROM records_v3_meta AS meta WHERE meta.scope=earlier.scope
        AND (key='${additionsKey}' AND value NOT IN ('null', '[]')
          OR key='${quarantineKey}' AND (${isPassing})))`,
    [JSON.stringify(archivedScopes(preferences))],
  );
  for (const { scope } of rows) {
    const name = String(scope);
    if (!store.isScopeWritable(name)) continue;
    try {
      const { migrateScope } = await loadPart(loadMigration);
      await migrateScope(parts, preferences, name);
    } catch (error) {
      console.warn(`RecordsMigration: ${name} kept for retry: ${error}`);
      store.readOnlyScopes.add(name);
    }
  }
}

/** Deletes at the server what an earlier version had deleted here; tells whether some of it waits. */
export async function applyEarlierDeletes(readings: Readings, scope: string): Promise<boolean> {
  const { repository } = readings;
  const { store } = repository;
  if (!store.isScopeWritable(scope) || !(await getMeta(store.database, scope, deletesKey)))
    return false;
  const { applyLegacyDeletes } = await loadPart(loadDeletes);
  return readings.inTurn(() => applyLegacyDeletes(repository, scope));
}

/** Those whose conversations an earlier version kept as preferences. */
function archivedScopes(preferences: PreferencesStore): readonly string[] {
  const names = preferences
    .keys()
    .filter((key) => key.startsWith(insightLabPrefix))
    .map((key) => key.slice(insightLabPrefix.length));
  return names.filter((name) => !name.includes('.')).flatMap((name) => decodedScope(name) ?? []);
}

/** One name that can't be read must not keep the app from starting. */
function decodedScope(name: string): string | undefined {
  try {
    const bytes = atob(name.replaceAll('-', '+').replaceAll('_', '/'));
    const codes = Uint8Array.from(bytes, (byte) => byte.charCodeAt(0));
    return new TextDecoder('utf-8', { fatal: true }).decode(codes) || undefined;
  } catch {
    console.warn('RecordsMigration: the name of an archive can not be read');
    return undefined;
  }
}
