/*
 * Reads and writes one person's sound choices: a switch for all sounds and one voice id per sound
 * group, each under its own preference key scoped to the user. Reading fills in defaults for what
 * is absent or unknown, so the service gets a complete profile. `applySoundSettings` pushes the
 * result into the sound service, while the store functions change only the preferences and leave a
 * running service as it was.
 */
import { flagIn, type PreferencesStore, setOrRestore, textIn } from '#platform/preferences.ts';
import { type SoundGroup, soundGroups, validSoundOptionId } from './sound-groups.ts';
import type { SoundProfile } from './sound-profile.ts';
import type { SoundService } from './sound-service.ts';

/** Where the choices are kept; the app's settings are such a place. */
export interface SoundSettings {
  readonly hapticsEnabled: boolean;
  readonly preferences: PreferencesStore;
  userScopedKey(key: string): string;
}

const choices = ['enabled', ...soundGroups] as const;
type Choice = (typeof choices)[number];

const soundKeyOf = (what: Choice): string => `tessavel_sound_${what}`;
/**
 * These keys are not yet scoped to a user, unlike those that `keyOf` hands to the preferences.
 */
export const soundKeys: readonly string[] = choices.map(soundKeyOf);

const keyOf = (settings: SoundSettings, what: Choice): string =>
  settings.userScopedKey(soundKeyOf(what));

export const soundsEnabledIn = (settings: SoundSettings): boolean =>
  flagIn(settings.preferences, keyOf(settings, 'enabled')) ?? true;

export function soundVoiceChoice(settings: SoundSettings): SoundProfile {
  const ids = soundGroups.map((group) => [
    group,
    validSoundOptionId(group, textIn(settings.preferences, keyOf(settings, group))),
  ]);
  return Object.fromEntries(ids) as SoundProfile;
}

/** Takes over what the present user has chosen: at start-up and when another account comes in. */
export function applySoundSettings(sound: SoundService, settings: SoundSettings): void {
  sound.soundsEnabled = soundsEnabledIn(settings);
  sound.hapticsEnabled = settings.hapticsEnabled;
  sound.setVoiceChoice(soundVoiceChoice(settings));
}

export function storeSoundsEnabled(settings: SoundSettings, enabled: boolean): Promise<boolean> {
  return setOrRestore(settings.preferences, keyOf(settings, 'enabled'), enabled);
}

export function storeSoundOption(
  settings: SoundSettings,
  group: SoundGroup,
  id: string,
): Promise<boolean> {
  return setOrRestore(settings.preferences, keyOf(settings, group), id);
}

/** Back to the suggested voices, which are stored as the lack of any choice. */
export async function clearSoundProfile(settings: SoundSettings): Promise<boolean> {
  // The on/off switch is left alone; only the group keys are removed.
  const removals = soundGroups.map((group) =>
    setOrRestore(settings.preferences, keyOf(settings, group), undefined),
  );
  // The removals are started together, and one that yields false makes the whole result false.
  return (await Promise.all(removals)).every(Boolean);
}
