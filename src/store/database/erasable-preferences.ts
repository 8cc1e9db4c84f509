import { valueInText } from '#base/json.ts';
import { Notifier } from '#base/notifier.ts';
import type { Statement } from '#platform/database.ts';
import type { PreferencesStore, PreferenceValue } from '#platform/preferences.ts';
import { insertRow } from './rows.ts';
import type { StorageService } from './storage-service.ts';

/** Tells them from what else stands in the table. */
const rowPrefix = 'preference:';
/** Of what people write to the makers, which earlier versions kept in the browser's own store. */
const movedPrefix = 'tessavel_feedback_';

/**
 * Preferences that the database keeps, since it writes over what it deletes: in the browser's own
 * store that can be read for a long time. Whatever earlier versions had put there moves over.
 */
export async function openErasablePreferences(
  storage: StorageService,
  former: PreferencesStore,
): Promise<PreferencesStore> {
  const { database } = storage;
  const reading = database.query('SELECT key, value FROM meta WHERE key GLOB ?', [`${rowPrefix}*`]);
  const stored = (await storage.unlessNew(reading)) ?? [];
  const values = new Map(
    stored.map(({ key, value }) => [
      String(key).slice(rowPrefix.length),
      valueInText(value) as PreferenceValue,
    ]),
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
      const row = { key: rowPrefix + key, value: JSON.stringify(value) };
      return write(key, insertRow('meta', row));
    },
    remove(key) {
      values.delete(key);
      return write(key, { sql: 'DELETE FROM meta WHERE key=?', args: [rowPrefix + key] });
    },
  };
  for (const key of former.keys().filter((key) => key.startsWith(movedPrefix)))
    void store.set(key, values.get(key) ?? former.get(key)!);
  return store;
}
