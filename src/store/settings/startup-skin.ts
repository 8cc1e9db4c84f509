import type { StartupTexts } from '#platform/startup-texts.ts';
import { isSkinType, type SkinType } from '#ui/skin/skins.ts';

export const startupSkinName = 'tessavel_startup_skin';

/** The skin to start in, or none before the first start is through. */
export function readStartupSkin(texts: StartupTexts): SkinType | undefined {
  try {
    const kind = texts.read(startupSkinName)?.trim();
    return isSkinType(kind) ? kind : undefined;
  } catch {
    return undefined;
  }
}

export function saveStartupSkin(texts: StartupTexts, kind: SkinType): void {
  texts.write(startupSkinName, kind);
}
