import { flagIn, type PreferencesStore, textIn } from '#platform/preferences.ts';
import { type SoundGroup, soundGroups, validSoundOptionId } from './sound-groups.ts';
import type { SoundProfile } from './sound-profile.ts';

/** Where the choices are kept; the app's settings are such a place. */
export interface SoundSettings {
  readonly preferences: PreferencesStore;
  userScopedKey(key: string): string;
}

function groupKey(settings: SoundSettings, group: SoundGroup): string {
  return settings.userScopedKey(`tessavel_sound_${group}`);
}

const enabledKey = (settings: SoundSettings) => settings.userScopedKey('tessavel_sound_enabled');

export function soundsEnabled(settings: SoundSettings): boolean {
  return flagIn(settings.preferences, enabledKey(settings)) ?? true;
}

export function storeSoundsEnabled(settings: SoundSettings, enabled: boolean): Promise<boolean> {
  return settings.preferences.set(enabledKey(settings), enabled);
}

export function soundVoiceChoice(settings: SoundSettings): SoundProfile {
  const ids = soundGroups.map((group) => [
    group,
    validSoundOptionId(group, textIn(settings.preferences, groupKey(settings, group))),
  ]);
  return Object.fromEntries(ids) as SoundProfile;
}

export function storeSoundOption(
  settings: SoundSettings,
  group: SoundGroup,
  id: string,
): Promise<boolean> {
  return settings.preferences.set(groupKey(settings, group), id);
}

/** Back to the suggested voices, which are stored as the lack of any choice. */
export async function clearSoundProfile(settings: SoundSettings): Promise<void> {
  for (const group of soundGroups) await settings.preferences.remove(groupKey(settings, group));
}
