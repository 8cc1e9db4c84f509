import type { AuthFailure } from '#backend/account/session/auth-failure.ts';
import type { Text } from '#l10n/text.ts';
import { accountFailureKeys } from '#me/account/account-failure.ts';
import { showLoginWall } from '#services/login-wall.ts';
import { purgeScopeUnlessCurrent } from '#services/purge-account.ts';
import { bumpSharedRevision } from '#services/revisions.ts';
import type { AppServices } from '#services/services.ts';
import { appLayers } from '#ui/pages/layer-stack.ts';
import { dismissToast, showToast } from '#ui/sheets/toast.ts';
import { applySoundSettings } from '#ui/sound/sound-choices.ts';
import { LeftPages } from './left-pages.ts';

/** Keeps settings, skin, sound and pages with whoever is signed in. */
export function followAccount(services: AppServices): () => void {
  const { account, appearance, settings, sound } = services;
  const pages = new LeftPages(settings);
  const stopListening = account.listen(() => {
    const before = settings.scope;
    const { status, failure } = account.state;
    const leavesPages = status === 'revoked' && failure !== 'accountDeleted';
    settings.setCurrentScope(account.accountId, { leavesPages });
    if (settings.scope === before) return;
    pages.follow(before);
    // Deleted elsewhere: the guest's scope, if it was that one, is left alone.
    if (failure === 'accountDeleted') void purgeScopeUnlessCurrent(services, before);
    if (status === 'revoked') tellSignedOut(failure);
    appearance.skin.showAtOnce(settings.skinKind);
    applySoundSettings(sound, settings);
    bumpSharedRevision();
  });
  return () => {
    stopListening();
    pages.end();
  };
}

/** Long enough for somebody who wonders where their signs have gone. */
const signedOutMs = 10_000;

/** The server has ended the session, and everything of the account leaves the screen with it. */
function tellSignedOut(failure: AuthFailure): void {
  const words = (text: Text) => text(accountFailureKeys[failure]);
  const isSigningIn = () => appLayers.find('signIn') !== undefined;
  if (isSigningIn()) return void showToast(words);
  const notice = showToast(words, {
    durationMs: signedOutMs,
    actionLabel: (text) => text('signInLabel'),
    onAction: () => void showLoginWall('profile'),
    onDismissed: () => stopWatching(),
  });
  // It would lie over the sheet, and lead to a second one.
  const stopWatching = appLayers.state.listen(() => {
    if (isSigningIn()) dismissToast(notice, { quick: true });
  });
}
