import { bumpSharedRevision } from '#services/revisions.ts';
import type { AppServices } from '#services/services.ts';
import { applySoundSettings } from '#ui/sound/sound-choices.ts';

/** Keeps settings, skin, sound and pages with whoever is signed in. */
export function followAccount({ account, appearance, settings, sound }: AppServices): () => void {
  return account.listen(() => {
    const before = settings.scope;
    settings.setCurrentScope(account.accountId);
    if (settings.scope === before) return;
    appearance.skin.showAtOnce(settings.skinKind);
    applySoundSettings(sound, settings);
    bumpSharedRevision();
  });
}
