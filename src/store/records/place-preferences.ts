interface PlacePreference {
  readonly key: string;
  /** How an account takes it over from a guest; the observer's two are one choice. */
  readonly carried: 'value' | 'list' | 'observer';
  /** Where a backup has it, under the name of its row. */
  readonly inBackup: 'settings' | 'markers' | 'nowhere';
  readonly isErased: boolean;
}

/** What the user was asked and told about places, and by whose sky the hours go. */
export const placePreferences = {
  locationPermissionRequested: {
    key: 'tessavel_location_permission_requested',
    carried: 'value',
    inBackup: 'markers',
    isErased: true,
  },
  locationPermissionGranted: {
    key: 'tessavel_location_permission_granted',
    carried: 'value',
    inBackup: 'nowhere',
    isErased: true,
  },
  warnedTzMismatches: {
    key: 'tessavel_warned_tz_mismatch',
    carried: 'list',
    inBackup: 'markers',
    isErased: true,
  },
  warnedCitiesAway: {
    key: 'tessavel_warned_city_away',
    carried: 'list',
    inBackup: 'markers',
    isErased: true,
  },
  trueSolarTime: {
    key: 'tessavel_true_solar_time',
    carried: 'value',
    inBackup: 'settings',
    isErased: false,
  },
  solarObserverMode: {
    key: 'tessavel_solar_observer_mode',
    carried: 'observer',
    inBackup: 'settings',
    isErased: true,
  },
  solarCityId: {
    key: 'tessavel_solar_city_id',
    carried: 'observer',
    inBackup: 'settings',
    isErased: true,
  },
  solarPromptDismissed: {
    key: 'tessavel_solar_prompt_dismissed',
    carried: 'value',
    inBackup: 'markers',
    isErased: true,
  },
  castCityId: {
    key: 'tessavel_cast_city_id',
    carried: 'value',
    inBackup: 'nowhere',
    isErased: true,
  },
  wallpaperBirthCityId: {
    key: 'tessavel_wallpaper_birth_city_id',
    carried: 'value',
    inBackup: 'nowhere',
    isErased: true,
  },
} as const satisfies Readonly<Record<string, PlacePreference>>;

type PlacePreferences = typeof placePreferences;

type NamesIn<Place extends PlacePreference['inBackup']> = {
  [Name in keyof PlacePreferences]: PlacePreferences[Name]['inBackup'] extends Place ? Name : never;
}[keyof PlacePreferences];

/** The keys of those that stand in one place of a backup, by the names they have there. */
export const placeKeysIn = <Place extends PlacePreference['inBackup']>(
  place: Place,
): Readonly<Record<NamesIn<Place>, string>> =>
  Object.fromEntries(
    Object.entries(placePreferences)
      .filter(([, { inBackup }]) => inBackup === place)
      .map(([name, { key }]) => [name, key]),
  ) as Record<NamesIn<Place>, string>;
