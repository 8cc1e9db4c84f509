/*
 * Holds preferences in a map, and notifies the listeners of one shared notifier after each set or
 * remove.
 */
import { Notifier } from '#base/notifier.ts';
import type { PreferencesStore, PreferenceValue } from './preferences.ts';

/** Preferences that live as long as the process: for tests. */
export function memoryPreferences(
  given: Readonly<Record<string, PreferenceValue>> = {},
): PreferencesStore {
  // A map of its own, so that writes leave the given record as it was.
  const values = new Map(Object.entries(given));
  const changes = new Notifier();
  return {
    changes,
    keys: () => [...values.keys()],
    get: (key) => values.get(key),
    async set(key, value) {
      values.set(key, value);
      changes.notify();
      return true;
    },
    // Notifies and gives true even for a key that was not there.
    async remove(key) {
      values.delete(key);
      changes.notify();
      return true;
    },
  };
}
