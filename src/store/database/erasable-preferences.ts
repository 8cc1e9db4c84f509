import { valueInText } from '#base/json.ts';
import { Notifier } from '#base/notifier.ts';
import type { Statement } from '#platform/database.ts';
import type { PreferencesStore, PreferenceValue } from '#platform/preferences.ts';
import { insertRow } from './rows.ts';
import type { StorageService } from './storage-service.ts';

/** Whose preferences people can have erased: what they write to the makers. */
const prefix = 'tessavel_feedback_';

/**
 * Preferences that the database keeps, since it writes over what it deletes: in the browser's own
 * store that can be read for a long time. Whatever earlier versions had put there moves over.
 */
export async function openErasablePreferences(
  storage: StorageService,
  former: PreferencesStore,
): Promise<PreferencesStore> {
  const { database } = storage;
  const reading = database.query('SELECT key, value FROM meta WHERE key GLOB ?', [`${prefix}*`]);
  const stored = (await storage.unlessNew(reading)) ?? [];
  const values = new Map(
    stored.map(({ key, value }) => [String(key), valueInText(value) as PreferenceValue]),
  );
  const changes = new Notifier();

  async function write(key: string, statement: Statement): Promise<boolean> {
    changes.notify();
    try {
      await database.batch([statement]);
    } catch (error) {
      console.warn(`${key} was not stored: ${error}`);
      return false;
    }
    return former.get(key) === undefined || former.remove(key);
  }

  const store: PreferencesStore = {
    changes,
    keys: () => [...values.keys()],
    get: (key) => values.get(key),
    set(key, value) {
      values.set(key, value);
      return write(key, insertRow('meta', { key, value: JSON.stringify(value) }));
    },
    remove(key) {
      values.delete(key);
      return write(key, { sql: 'DELETE FROM meta WHERE key=?', args: [key] });
    },
  };
  for (const key of former.keys().filter((key) => key.startsWith(prefix)))
    void store.set(key, values.get(key) ?? former.get(key)!);
  return store;
}
