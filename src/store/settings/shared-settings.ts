/*
 * Holds one table of the settings an account shares, with the check for each value and how it is
 * to be handled. The types below are derived from that table, so a new entry extends the setting
 * names, the value types and the backup names by itself. Code that has only a name as text goes
 * through the lookup at the end.
 */
import { instantInText } from '#calendar/instant-text.ts';
import type { DayPolicy } from '#calendar/pillars.ts';

interface SharedSetting {
  readonly isValid: (value: unknown) => boolean;
  /** It decides how the calendar and every screen look. */
  readonly isToldAtOnce: boolean;
  /** What a backup calls it; one that isn't there stays with the account. */
  readonly inBackup: string | undefined;
  /** What the server refuses today it may take another day. */
  readonly isDeferrable?: boolean;
}

const isName = (value: unknown): value is string =>
  typeof value === 'string' && value.length > 0 && value.length <= 100;

const isDayPolicy = (value: unknown): value is DayPolicy =>
  value === 'civil_00' || value === 'zi_23';

/**
 * Counts code points, not UTF-16 units: an emoji that takes two units counts as one character.
 */
const hasCharacters = (text: string, limit: number): boolean =>
  text !== '' && [...text].length <= limit;

/** The settings that all devices of an account share. One that isn't here can't be stored. */
export const sharedSettings = {
  skin: { isValid: isName, isToldAtOnce: true, inBackup: 'skin' },
  homeTimezone: {
    isValid: (value): value is string | null => value === null || isName(value),
    isToldAtOnce: true,
    inBackup: 'homeTimezone',
  },
  pillarDayPolicy: { isValid: isDayPolicy, isToldAtOnce: true, inBackup: 'civilMidnight' },
  defaultMethod: { isValid: isName, isToldAtOnce: false, inBackup: 'defaultMethod' },
  defaultScene: { isValid: isName, isToldAtOnce: false, inBackup: 'defaultScene' },
  displayName: {
    // Blanks around the name don't count towards the 24, but a name of blanks alone is not valid.
    isValid: (value): value is string =>
      typeof value === 'string' && hasCharacters(value.trim(), 24),
    isToldAtOnce: false,
    inBackup: undefined,
    isDeferrable: true,
  },
  sealName: {
    // Nothing is trimmed here, so a blank takes up one of the two characters.
    isValid: (value): value is string => typeof value === 'string' && hasCharacters(value, 2),
    isToldAtOnce: false,
    inBackup: undefined,
    isDeferrable: true,
  },
  introSeenAt: {
    isValid: (value): value is string | null =>
      value === null || instantInText(value) !== undefined,
    isToldAtOnce: false,
    inBackup: undefined,
    isDeferrable: true,
  },
} as const satisfies Readonly<Record<string, SharedSetting>>;

type Shared = typeof sharedSettings;
export type SharedSettingName = keyof Shared;

/**
 * Reads the type out of the type guard. A check that returned a plain boolean would give never.
 */
export type SharedSettingValue<Name extends SharedSettingName> = Shared[Name]['isValid'] extends (
  value: unknown,
) => value is infer Value
  ? Value
  : never;

/**
 * Settings whose inBackup is undefined become never and so drop out of the union, as displayName
 * does.
 */
export type BackedUpSetting = {
  [Name in SharedSettingName]: Shared[Name]['inBackup'] extends string ? Name : never;
}[SharedSettingName];
export type NameInBackup = Shared[BackedUpSetting]['inBackup'];

/**
 * Asks for own members only, so a name such as "toString" finds nothing.
 */
export const sharedSettingNamed = (name: string): SharedSetting | undefined =>
  Object.hasOwn(sharedSettings, name) ? sharedSettings[name as SharedSettingName] : undefined;
