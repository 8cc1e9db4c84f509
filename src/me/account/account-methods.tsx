import type { AccountProfile, AuthProvider } from '#backend/account/session/account-profile.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { SettingsNavRow, SettingsSection } from '#ui/controls/settings/settings-rows.tsx';
import { useType } from '#ui/controls/use-type.ts';
import styles from './account-methods.module.css';

interface AccountMethodsSectionProps {
  readonly profile: AccountProfile;
  readonly onBind: (provider: AuthProvider) => void;
}

const methods = [
  { provider: 'wechat', title: '微信' },
  { provider: 'email', title: '邮箱' },
] as const;

/** The two ways in that the China zone has. People read Chinese there. */
export function AccountMethodsSection({ profile, onBind }: AccountMethodsSectionProps) {
  const type = useType();
  return (
    <SettingsSection header="登录方式">
      {methods.map(({ provider, title }) => {
        const isBound = profile.providers.includes(provider);
        return (
          <SettingsNavRow
            key={provider}
            title={title}
            value={isBound ? '已绑定' : '未绑定'}
            testId={`account-method-${provider}`}
            trailing={
              !isBound && (
                <Pressable
                  className={styles.bind}
                  style={type.plain(14, { weight: 600, height: 1.2 })}
                  aria-label={`绑定${title}`}
                  testId={`account-method-action-${provider}`}
                  onTap={() => onBind(provider)}
                >
                  绑定
                </Pressable>
              )
            }
          />
        );
      })}
    </SettingsSection>
  );
}
