import { useEffect, useRef } from 'react';
import type { AuthProvider } from '#backend/account/session/account-profile.ts';
import { useText } from '#l10n/use-text.tsx';
import { showLoginWall } from '#services/login-wall.ts';
import { openRoute } from '#services/routes.ts';
import { useServices } from '#services/use-services.ts';
import { IconButton } from '#ui/controls/icon-button.tsx';
import { SettingsPage } from '#ui/controls/settings/settings-page.tsx';
import { SettingsNavRow, SettingsSection } from '#ui/controls/settings/settings-rows.tsx';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { showOptionSheet } from '#ui/sheets/action-groups.tsx';
import { playSealPress } from '#ui/sound/play-cues.ts';
import { SpokenStatus } from '#ui/text/spoken-status.tsx';
import { useListenable, useValue } from '#ui/use-value.ts';
import { openSealNameSheet } from '../seal/name-seal-sheet.tsx';
import { AccountMethodsSection } from './account-methods.tsx';
import { ActivityBar } from './flow-button.tsx';
import { runAccountDeletionFlow, runSignOutFlow } from './leave-account.tsx';
import { providerLabels } from './provider-label.ts';
import { signInFlowOf } from './sign-in-flow.ts';
import { useSyncRow } from './use-sync-row.tsx';

/** Who one is here: the name, the ways in, and the way out. */
export function AccountPage() {
  const services = useServices();
  const { account, settings, sound, zone } = services;
  const text = useText();
  useListenable(account);
  useValue(settings.recordsRevision);
  useCloseWhenSignedOut();
  const sync = useSyncRow();
  useEffect(() => {
    if (zone === 'cn') void account.loadAuthConfig();
  }, [account, zone]);

  // It stays to be seen while the page leaves.
  const last = useRef(account.state.profile);
  last.current = account.state.profile ?? last.current;
  const profile = last.current;
  if (!profile) return null;

  const editName = async () => {
    if (await openSealNameSheet()) playSealPress(sound);
  };
  const showMore = async () => {
    const label = text('accountDeleteAction');
    const choice = await showOptionSheet({ markedOptions: [{ value: 'delete', label }] });
    if (choice === 'delete') await runAccountDeletionFlow(text, services);
  };
  const bind = (provider: AuthProvider) => void openRoute('signIn', { isBind: true, provider });
  const address = profile.emailIsRelay ? text('signInHideMyEmail') : profile.email;
  const hasWeChat = signInFlowOf(services).isProviderAvailable('wechat');
  return (
    <SettingsPage
      title={text('accountTitle')}
      actions={
        <IconButton
          icon="more"
          label={text('accountMore')}
          testId="account-more"
          onTap={() => void showMore()}
        />
      }
    >
      <SettingsSection>
        <SettingsNavRow
          title={text('accountName')}
          value={settings.displayName ?? profile.displayName ?? text('accountNoName')}
          chevron
          testId="account-name-row"
          onTap={() => void editName()}
        />
        {address && <SettingsNavRow title={text('accountEmail')} value={<bdi>{address}</bdi>} />}
        {!hasWeChat && (
          <SettingsNavRow
            title={text('accountSignInMethod')}
            value={providerLabels(text, profile.providers)}
          />
        )}
        <SettingsNavRow {...sync.row} />
        {zone !== 'cn' && (
          <SettingsNavRow
            title={text('accountAddSignInMethod')}
            chevron
            testId="account-add-method"
            onTap={() => void showLoginWall('profile_link', { isBind: true })}
          />
        )}
      </SettingsSection>
      {hasWeChat && <AccountMethodsSection profile={profile} onBind={bind} />}
      <SettingsSection>
        <SettingsNavRow
          title={text('signOut')}
          testId="account-sign-out"
          onTap={() => void runSignOutFlow(text, services)}
        />
      </SettingsSection>
      <ActivityBar isActive={account.isBusy} />
      <SpokenStatus>{sync.said}</SpokenStatus>
    </SettingsPage>
  );
}

/** Whatever ended the session, nobody is left whose page this could be. */
function useCloseWhenSignedOut(): void {
  const { account } = useServices();
  const layer = useLayer();
  const isOver = account.state.status !== 'signedIn';
  useEffect(() => {
    if (isOver) layer?.close();
  }, [isOver, layer]);
}
