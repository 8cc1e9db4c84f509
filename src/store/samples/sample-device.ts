import type { Statement } from '#platform/database.ts';
import type { Platform } from '#platform/platform.ts';
import type { PreferenceValue } from '#platform/preferences.ts';
import { guestScope } from '../records/user-scope.ts';
import { readSeedId } from '../settings/seed-id.ts';

/** What a device has kept from an earlier version of the app. */
export interface SampleDevice {
  readonly preferences: Readonly<Record<string, PreferenceValue>>;
  /** By their paths in the documents folder, in base64. */
  readonly files: Readonly<Record<string, string>>;
  /** Makes the database of that time. */
  readonly database?: readonly Statement[];
}

type DevicePlatform = Pick<Platform, 'openPreferences' | 'openDatabase' | 'files'>;

/** The same platform, which finds all that on its first start, as if the app had been there before. */
export function asEarlierDevice<P extends DevicePlatform>(platform: P, sample: SampleDevice): P {
  return {
    ...platform,
    async openPreferences() {
      const preferences = await platform.openPreferences();
      // Every start of the app leaves one.
      if (readSeedId(preferences, guestScope)) return preferences;
      const documents = await platform.files.documentsFolder();
      for (const [path, content] of Object.entries(sample.files)) {
        const bytes = Uint8Array.from(atob(content), (byte) => byte.charCodeAt(0));
        await platform.files.write(`${documents}/${path}`, bytes);
      }
      const values = Object.entries(sample.preferences);
      await Promise.all(values.map(([key, value]) => preferences.set(key, value)));
      return preferences;
    },
    hasDatabases: async () => true,
    async openDatabase(...args: Parameters<Platform['openDatabase']>) {
      const database = await platform.openDatabase(...args);
      const tables = await database.query("SELECT name FROM sqlite_schema WHERE type = 'table'");
      // The page's head may have made empty ones.
      const isNew =
        tables.length === 0 || (await database.query('SELECT 1 FROM meta')).length === 0;
      if (isNew && sample.database) {
        const drops = tables.map(({ name }) => ({ sql: `DROP TABLE ${name}` }));
        await database.batch([...drops, { sql: 'PRAGMA user_version=0' }, ...sample.database]);
      }
      return database;
    },
  };
}
