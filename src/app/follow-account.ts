import { purgeScopeUnlessCurrent } from '#services/purge-account.ts';
import { bumpSharedRevision } from '#services/revisions.ts';
import type { AppServices } from '#services/services.ts';
import { applySoundSettings } from '#ui/sound/sound-choices.ts';

/** Keeps settings, skin, sound and pages with whoever is signed in. */
export function followAccount(services: AppServices): () => void {
  const { account, appearance, settings, sound } = services;
  return account.listen(() => {
    const before = settings.scope;
    settings.setCurrentScope(account.accountId);
    if (settings.scope === before) return;
    // Deleted elsewhere: the guest's scope, if it was that one, is left alone.
    if (account.state.failure === 'accountDeleted')
      purgeScopeUnlessCurrent(services, before).catch((error) =>
        console.warn(`Something of a deleted account is still here: ${error}`),
      );
    appearance.skin.showAtOnce(settings.skinKind);
    applySoundSettings(sound, settings);
    bumpSharedRevision();
  });
}
