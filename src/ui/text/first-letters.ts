import type { Text } from '#l10n/text.ts';

/**
 * Brings what the first words need of the faces in `first-letters.css`. Before the texts they would
 * hold up the first screen; only once the words stand there, these would change their face.
 */
export function loadFirstLetters(text: Text): Promise<unknown> {
  const words = text('onboardingWhenInDoubt');
  const families = ['Inter', 'Lora'];
  return Promise.allSettled(families.map((name) => document.fonts.load(`16px ${name}`, words)));
}
