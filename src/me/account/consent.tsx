import { useId } from 'react';
import { RichText } from '#l10n/rich-text.tsx';
import type { LegalDocumentKind } from '#l10n/text-sets.ts';
import { useText } from '#l10n/use-text.tsx';
import type { PreferencesStore } from '#platform/preferences.ts';
import { flagIn } from '#platform/preferences.ts';
import { openLegalPage } from '#services/legal-documents.ts';
import { useServices } from '#services/use-services.ts';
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
  const services = useServices();
  const linkTo = (kind: LegalDocumentKind, name: string) => (
    <Pressable
      role="link"
      className={styles.document}
      testId={`consent-${kind}`}
      onTap={() => openLegalPage(kind, services)}
    >
      {name}
    </Pressable>
  );
  const values = {
    terms: linkTo('terms', text('termsOfUseLink')),
    privacy: linkTo('privacy', text('privacyPolicy')),
  };
  return <RichText message={message} values={values} />;
}

interface ConsentRowProps {
  readonly isGiven: boolean;
  readonly onChange: (isGiven: boolean) => void;
}

export function ConsentRow({ isGiven, onChange }: ConsentRowProps) {
  const type = useType();
  const sentence = useId();
  return (
    <div
      className={styles.consent}
      style={type.plain(12.5, { height: 1.5 })}
      data-testid="flow-consent-row"
    >
      <Pressable
        className={styles.box}
        press={{ scale: 1, opacity: 1 }}
        role="checkbox"
        aria-checked={isGiven}
        aria-labelledby={sentence}
        testId="flow-consent"
        onTap={() => onChange(!isGiven)}
      >
        {isGiven && <Icon name="check" size={14} />}
      </Pressable>
      <span id={sentence}>
        <ConsentSentence message="signInConsentReadAndAgree" />
      </span>
    </div>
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
