import { useEffect, useId, useRef, useState } from 'react';
import type { SignInFlow } from '#backend/account/flow/sign-in-flow-controller.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { isComposingKey } from '#ui/controls/own-key.ts';
import { inField, useType } from '#ui/controls/use-type.ts';
import { SwitchingContent } from '#ui/motion/switching-content.tsx';
import { CodeEntry, type OtpVisual } from './code-entry.tsx';
import { ActivityBar, FlowActionButton, SheetLink } from './flow-button.tsx';
import { flowErrorText, isTerminalError, isWrongCode } from './sheet-texts.ts';
import styles from './sign-in.module.css';

interface EmailFormProps {
  readonly flow: SignInFlow;
  readonly isCodeMode: boolean;
  readonly isSuccess: boolean;
  readonly shakeCount: number;
  readonly onCode: () => void;
}

const resentMs = 1600;
const exampleAddress = 'name@example.com';

const canSendCode = (flow: SignInFlow): boolean =>
  flow.codes.retryAfterSeconds === 0 && (flow.isEmailFixed || flow.codes.email.includes('@'));

/** Signing in by mail: first the address, then the code that was sent to it. */
export function EmailForm(props: EmailFormProps) {
  const { flow, isCodeMode, isSuccess } = props;
  const text = useText();
  const seconds = flow.codes.retryAfterSeconds;
  const submit = () => {
    if (!flow.isBusy && canSendCode(flow)) void flow.sendEmailCode();
  };
  const hasSummary = isCodeMode || flow.isEmailFixed;
  return (
    <>
      <SwitchingContent
        identity={hasSummary}
        slide={0}
        inMs={240}
        style={{ placeItems: 'start stretch' }}
      >
        {hasSummary ? <EmailSummary {...props} /> : <EmailField flow={flow} onSubmit={submit} />}
      </SwitchingContent>
      {isCodeMode ? (
        <CodeBlock {...props} />
      ) : (
        <FlowActionButton
          isPrimary
          label={seconds < 1 ? text('signInSendCode') : text('resendCountdown', { seconds })}
          enabled={canSendCode(flow) && !flow.isBusy}
          testId="flow-send"
          onTap={submit}
        />
      )}
      <SheetLink
        label={text('backAction')}
        enabled={!flow.isBusy && !isSuccess}
        testId="flow-back"
        onTap={() => void flow.resetRole(flow.codes.role)}
      />
    </>
  );
}

const addressErrors: ReadonlySet<string | undefined> = new Set([
  'invalid_email',
  'email_send_failed',
  'email_unavailable',
  'email_disabled',
]);

interface EmailFieldProps {
  readonly flow: SignInFlow;
  readonly onSubmit: () => void;
}

function EmailField({ flow, onSubmit }: EmailFieldProps) {
  const text = useText();
  const type = useType();
  const id = useId();
  const field = useRef<HTMLInputElement>(null);
  useEffect(() => field.current?.focus(), []);
  return (
    <div className={styles.email} data-wrong={addressErrors.has(flow.error) || undefined}>
      <label htmlFor={id} style={type.plain(12, { height: 1.4 })}>
        {text('signInEmailAddress')}
      </label>
      <input
        ref={field}
        id={id}
        className={styles.field}
        style={inField(type.plain(17, { height: 1.4 }))}
        type="email"
        inputMode="email"
        autoComplete="email"
        autoCapitalize="none"
        spellCheck={false}
        enterKeyHint="send"
        placeholder={exampleAddress}
        dir="ltr"
        value={flow.codes.email}
        readOnly={flow.isBusy}
        aria-invalid={addressErrors.has(flow.error) || undefined}
        data-testid="flow-email"
        onChange={(event) => flow.codes.setEmail(event.target.value)}
        onKeyDown={(event) => {
          if (event.key === 'Enter' && !isComposingKey(event.nativeEvent)) onSubmit();
        }}
      />
      <ActivityBar isActive={flow.busyLabel === 'send'} />
    </div>
  );
}

function EmailSummary({ flow, isCodeMode, isSuccess }: EmailFormProps) {
  const text = useText();
  const type = useType();
  // Once a code is checked, nothing is left that could say where it went.
  const hint = useRef('');
  hint.current = flow.codes.challenge?.emailHint ?? (hint.current || flow.codes.email);
  const fixed = flow.state.methods
    .filter(({ provider }) => provider === 'email')
    .map(({ email = '' }) => email)
    .join(' ');
  return (
    <div className={styles.summary} style={type.plain(14, { height: 1.4 })}>
      <span className={styles.address} data-testid="flow-email-summary">
        <bdi>{flow.isEmailFixed ? fixed : hint.current}</bdi>
      </span>
      {isCodeMode && !flow.isEmailFixed && (
        <SheetLink
          isStrong
          label={text('signInUseDifferentEmail')}
          enabled={!flow.isBusy && !isSuccess}
          testId="flow-change-email"
          onTap={() => void flow.resetRole(flow.codes.role)}
        />
      )}
    </div>
  );
}

function visualOf(flow: SignInFlow, isSuccess: boolean): OtpVisual {
  if (isSuccess) return 'success';
  if (flow.error === 'attempts_exhausted') return 'locked';
  if (flow.codes.isExpired) return 'expired';
  if (flow.isBusy) return 'verifying';
  return isWrongCode(flow.error) ? 'error' : 'entering';
}

/** The code is whole and good, only its answer never came. Some keyboards have no key to send it. */
const canTryAgain = (flow: SignInFlow): boolean =>
  flow.canVerifyCode && flow.error !== undefined && flow.error !== 'code_expired';

function CodeBlock({ flow, isSuccess, shakeCount, onCode }: EmailFormProps) {
  const text = useText();
  const type = useType();
  const field = useRef<HTMLInputElement>(null);
  const seconds = flow.codes.retryAfterSeconds;
  const isResent = useIsFresh(flow.notice === 'resent' ? flow.codes.challenge?.id : undefined);
  const status = isSuccess ? undefined : codeStatus(flow, text, isResent);
  const isWaiting = !flow.isBusy && flow.codes.code === '';
  useEffect(() => {
    if (isWaiting) field.current?.focus();
  }, [isWaiting]);
  const resend = () => {
    flow.codes.setCode('');
    void flow.sendEmailCode();
  };
  return (
    <div className={styles.code}>
      <CodeEntry
        ref={field}
        value={flow.codes.code}
        visual={visualOf(flow, isSuccess)}
        shakeCount={shakeCount}
        onChange={(code) => flow.codes.setCode(code)}
        onCompleted={onCode}
      />
      <ActivityBar isActive={flow.isBusy} />
      <p
        className={styles.status}
        style={type.plain(13, { height: 1.4 })}
        data-alert={status?.isAlert || undefined}
      >
        {status?.words}
      </p>
      {canTryAgain(flow) ? (
        <SheetLink
          isStrong
          label={text('tryAgainButton')}
          testId="flow-verify-again"
          onTap={onCode}
        />
      ) : (
        <SheetLink
          isStrong={seconds === 0}
          label={seconds < 1 ? text('signInResend') : text('resendCountdown', { seconds })}
          enabled={seconds === 0 && !flow.isBusy && !isSuccess}
          testId="flow-send"
          onTap={resend}
        />
      )}
    </div>
  );
}

/** For a moment after it has come. */
function useIsFresh(id: string | undefined): boolean {
  const [seen, setSeen] = useState(id);
  useEffect(() => {
    const timer = setTimeout(() => setSeen(id), resentMs);
    return () => clearTimeout(timer);
  }, [id]);
  return id !== undefined && id !== seen;
}

function codeStatus(flow: SignInFlow, text: Text, isResent: boolean) {
  if (flow.error && !isTerminalError(flow.error))
    return { words: flowErrorText(text, flow), isAlert: true };
  if (flow.codes.isExpired) return { words: text('signInCodeExpired'), isAlert: true };
  return isResent ? { words: text('codeResent'), isAlert: false } : undefined;
}
