import type { AccountProfile, AuthProvider } from '#backend/account/session/account-profile.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { SettingsNavRow, SettingsSection } from '#ui/controls/settings/settings-rows.tsx';
import { useType } from '#ui/controls/use-type.ts';
import styles from './account-methods.module.css';
import { chinaSignIn } from './china-sign-in.data.ts';

interface AccountMethodsSectionProps {
  readonly profile: AccountProfile;
  readonly onBind: (provider: AuthProvider) => void;
}

const methods = [
  { provider: 'wechat', title: chinaSignIn.wechat },
  { provider: 'email', title: chinaSignIn.email },
] as const;

/** The two ways in that the China zone has. */
export function AccountMethodsSection({ profile, onBind }: AccountMethodsSectionProps) {
  const type = useType();
  return (
    <SettingsSection header={chinaSignIn.methods}>
      {methods.map(({ provider, title }) => {
        const isBound = profile.providers.includes(provider);
        return (
          <SettingsNavRow
            key={provider}
            title={title}
            value={isBound ? chinaSignIn.bound : chinaSignIn.notBound}
            testId={`account-method-${provider}`}
            trailing={
              !isBound && (
                <Pressable
                  className={styles.bind}
                  style={type.plain(14, { weight: 600, height: 1.2 })}
                  aria-label={`${chinaSignIn.bind}${title}`}
                  testId={`account-method-action-${provider}`}
                  onTap={() => onBind(provider)}
                >
                  {chinaSignIn.bind}
                </Pressable>
              )
            }
          />
        );
      })}
    </SettingsSection>
  );
}
