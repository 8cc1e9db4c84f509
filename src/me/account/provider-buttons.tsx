/*
 * What the flow allows at the moment becomes a column of sign-in buttons. A first choice of
 * providers is made from the flow's role and binding, then filtered by zone and sorted by device,
 * and each one left is drawn as a button, as a note on why it can't be used, or as nothing. No
 * state is kept here: every render reads the flow afresh, and a tap only hands the provider to
 * onChoose.
 */
import type { SignInFlow } from '#backend/account/flow/sign-in-flow-controller.ts';
import type { AuthProvider } from '#backend/account/session/account-profile.ts';
import type { Text } from '#l10n/text.ts';
import { useText } from '#l10n/use-text.tsx';
import { isInstalled } from '#platform/app-package.ts';
import { isAppleTouch } from '#platform/device-system.ts';
import { useType } from '#ui/controls/use-type.ts';
import { chinaSignIn } from './china-sign-in.data.ts';
import { FlowActionButton } from './flow-button.tsx';
import { authProviderLabel } from './provider-label.ts';
import styles from './sign-in.module.css';

function candidates(flow: SignInFlow): readonly AuthProvider[] {
  const { initialProvider, isBind, isExistingRoleStep, state } = flow;
  // An existing account is proved with its own methods, when binding or when the step came
  // automatically. The Set drops repeats: google, email, google gives google, email. Repeats would
  // also clash as React keys.
  if (isExistingRoleStep && (isBind || state.isAutomatic))
    return [...new Set(state.methods.map(({ provider }) => provider))];
  // Binding that was begun for one provider offers that one alone. The order of the checks
  // matters, as the existing role above has to win over it.
  if (isBind && initialProvider) return [initialProvider];
  return flow.isProviderAvailable('wechat') ? ['wechat', 'email'] : ['apple', 'google', 'email'];
}

/** Google's window may stay empty there, and has to be the second try. */
const isAppOfIphone = (): boolean => isInstalled() && isAppleTouch();

/** The ways to go on, those that don't work here at present among them. */
function offeredProviders(flow: SignInFlow): readonly AuthProvider[] {
  const isChina = flow.zone === 'cn';
  const hasWeChat = flow.isProviderAvailable('wechat');
  // WeChat is dropped here when it isn't available, so it never gets a note, and Google is dropped
  // in the 'cn' zone. Other providers that aren't available stay in the list and are dealt with
  // when it is drawn.
  const offered = candidates(flow).filter(
    (provider) => (provider !== 'wechat' || hasWeChat) && (provider !== 'google' || !isChina),
  );
  const first = isChina ? 'wechat' : isAppOfIphone() ? 'email' : undefined;
  const rank = (provider: AuthProvider) => (provider === first ? 0 : 1);
  // The sort is stable and copies the list, so all but the first keep their order: apple, google,
  // email with 'email' first has the ranks 1, 1, 0 and becomes email, apple, google. Where first
  // is undefined, all rank 1 and nothing moves.
  return offered.toSorted((one, other) => rank(one) - rank(other));
}

/**
 * WeChat has no key here because its words come from chinaSignIn; labelOf has to branch on it
 * before it looks anything up.
 */
const signInKeys = {
  apple: 'signInWithApple',
  google: 'signInWithGoogle',
  email: 'signInContinueWithEmail',
} as const;

function labelOf(text: Text, provider: AuthProvider, isExisting: boolean): string {
  if (isExisting) return text('signInVerifyWith', { method: authProviderLabel(text, provider) });
  return provider === 'wechat' ? chinaSignIn.signInWithWeChat : text(signInKeys[provider]);
}

interface ProviderButtonsProps {
  readonly flow: SignInFlow;
  readonly onChoose: (provider: AuthProvider) => void;
}

export function ProviderButtons({ flow, onChoose }: ProviderButtonsProps) {
  const text = useText();
  const { isExistingRoleStep } = flow;
  const offered = offeredProviders(flow);
  // The first provider in the sorted order that can be used stands out. With apple, google, email
  // and no Apple available, that is Google. When an existing account is being verified no provider
  // is preferred, though WeChat keeps its primary look there too.
  const primary = isExistingRoleStep
    ? undefined
    : offered.find((provider) => flow.isProviderAvailable(provider));
  // While the flow is busy all buttons are disabled, but only that of the active provider shows
  // it. The key is the provider, which is why the list mustn't hold one twice.
  return offered.map((provider) =>
    flow.isProviderAvailable(provider) ? (
      <FlowActionButton
        key={provider}
        label={labelOf(text, provider, isExistingRoleStep)}
        isPrimary={provider === primary || provider === 'wechat'}
        enabled={!flow.isBusy}
        isBusy={flow.isBusy && flow.activeProvider === provider}
        busyLabel={provider === 'wechat' ? weChatBusyLabel(flow) : undefined}
        leading={provider === 'wechat' && !isExistingRoleStep && <SpeechBubbles />}
        style={provider === 'wechat' ? { background: '#07c160', color: '#fff' } : undefined}
        testId={`flow-provider-${provider}`}
        onTap={() => onChoose(provider)}
      />
    ) : (
      // Only who came in by Apple has to know why there is no button.
      (provider !== 'apple' || isExistingRoleStep) && (
        <UnavailableNote key={provider} provider={provider} />
      )
    ),
  );
}

/**
 * Any busy label but 'wechat_confirming' reads as the opening of WeChat, also when there is none.
 */
const weChatBusyLabel = ({ busyLabel }: SignInFlow): string =>
  busyLabel === 'wechat_confirming' ? chinaSignIn.confirming : chinaSignIn.openingWeChat;

function unavailableText(text: Text, provider: AuthProvider): string {
  // The app of an iPhone has it, but no page that is opened there.
  if (provider === 'apple' && !isAppleTouch()) return text('signInAppleIphoneIpadOnly');
  // Apple on an Apple touch device isn't caught by the check above and ends at the general
  // sentence below, which names the provider.
  if (provider === 'google') return text('signInGoogleUnavailable');
  return text('signInProviderUnavailable', { provider: authProviderLabel(text, provider) });
}

function UnavailableNote({ provider }: { readonly provider: AuthProvider }) {
  const text = useText();
  const type = useType();
  return (
    <p className={styles.note} style={type.plain(12.5, { height: 1.5 })}>
      {unavailableText(text, provider)}
    </p>
  );
}

/**
 * Hidden from screen readers, as the button beside it has its label. The shapes take the text
 * colour around them.
 */
const SpeechBubbles = () => (
  <svg width={20} height={20} viewBox="0 0 20 20" fill="currentColor" aria-hidden="true">
    <path d="M7.6 3C4 3 1 5.3 1 8.2c0 1.700 1 3.100 2.600 4.100L3 14.300l2.300-1.200c.7.200 1.400.3 2.100.3-.1-3.300 2.800-5.700 6.400-5.800C13.300 4.900 10.700 3 7.600 3Z" />
    <path d="M19 12.900c0-2.500-2.500-4.400-5.400-4.400s-5.300 2-5.300 4.400 2.400 4.400 5.300 4.400c.6 0 1.200-.1 1.800-.3l1.900 1-.5-1.700c1.400-.8 2.200-2 2.200-3.400Z" />
  </svg>
);
