import type { PreferencesStore, PreferenceValue } from '#platform/preferences.ts';
import { guestScope } from '../records/user-scope.ts';

/** Under which the first versions of the app kept everything. */
const legacyKeys = [
  'tessavel_skin',
  'tessavel_favorites',
  'tessavel_checkins',
  'tessavel_reflections',
  'tessavel_saved_readings',
  'tessavel_reading_photos',
  'tessavel_home_timezone',
  'tessavel_civil_midnight',
  'tessavel_default_method',
  'tessavel_default_scene',
  'tessavel_sign_meta',
  'tessavel_display_name',
  'tessavel_seal_name',
] as const;

export type LegacyKey = (typeof legacyKeys)[number];

const scopedPattern = new RegExp(`^tessavel_u_(.+)_(?:${legacyKeys.join('|')})$`);

/** Whose such a preference is; nothing for every other one. */
export function scopeOfLegacyKey(key: string): string | undefined {
  if ((legacyKeys as readonly string[]).includes(key)) return guestScope;
  return scopedPattern.exec(key)?.[1];
}

export type LegacyValues = Readonly<Record<string, PreferenceValue>>;

/** What the first versions have left here, in the order of its keys. */
export function legacyValuesIn(preferences: PreferencesStore): LegacyValues {
  const keys = preferences.keys().filter((key) => scopeOfLegacyKey(key) !== undefined);
  return Object.fromEntries(keys.toSorted().map((key) => [key, preferences.get(key)!]));
}
