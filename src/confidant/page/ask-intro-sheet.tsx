/*
 * Shows a sheet about asking and resolves with the choice that was tapped. A guest gets a single
 * button that answers 'signIn', while others can answer 'start' or 'decline'. Each of these closes
 * the layer with its result, which showAskIntro passes to its caller. That promise may also give
 * undefined, so a caller should test for the answer it needs and not for a refusal.
 */
import { RichText } from '#l10n/rich-text.tsx';
import { useText } from '#l10n/use-text.tsx';
import { openLegalPage } from '#services/legal-documents.ts';
import { useServices } from '#services/use-services.ts';
import { Pressable } from '#ui/controls/pressable.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { PrimaryButton, SheetTextLink, TitleText } from '#ui/sheets/sheet-controls.tsx';
import { showPanelSheet } from '#ui/sheets/sheet-surface.tsx';
import { isCjkLanguage } from '#ui/text/font-fallback.ts';
import styles from './ask-intro-sheet.module.css';

export type AskIntroResult = 'start' | 'signIn' | 'decline';

interface AskIntroProps {
  readonly isGuest: boolean;
}

/** Says what asking is and what becomes of questions; nothing is asked before people agree. */
export const showAskIntro = (props: AskIntroProps): Promise<AskIntroResult | undefined> =>
  showPanelSheet<AskIntroResult>(<AskIntroSheet {...props} />, { screen: 'askIntro' });

/**
 * Shown in this order; each text key also serves as the React key of its paragraph.
 */
const paragraphs = ['askComposeIntro', 'askHistoryNotice', 'askAgeRequirement'] as const;

function AskIntroSheet({ isGuest }: AskIntroProps) {
  const text = useText();
  const type = useType();
  const layer = useLayer();
  // Calling this while rendering only makes the handler; the layer is closed when that handler
  // runs on a tap.
  const answer = (result: AskIntroResult) => () => layer?.close(result);
  return (
    <>
      <TitleText text={text('askEntryTitle')} fontSize={20} />
      <div
        className={styles.body}
        style={type.plain(14, { height: 1.75, em: 0.02 })}
        data-testid="ask-intro-body"
      >
        {paragraphs.map((key) => (
          <p key={key} data-testid={key === 'askAgeRequirement' ? 'ask-intro-age' : undefined}>
            {text(key)}
          </p>
        ))}
      </div>
      <Disclosure />
      <div className={styles.buttons}>
        <PrimaryButton
          label={text(isGuest ? 'askSignInAndStart' : 'askAgeConfirm')}
          testId="ask-intro-start"
          onTap={answer(isGuest ? 'signIn' : 'start')}
        />
        {!isGuest && (
          <SheetTextLink
            text={text('signInDecline')}
            testId="ask-intro-decline"
            onTap={answer('decline')}
          />
        )}
      </div>
    </>
  );
}

/** Who writes the answers, with the way to the document if it names them. */
function Disclosure() {
  const text = useText();
  const type = useType();
  const services = useServices();
  // Handed to the message as a value, so the translated sentence decides where in it the link
  // stands.
  const link = (
    <Pressable
      role="link"
      className={styles.link}
      testId="ask-intro-privacy"
      onTap={() => openLegalPage('privacy', services)}
    >
      {text('privacyPolicy')}
    </Pressable>
  );
  // The second sentence, and the link with it, appears only if answerProviders is set. The space
  // before it is left out for Chinese, Japanese and Korean, which put none between sentences.
  return (
    <p
      className={styles.disclosure}
      style={type.plain(12, { height: 1.6 })}
      data-testid="ask-intro-disclosure"
    >
      {text('askModelDisclosure')}
      {__MAKER__.answerProviders && (
        <>
          {!isCjkLanguage(type.language) && ' '}
          <RichText message="askProvidersListedIn" values={{ link }} />
        </>
      )}
    </p>
  );
}
