import { flagIn, type PreferencesStore } from '#platform/preferences.ts';

const drawnKey = 'tessavel.telemetry.cast_drawn.v1';

/** Whether a sign was ever drawn on this device; readings from elsewhere count as one. */
export const hasCastBefore = (preferences: PreferencesStore, hasReadings: boolean): boolean =>
  hasReadings || flagIn(preferences, drawnKey) === true;

export async function markCastDrawn(preferences: PreferencesStore): Promise<void> {
  if (flagIn(preferences, drawnKey) !== true) await preferences.set(drawnKey, true);
}
