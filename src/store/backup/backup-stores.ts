import type { NatalStore } from '../birth/natal-store.ts';
import type { Readings } from '../readings/readings.ts';
import { placeKeysIn } from '../records/place-preferences.ts';
import type { AppSettings } from '../settings/app-settings.ts';

/** What a backup is made from, and brought back to. */
export interface BackupStores {
  readonly settings: AppSettings;
  readonly readings: Readings;
  readonly natal: NatalStore;
}

export const backupVersion = 'tessavel-backup-v3';

/** Preferences that travel in the settings of a backup, each with the name it has there. */
export const settingKeys = {
  ...placeKeysIn('settings'),
  soundEnabled: 'tessavel_sound_enabled',
  soundDial: 'tessavel_sound_dial',
  soundCast: 'tessavel_sound_cast',
  soundFlip: 'tessavel_sound_flip',
  soundCard: 'tessavel_sound_card',
  soundCoin: 'tessavel_sound_coin',
  soundSeal: 'tessavel_sound_seal',
  hapticEnabled: 'tessavel_haptic_enabled',
} as const;

/** Preferences that stand beside the settings: what the user was already asked or told. */
export const markerKeys = placeKeysIn('markers');
