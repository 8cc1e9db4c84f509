import type { AccountProfile } from '#backend/account/session/account-profile.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { showLoginWall } from '#services/login-wall.ts';
import { openRoute } from '#services/routes.ts';
import { useServices } from '#services/use-services.ts';
import { SettingsNavRow } from '#ui/controls/settings/settings-rows.tsx';
import { useListenable } from '#ui/use-value.ts';
import { providerLabels } from './provider-label.ts';

/** Who is signed in, and where that can be changed; for everybody else the way in. */
export function MeAccountLine() {
  const { account, settings } = useServices();
  const text = useText();
  useListenable(account);
  const { profile } = account.state;
  const names = profile && accountNames(text, profile, settings.displayName);
  return (
    <SettingsNavRow
      title={names?.title ?? text('signInLabel')}
      subtitle={names?.subtitle}
      chevron
      testId={profile ? 'me-account-row' : 'me-sign-in'}
      onTap={() => void (profile ? openRoute('account', {}) : showLoginWall('profile'))}
    />
  );
}

/** What an account is called: by its owner, by its address, or by the way into it. */
export function accountNames(text: Text, profile: AccountProfile, chosenName: string | undefined) {
  const { displayName, email, emailIsRelay, providers } = profile;
  const methods = providerLabels(text, providers);
  const mailName = emailIsRelay ? undefined : email?.split('@')[0];
  const title = chosenName ?? displayName ?? (mailName || methods);
  const address = emailIsRelay ? text('signInHideMyEmail') : email;
  return { title, subtitle: address ?? (title === methods ? undefined : methods) };
}
