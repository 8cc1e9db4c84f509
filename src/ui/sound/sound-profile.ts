/*
 * Builds, changes and compares profiles that map each sound group to an option id; a change gives
 * a new object, with unknown ids made the group's default.
 */
import {
  defaultSoundVariant,
  type SoundGroup,
  soundGroups,
  soundOff,
  validSoundOptionId,
} from './sound-groups.ts';

/** The chosen option of every group. */
export type SoundProfile = Readonly<Record<SoundGroup, string>>;

export const recommendedProfile = Object.fromEntries(
  soundGroups.map((group) => [group, defaultSoundVariant(group).id]),
) as SoundProfile;

export function withGroup(profile: SoundProfile, group: SoundGroup, id: string): SoundProfile {
  return { ...profile, [group]: validSoundOptionId(group, id) };
}

/**
 * Compares by value, so a copy counts as the same and `setVoiceChoice` loads nothing for it.
 */
export function sameProfile(one: SoundProfile, other: SoundProfile): boolean {
  return soundGroups.every((group) => one[group] === other[group]);
}

export function isGroupMuted(profile: SoundProfile, group: SoundGroup): boolean {
  return profile[group] === soundOff;
}
