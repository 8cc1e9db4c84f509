import type { DeviceLocation, PermissionAnswer } from '#platform/location.ts';
import { flagIn } from '#platform/preferences.ts';
import { placePreferences } from '#store/records/place-preferences.ts';
import type { AppSettings } from '#store/settings/app-settings.ts';

export type LocationPermissionStatus =
  /** The device tells its place to no app. */
  | 'serviceDisabled'
  /** The app may ask. */
  | 'notDetermined'
  /** Refused, and never granted before. */
  | 'denied'
  /** The device won't ask again. */
  | 'permanentlyDenied'
  | 'authorized'
  /** The device can't say. */
  | 'restricted';

export const canAskForLocation = (status: LocationPermissionStatus): boolean =>
  status === 'notDetermined' || status === 'denied';

/** Explains to the user what the location is for; true when he wants to go on. */
export type ConsentPresenter = () => Promise<boolean>;

const requestedKey = placePreferences.locationPermissionRequested.key;
const grantedKey = placePreferences.locationPermissionGranted.key;

const flagOf = (settings: AppSettings, key: string): boolean =>
  flagIn(settings.preferences, settings.userScopedKey(key)) ?? false;

/**
 * A device says "denied" both before the first question and after a refusal. So the app notes what
 * the user was asked, and whether he ever agreed.
 */
export const locationPermissionRequested = (settings: AppSettings): boolean =>
  flagOf(settings, requestedKey);
const locationPermissionGranted = (settings: AppSettings): boolean => flagOf(settings, grantedKey);

const markRequested = (settings: AppSettings) =>
  settings.preferences.set(settings.userScopedKey(requestedKey), true);
const markGranted = (settings: AppSettings, granted: boolean) =>
  settings.preferences.set(settings.userScopedKey(grantedKey), granted);

const wasRefused = (settings: AppSettings): boolean =>
  locationPermissionRequested(settings) && !locationPermissionGranted(settings);

export async function readPermissionStatus(
  settings: AppSettings,
  location: DeviceLocation,
): Promise<LocationPermissionStatus> {
  if (!(await location.isServiceEnabled())) return 'serviceDisabled';
  const answer = await location.permission();
  if (answer === 'granted') void markGranted(settings, true);
  return answer === 'denied' && !wasRefused(settings) ? 'notDetermined' : statusOf[answer];
}

const statusOf: Record<PermissionAnswer, LocationPermissionStatus> = {
  granted: 'authorized',
  denied: 'denied',
  deniedForever: 'permanentlyDenied',
  undetermined: 'restricted',
};

/**
 * Asks the user. Without a page of settings to lead to, the device's own question is the only way
 * back from a refusal, so it is asked again for as long as the device shows it.
 */
export async function askForLocation(
  settings: AppSettings,
  location: DeviceLocation,
  showConsent: ConsentPresenter | undefined,
): Promise<LocationPermissionStatus> {
  const before = await readPermissionStatus(settings, location);
  if (!canAskForLocation(before)) return before;
  if (showConsent && !(await showConsent())) return before;
  const { scope } = settings;
  void markRequested(settings);
  const answer = await location.requestPermission();
  if (answer !== 'undetermined' && settings.scope === scope) {
    void markGranted(settings, answer === 'granted');
  }
  return statusOf[answer];
}
