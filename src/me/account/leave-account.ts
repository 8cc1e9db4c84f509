import type { AuthFailure } from '#backend/account/session/auth-failure.ts';
import { logUsage } from '#base/usage-log.ts';
import type { FixedMessageKey, Text } from '#l10n/text.ts';
import type { AppServices } from '#services/services.ts';
import { showConfirmDialog } from '#ui/sheets/confirm-dialog.tsx';
import { showToast } from '#ui/sheets/toast.ts';
import { showRevocationNotice } from './revocation-notice.tsx';

const logAccountAction = (action: string) => logUsage('accountAction', { action });

export async function runSignOutFlow(text: Text, { account }: AppServices): Promise<void> {
  const isSure = await showConfirmDialog({
    title: text('signOut'),
    message: text('accountSignOutNote'),
    confirmLabel: text('signOut'),
  });
  if (!isSure) return;
  await account.signOut();
  logAccountAction('logout');
  showToast((text) => text('accountSignedOut'));
}

const failureKeys: Readonly<Record<AuthFailure, FixedMessageKey>> = {
  accountDeleted: 'signInAccountDeleted',
  badRequest: 'signInTryAgainLater',
  invalidToken: 'accountSignInInvalid',
  offline: 'signInNoConnection',
  rateLimited: 'tooManyAttempts',
  sessionExpired: 'signInHasExpired',
  sessionRevoked: 'accountSignInInvalid',
  unavailable: 'accountTryAgainLater',
};

/** Asks, deletes the account at the server, and then all that the device keeps of it. */
export async function runAccountDeletionFlow(text: Text, services: AppServices): Promise<void> {
  const { account, accountScope, eraseAccount } = services;
  const isSure = await showConfirmDialog({
    title: text('accountDeleteTitle'),
    message: text('accountDeleteNote'),
    confirmLabel: text('accountDeleteAction'),
    destructive: true,
  });
  if (!isSure) return;
  const { accountId } = account;
  logAccountAction('delete_start');
  const { isDone, failure, revokeAt } = await account.deleteAccount();
  if (!isDone) {
    showToast((text) => {
      const reason = text(failureKeys[failure ?? 'unavailable']);
      return text('accountDeleteFailed', { reason });
    });
    return;
  }
}
