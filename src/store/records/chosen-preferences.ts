import { soundKeys } from '#ui/sound/sound-choices.ts';

/** What each user chooses for themselves, beside all that has to do with places. */
export const chosenPreferences = {
  haptics: 'tessavel_haptic_enabled',
  guidance: 'tessavel_guidance_enabled',
  hiddenMemories: 'day.hidden_memories',
} as const;

/** Those of which there is one value, by key. */
export const chosenValueKeys: readonly string[] = [
  ...soundKeys,
  chosenPreferences.haptics,
  chosenPreferences.guidance,
];
