import { Notifier } from '#base/notifier.ts';
import { openIndexedValues, valuesTable } from './indexed-values.ts';
import type { PreferencesStore, PreferenceValue } from './preferences.ts';

const databaseName = 'tessavel-preferences';

interface PreferencesOptions {
  readonly name?: string;
  /** The browser has cut the page off from what it stores; only a new start can write again. */
  readonly onLost?: () => void;
}

/**
 * Preferences in IndexedDB: all of them are held in memory, so that reading is immediate, and
 * writes made in the same turn go into one transaction.
 */
export async function openBrowserPreferences({
  name = databaseName,
  onLost = () => {},
}: PreferencesOptions = {}): Promise<PreferencesStore> {
  const database = await openIndexedValues(name);
  database.onclose = onLost;
  const values = await readAll(database);
  let pending: Map<string, PreferenceValue | undefined> | undefined;
  let stored: Promise<boolean> = Promise.resolve(true);

  function write(key: string, value: PreferenceValue | undefined): Promise<boolean> {
    if (!pending) {
      const batch = new Map<string, PreferenceValue | undefined>();
      pending = batch;
      stored = Promise.resolve().then(() => {
        pending = undefined;
        return writeAll(database, batch);
      });
    }
    pending.set(key, value);
    return stored;
  }

  const changes = new Notifier();
  return {
    changes,
    keys: () => [...values.keys()],
    get: (key) => values.get(key),
    set(key, value) {
      values.set(key, value);
      changes.notify();
      return write(key, value);
    },
    remove(key) {
      values.delete(key);
      changes.notify();
      return write(key, undefined);
    },
  };
}

function readAll(database: IDBDatabase): Promise<Map<string, PreferenceValue>> {
  return new Promise((resolve, reject) => {
    const transaction = database.transaction(valuesTable);
    const keys = transaction.objectStore(valuesTable).getAllKeys();
    const values = transaction.objectStore(valuesTable).getAll();
    transaction.oncomplete = () =>
      resolve(new Map(keys.result.map((key, index) => [String(key), values.result[index]])));
    transaction.onerror = () => reject(transaction.error);
  });
}

function writeAll(
  database: IDBDatabase,
  changes: ReadonlyMap<string, PreferenceValue | undefined>,
): Promise<boolean> {
  return new Promise((resolve) => {
    try {
      const transaction = database.transaction(valuesTable, 'readwrite');
      const table = transaction.objectStore(valuesTable);
      for (const [key, value] of changes) {
        if (value === undefined) table.delete(key);
        else table.put(value, key);
      }
      // A page that is being left may fall asleep before it does that by itself, and the next one would
      // wait for the table.
      transaction.commit();
      transaction.oncomplete = () => resolve(true);
      transaction.onabort = () => resolve(false);
    } catch {
      resolve(false);
    }
  });
}
