import {
  type PreferencesStore,
  type PreferenceValue,
  setOrRestore,
} from '#platform/preferences.ts';

/** A value that is left out takes the entry away. */
export type PreferenceChange = readonly [key: string, value: PreferenceValue | undefined];

/** Stores what belongs together: all of it, or nothing. */
export async function storeAll(
  preferences: PreferencesStore,
  changes: readonly PreferenceChange[],
): Promise<boolean> {
  const before = changes.map(([key]): PreferenceChange => [key, preferences.get(key)]);
  for (const [place, [key, value]] of changes.entries()) {
    if (await setOrRestore(preferences, key, value)) continue;
    for (const [stored, former] of before.slice(0, place))
      await setOrRestore(preferences, stored, former);
    return false;
  }
  return true;
}
