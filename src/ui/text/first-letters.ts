import type { Text } from '#l10n/text.ts';

/**
 * Brings what the first words need of the faces in `first-letters.css`. Before the texts they would
 * hold up the first screen; only once the words stand there, these would change their face.
 */
export function loadFirstLetters(text: Text): void {
  const words = text('onboardingWhenInDoubt');
  for (const family of ['Inter', 'Lora'])
    document.fonts.load(`16px ${family}`, words).catch(() => {});
}
