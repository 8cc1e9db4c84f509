/*
 * Two flows take a user out of an account, one by signing out and one by deleting it. Each asks in
 * a dialog, stops if the answer is no or the account is busy, then calls the account service, logs
 * the action and tells the outcome. Neither trusts that the call worked: sign-out looks at the
 * account state afterwards, deletion at the result it gets back. Data on the device is purged only
 * once the deletion is reported as done.
 */
import type { AccountService } from '#backend/account/session/account-service.ts';
import { logUsage, type UsageWord } from '#base/usage-log.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { purgeScopeUnlessCurrent } from '#services/purge-account.ts';
import type { AppServices } from '#services/services.ts';
import { DialogCard, pushDialogRoute, showConfirmDialog } from '#ui/sheets/confirm-dialog.tsx';
import { DialogButton } from '#ui/sheets/sheet-controls.tsx';
import { showToast } from '#ui/sheets/toast.ts';
import { accountFailureKeys } from './account-failure.ts';

const logAccountAction = (action: UsageWord<'account_action', 'action'>) =>
  logUsage('account_action', { action });

interface SignOutNeeds {
  readonly account: Pick<AccountService, 'isBusy' | 'signOut' | 'state'>;
}

export async function runSignOutFlow(text: Text, { account }: SignOutNeeds): Promise<void> {
  const isSure = await showConfirmDialog({
    title: text('accountSignOutTitle'),
    message: text('accountSignOutNote'),
    confirmLabel: text('signOut'),
  });
  // A second wish would be told that it came to nothing, while the first is on its way.
  if (!isSure || account.isBusy) return;
  await account.signOut();
  // The outcome is read from the account state, not from what signOut returns. Any status but
  // 'signedOut' ends here with a toast, so no 'logout' is logged for a try that failed.
  if (account.state.status !== 'signedOut')
    return void showToast((text) => text('accountTryAgainLater'));
  logAccountAction('logout');
  showToast((text) => text('accountSignedOut'));
}

/** Asks, deletes the account at the server, and then all that the device keeps of it. */
export async function runAccountDeletionFlow(text: Text, services: AppServices): Promise<void> {
  const { account } = services;
  const isSure = await showConfirmDialog({
    title: text('accountDeleteTitle'),
    message: text('accountDeleteNote'),
    confirmLabel: text('accountDeleteAction'),
    destructive: true,
  });
  // Looked at after the dialog, not before it, because other account work may have begun while the
  // question stood open.
  if (!isSure || account.isBusy) return;
  // Taken before the deletion, since the purge below needs the id of the account that was there
  // when the user agreed, and the service may no longer hold it afterwards.
  const { accountId } = account;
  logAccountAction('delete_start');
  // A failure without a reason counts as 'unavailable', so the lookup in accountFailureKeys has a
  // key to work with.
  const { isDone, failure = 'unavailable', revokeAt } = await account.deleteAccount();
  if (!isDone) {
    showToast((text) => text('accountDeleteFailed', { reason: text(accountFailureKeys[failure]) }));
    return;
  }
  // Comes after the check of isDone, so a refused deletion leaves the local data as it was.
  // Without an id there is no scope to name, and the step is skipped.
  if (accountId !== undefined) await purgeScopeUnlessCurrent(services, accountId);
  logAccountAction('delete_done');
  // The notice has the toast's words as its title, so one or the other is shown. Any value set
  // here other than 'apple' is named as Google.
  if (revokeAt) await showRevocationNotice(revokeAt === 'apple' ? 'Apple' : 'Google');
  else showToast((text) => text('accountDeletedNotice'));
}

const showRevocationNotice = (provider: string) =>
  pushDialogRoute(<RevocationNotice provider={provider} />, { screen: 'accountLogout' });

/** The account is gone; what another service still allows, only its owner can take back. */
function RevocationNotice({ provider }: { readonly provider: string }) {
  const text = useText();
  return (
    <DialogCard
      title={text('accountDeletedNotice')}
      buttons={
        <DialogButton value color="var(--accent)" weight={600}>
          {text('closeAction')}
        </DialogButton>
      }
    >
      {text('accountRevokeAccessNote', { provider })}
    </DialogCard>
  );
}
