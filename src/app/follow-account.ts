import type { AppServices } from '#services/services.ts';

/** Keeps settings, skin and sound with whoever is signed in. */
export function followAccount({ account, appearance, settings, sound }: AppServices): () => void {
  return account.listen(() => {
    const before = settings.scope;
    settings.setCurrentScope(account.accountId);
    if (settings.scope === before) return;
    appearance.skin.showAtOnce(settings.skinKind);
    sound.hapticsEnabled = settings.hapticsEnabled;
    sound.soundsEnabled = settings.soundEnabled;
  });
}
