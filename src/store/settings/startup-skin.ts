import type { StartupTexts } from '#platform/startup-texts.ts';
import type { SkinType } from '#ui/skin/skins.ts';

/** The page reads this before anything else, to begin in the user's skin. */
const startupSkinName = 'tessavel_startup_skin';

export function saveStartupSkin(texts: StartupTexts, kind: SkinType): void {
  texts.write(startupSkinName, kind);
}
