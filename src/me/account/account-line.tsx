import type { AccountProfile } from '#backend/account/session/account-profile.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { showLoginWall } from '#services/login-wall.ts';
import { openRoute } from '#services/routes.ts';
import { useServices } from '#services/use-services.ts';
import { FittedText } from '#ui/controls/fitted-text.tsx';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { useListenable } from '#ui/use-value.ts';
import styles from './account-line.module.css';
import { providerLabels } from './provider-label.ts';
import { SyncCaption } from './sync-caption.tsx';

/** Who is signed in, and the way to their account; for everybody else the way in. */
export function MeAccountLine() {
  const { account, settings } = useServices();
  const text = useText();
  const type = useType();
  useListenable(account);
  const { profile } = account.state;
  const { title, subtitle } = profile
    ? accountNames(text, profile, settings.displayName)
    : { title: text('signInLabel') };
  return (
    <Pressable
      className={styles.line}
      press={{ scale: 1, opacity: 1 }}
      testId={profile ? 'me-account-row' : 'me-sign-in'}
      onTap={() => void (profile ? openRoute('account', {}) : showLoginWall('profile'))}
    >
      <span className={styles.names}>
        <span
          className={styles.title}
          style={type.display(17, { height: 1.3, em: 0.06 })}
          // A name that is too long ends in its own direction.
          dir={profile && 'auto'}
        >
          {profile ? title : <FittedText>{title}</FittedText>}
        </span>
        <span className={styles.second}>
          {subtitle && (
            <span className={styles.subtitle} style={type.plain(12, { height: 1.45 })}>
              <bdi>{subtitle}</bdi>
            </span>
          )}
          {profile && <SyncCaption />}
        </span>
      </span>
      <Icon name="forward" />
    </Pressable>
  );
}

interface AccountNames {
  readonly title: string;
  readonly subtitle?: string | undefined;
}

/** What an account is called: by its owner, by its address, or by the way into it. */
function accountNames(
  text: Text,
  { displayName, email, emailIsRelay, providers }: AccountProfile,
  chosenName: string | undefined,
): AccountNames {
  const methods = providerLabels(text, providers);
  const mailName = emailIsRelay ? undefined : email?.split('@')[0];
  const title = chosenName ?? displayName ?? (mailName || methods);
  const address = emailIsRelay ? text('signInHideMyEmail') : email;
  return { title, subtitle: address ?? (title === methods ? undefined : methods) };
}
