import type { PreferencesStore, PreferenceValue } from './preferences.ts';

/** Preferences that live as long as the process: for tests. */
export function memoryPreferences(
  given: Readonly<Record<string, PreferenceValue>> = {},
): PreferencesStore {
  const values = new Map(Object.entries(given));
  return {
    keys: () => [...values.keys()],
    get: (key) => values.get(key),
    async set(key, value) {
      values.set(key, value);
      return true;
    },
    async remove(key) {
      values.delete(key);
      return true;
    },
  };
}
