/*
 * The sheet for signing in joins the flow's state to its title, banners, step content and the
 * buttons for starting over. useSignIn supplies the flow and the step, and the sheet derives the
 * rest from them on each render. Taps go back to the flow through choose, which puts the consent
 * question before selectMethod. The consent is the one state the sheet holds itself, and it is
 * written to the preferences whenever it changes.
 */
import { useState } from 'react';
import type { AuthProvider } from '#backend/account/session/account-profile.ts';
import { useText } from '#l10n/use-text.tsx';
import type { SignInArgs } from '#services/sign-in-args.ts';
import { useServices } from '#services/use-services.ts';
import { IconButton } from '#ui/controls/icon-button.tsx';
import { useType } from '#ui/controls/use-type.ts';
import { ContentSwitcher } from '#ui/motion/content-switcher.tsx';
import { useLayer } from '#ui/pages/layer-host.tsx';
import { SheetSurface } from '#ui/sheets/sheet-surface.tsx';
import { SpokenStatus } from '#ui/text/spoken-status.tsx';
import { askForConsent, ConsentRow, readTermsConsent, saveTermsConsent } from './consent.tsx';
import { ActivityBar, FlowActionButton } from './flow-button.tsx';
import {
  flowErrorText,
  flowNoticeText,
  isTerminalError,
  isWeChatConflict,
  sheetTitle,
} from './sheet-texts.ts';
import styles from './sign-in.module.css';
import { StepContent, WeChatConflict } from './step-content.tsx';
import { useSignIn } from './use-sign-in.ts';

/**
 * These steps share the identity 'verify' in the ContentSwitcher. Going from 'verify_new' to
 * 'link_required' therefore doesn't count as a switch to other content, whereas going on to
 * 'confirm' does.
 */
const verifySteps: ReadonlySet<string> = new Set([
  'verify_new',
  'reauthenticate',
  'link_required',
  'choose_existing',
]);

/** The one place to sign in, to make an account, or to add a way into it. */
export function SignInSheet(args: SignInArgs) {
  const { settings, account } = useServices();
  const text = useText();
  const type = useType();
  const layer = useLayer();
  const signIn = useSignIn(args);
  const { flow, step, isCodeMode, isSuccess, leave } = signIn;
  // The initializer reads the stored consent once, when the sheet is mounted. After that
  // giveConsent has to set both the state and the preference, or the row and the next opening
  // would disagree.
  const [hasConsent, setConsent] = useState(() => readTermsConsent(settings.preferences));
  const giveConsent = (isGiven: boolean) => {
    setConsent(isGiven);
    saveTermsConsent(settings.preferences, isGiven);
  };

  const isConflict = isWeChatConflict(flow);
  // Apple isn't in this list, so the consent row doesn't appear where Apple alone is available.
  const isAnyOffered = (['google', 'email', 'wechat'] as const).some((provider) =>
    flow.isProviderAvailable(provider),
  );
  // Asked for only while a provider is being chosen for a sign-in. Binding needs none, and once
  // 'email' is the active provider the row is gone as well.
  const needsConsent =
    step === 'verify_new' && !flow.isBind && flow.activeProvider !== 'email' && isAnyOffered;
  async function choose(provider: AuthProvider): Promise<void> {
    if (needsConsent && !hasConsent) {
      // A refusal returns before the flow is touched, so the buttons stay as they were. A yes is
      // stored first and the method chosen after it, so one tap is enough for both.
      if (!(await askForConsent())) return;
      giveConsent(true);
    }
    await flow.selectMethod(provider);
  }

  // A terminal error puts the button for starting over in place of trying again, except at
  // 'complete'. The restart is told whether an account is signed in.
  const isTerminal = isTerminalError(flow.error);
  // The conflict has a content of its own that explains it, and an error above would say it twice.
  const error = isConflict ? undefined : flowErrorText(text, flow);
  // In code mode an error that can be got over has no banner here, while SpokenStatus still gets
  // it. A terminal one is shown in both modes.
  const isSaidBelow = isCodeMode && !isTerminal;
  // The banner for this is hidden in code mode. SpokenStatus reads it out if there is no error,
  // which goes before it.
  const notice = flowNoticeText(text, flow);
  // Trying again is for an entry that failed and is at rest. With 'network' at 'entry' it shows;
  // with 'flow_expired' this is true too, but the terminal branch below is taken first.
  const canRetry = step === 'entry' && flow.error !== undefined && !flow.isBusy;
  const title = sheetTitle(text, flow, step, isCodeMode);

  return (
    <SheetSurface>
      <header className={styles.header}>
        <h2 className={styles.title} style={type.display(19, { weight: 600, height: 1.3 })}>
          {title}
        </h2>
        <IconButton
          icon="close"
          label={text('closeAction')}
          className={styles.close}
          onTap={() => layer?.dismiss()}
        />
      </header>
      <ActivityBar isActive={flow.isBusy && step === 'entry'} />
      <SpokenStatus>{isSuccess ? text('accountSignedInState') : (error ?? notice)}</SpokenStatus>
      <Banner isAlert words={isSaidBelow ? undefined : error} testId="flow-error" />
      <Banner words={isCodeMode ? undefined : notice} testId="flow-notice" />
      {flow.state.proofExpired && (
        <p className={styles.alert} style={type.plain(13, { height: 1.5 })}>
          {text('signInVerificationExpiredVerifyAgain')}
        </p>
      )}
      <ContentSwitcher identity={verifySteps.has(step) ? 'verify' : step} switchStyle="settle">
        <div className={styles.step}>
          {isConflict ? (
            <WeChatConflict onLeave={() => void leave()} />
          ) : (
            <StepContent
              {...signIn}
              onChoose={(provider) => void choose(provider)}
              onCode={signIn.verifyCode}
              onLeave={() => void leave()}
              onDone={() => layer?.close()}
            />
          )}
          {needsConsent && <ConsentRow isGiven={hasConsent} onChange={giveConsent} />}
        </div>
      </ContentSwitcher>
      {step !== 'complete' && isTerminal ? (
        <FlowActionButton
          label={text('signInStartOver')}
          enabled={!flow.isBusy}
          testId="flow-restart"
          onTap={() => void flow.restartFlow(account.accountId !== undefined)}
        />
      ) : (
        canRetry && (
          <FlowActionButton
            isPrimary
            label={text('tryAgainButton')}
            testId="flow-retry"
            onTap={() => void flow.refreshFlow()}
          />
        )
      )}
    </SheetSurface>
  );
}

interface BannerProps {
  readonly words: string | undefined;
  readonly isAlert?: boolean;
  readonly testId: string;
}

/**
 * The words themselves are the identity, so another sentence counts as new content. The switcher
 * stays mounted without words. The attribute data-alert is left out when false, because React
 * would write it as the text "false" and a selector for its presence would still match.
 */
function Banner({ words, isAlert, testId }: BannerProps) {
  const type = useType();
  return (
    <ContentSwitcher identity={words} switchStyle="settle">
      {words && (
        <p
          className={styles.banner}
          style={type.plain(13.5, { height: 1.5 })}
          data-alert={isAlert || undefined}
          data-testid={testId}
        >
          {words}
        </p>
      )}
    </ContentSwitcher>
  );
}
