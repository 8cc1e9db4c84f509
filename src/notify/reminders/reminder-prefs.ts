import { clamp } from '#base/numbers.ts';
import {
  flagIn,
  numberIn,
  type PreferencesStore,
  type PreferenceValue,
  setOrRestore,
} from '#platform/preferences.ts';

/** The kinds and hours that people switch on and off, and their preferences. */
export const reminderSwitches = {
  daily: 'tessavel_notify_daily',
  term: 'tessavel_notify_term',
  event: 'tessavel_notify_event',
  release: 'tessavel_notify_release',
  nightQuiet: 'tessavel_notify_night_quiet',
} as const;

export type ReminderSwitch = keyof typeof reminderSwitches;

const minutesKey = 'tessavel_notify_daily_minutes';
const optedInKey = 'tessavel_notify_opted_in';
const askedKey = 'tessavel_notify_asked';

/** Of the day: 8:00, when the Dragon hour is half over. */
const defaultMinutes = 480;

export interface ReminderPrefs {
  readonly daily: boolean;
  /** The minute of the day at which the day's card is asked for. */
  readonly dailyMinutes: number;
  readonly term: boolean;
  readonly event: boolean;
  readonly nightQuiet: boolean;
}

export const isReminderOn = (preferences: PreferencesStore, name: ReminderSwitch): boolean =>
  flagIn(preferences, reminderSwitches[name]) ?? true;

export const dailyMinutesIn = (preferences: PreferencesStore): number =>
  numberIn(preferences, minutesKey) ?? defaultMinutes;

export const readReminderPrefs = (preferences: PreferencesStore): ReminderPrefs => ({
  daily: isReminderOn(preferences, 'daily'),
  dailyMinutes: dailyMinutesIn(preferences),
  term: isReminderOn(preferences, 'term'),
  event: isReminderOn(preferences, 'event'),
  nightQuiet: isReminderOn(preferences, 'nightQuiet'),
});

/** Whether the user wants to be reminded at all; without that nothing is planned. */
export const isNotifyOptedIn = (preferences: PreferencesStore): boolean =>
  flagIn(preferences, optedInKey) ?? false;

/** Whether the system has put its question; it does so once. */
export const isNotifyAsked = (preferences: PreferencesStore): boolean =>
  flagIn(preferences, askedKey) ?? false;

export const markNotifyOptedIn = (preferences: PreferencesStore): Promise<boolean> =>
  preferences.set(optedInKey, true);

export const markNotifyAsked = (preferences: PreferencesStore): Promise<boolean> =>
  preferences.set(askedKey, true);

/** Whoever chooses what to be reminded of wants to be reminded. False when it is as it was. */
async function choose(
  preferences: PreferencesStore,
  key: string,
  value: PreferenceValue,
): Promise<boolean> {
  const optingIn = markNotifyOptedIn(preferences);
  return (await setOrRestore(preferences, key, value)) && optingIn;
}

export const turnReminder = (
  preferences: PreferencesStore,
  name: ReminderSwitch,
  isOn: boolean,
): Promise<boolean> => choose(preferences, reminderSwitches[name], isOn);

export const setDailyReminderMinutes = (
  preferences: PreferencesStore,
  minutes: number,
): Promise<boolean> => choose(preferences, minutesKey, clamp(minutes, 0, 1439));
