import { RichText } from '#l10n/rich-text.tsx';
import { useText } from '#l10n/use-text.tsx';
import type { PreferencesStore } from '#platform/preferences.ts';
import { flagIn } from '#platform/preferences.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { Icon } from '#ui/icons/icon.tsx';
import { DialogCard, pushDialogRoute } from '#ui/sheets/confirm-dialog.tsx';
import { DialogButton } from '#ui/sheets/sheet-controls.tsx';
import styles from './sign-in.module.css';

const consentKey = 'tessavel.auth.terms_consent.v2';

export const readTermsConsent = (preferences: PreferencesStore): boolean =>
  flagIn(preferences, consentKey) === true;

export const saveTermsConsent = (preferences: PreferencesStore, isGiven: boolean): void =>
  void preferences.set(consentKey, isGiven);

interface ConsentSentenceProps {
  readonly message: 'signInConsentReadAndAgree' | 'signInConsentRequired';
}

function ConsentSentence({ message }: ConsentSentenceProps) {
  const text = useText();
  const values = {
    terms: <span className={styles.document}>{text('termsOfUseLink')}</span>,
    privacy: <span className={styles.document}>{text('privacyPolicy')}</span>,
  };
  return <RichText message={message} values={values} />;
}

interface ConsentRowProps {
  readonly isGiven: boolean;
  readonly onChange: (isGiven: boolean) => void;
}

export function ConsentRow({ isGiven, onChange }: ConsentRowProps) {
  const type = useType();
  return (
    <Pressable
      className={styles.consent}
      press={{ scale: 1, opacity: 1 }}
      role="checkbox"
      aria-checked={isGiven}
      style={type.plain(12.5, { height: 1.5 })}
      testId="flow-consent"
      onTap={() => onChange(!isGiven)}
    >
      <span className={styles.box}>{isGiven && <Icon name="check" size={14} />}</span>
      <span>
        <ConsentSentence message="signInConsentReadAndAgree" />
      </span>
    </Pressable>
  );
}

function ConsentDialog() {
  const text = useText();
  return (
    <DialogCard
      title={text('signInTermsAndPrivacy')}
      testId="flow-consent-dialog"
      buttons={
        <>
          <DialogButton color="var(--ink-secondary)" value={false}>
            {text('signInDecline')}
          </DialogButton>
          <DialogButton color="var(--accent)" weight={600} value testId="flow-consent-agree">
            {text('signInAgreeAndContinue')}
          </DialogButton>
        </>
      }
    >
      <ConsentSentence message="signInConsentRequired" />
    </DialogCard>
  );
}

export const askForConsent = async (): Promise<boolean> =>
  (await pushDialogRoute<boolean>(<ConsentDialog />, { screen: 'authConsent' })) === true;
