/*
 * The state of a sign-in flow is put into words here: the title of the sheet, the sentence for an
 * error and the one for a notice. These are plain functions of the flow, without state of their
 * own. Error codes are sorted into groups first, since terminal errors, unproven sign-ins and
 * failures within WeChat each take another path. A code that no table knows still ends in a
 * general sentence, so a new one from the server isn't met with silence.
 */
import type { SignInFlow } from '#backend/account/flow/sign-in-flow-controller.ts';
import type { FixedMessageKey, Text } from '#l10n/text.ts';
import { chinaSignIn } from './china-sign-in.data.ts';
import { authProviderLabel } from './provider-label.ts';

/**
 * Just the fields that are read here, so a caller can pass a small object instead of a whole flow.
 */
type Flow = Pick<
  SignInFlow,
  | 'activeProvider'
  | 'codes'
  | 'error'
  | 'initialProvider'
  | 'isBind'
  | 'isExistingRoleStep'
  | 'notice'
  | 'state'
  | 'step'
  | 'zone'
>;

/**
 * The element type includes undefined so that has() takes a missing error as it is; it answers
 * false for that.
 */
const terminalErrors: ReadonlySet<string | undefined> = new Set([
  'flow_expired',
  'target_unavailable',
  'session_revoked',
  'restart',
]);

/** After these only a new beginning helps. */
export const isTerminalError = (error: string | undefined): boolean => terminalErrors.has(error);

export const isWrongCode = (error: string | undefined): boolean =>
  error === 'code_incorrect' || error === 'invalid_challenge';

/** WeChat belongs to another account, and nothing can be done about it here. */
export function isWeChatConflict(flow: Flow): boolean {
  // Either field is enough, as WeChat may be what the binding began with or what was chosen on the
  // way.
  const isWeChat = flow.initialProvider === 'wechat' || flow.activeProvider === 'wechat';
  // A taken account can show as a step or as an error. Binding WeChat at step 'verify_new' with
  // the error 'provider_occupied' counts just as the step 'conflict' does.
  const isTaken = flow.step === 'conflict' || flow.step === 'provider_occupied';
  return flow.isBind && isWeChat && (isTaken || flow.error === 'provider_occupied');
}

/** Nothing where the title is that of the form below it. */
const stepTitles: Readonly<Record<Flow['step'], FixedMessageKey | undefined>> = {
  entry: undefined,
  verify_new: undefined,
  choose: 'signInChooseAccount',
  link_required: 'signInVerifyExistingAccount',
  choose_existing: 'signInVerifyExistingAccount',
  reauthenticate: 'signInVerifyExistingAccount',
  conflict: 'signInAccountConflict',
  confirm: 'signInAddMethod',
  login_ready: undefined,
  provider_occupied: undefined,
  complete: 'accountSignedInState',
};

export function sheetTitle(
  text: Text,
  flow: Flow,
  step: Flow['step'],
  isCodeMode: boolean,
): string {
  // The two WeChat titles have to come before the table, which would give 'signInAccountConflict'
  // for the step 'conflict'.
  if (isWeChatConflict(flow)) return chinaSignIn.cannotBindWeChat;
  if (flow.isBind && !flow.isExistingRoleStep && flow.initialProvider === 'wechat')
    return chinaSignIn.bindWeChat;
  // The step is passed apart from the flow, and the table goes by the one passed. Where it has no
  // title, the form decides: 'verify_new' reads 'signInEnterCode' in code mode and 'signInLabel'
  // otherwise.
  const title = stepTitles[step];
  return text(title ?? (isCodeMode ? 'signInEnterCode' : 'signInLabel'));
}

/**
 * Several codes share one sentence where the user has the same thing to do. Codes whose sentence
 * names a provider aren't listed, because flowErrorText answers them before it looks here.
 */
const errorKeys: Readonly<Record<string, FixedMessageKey>> = {
  invalid_email: 'signInEmailInvalid',
  email_send_failed: 'signInCodeSendFailed',
  email_unavailable: 'signInCodeSendFailed',
  email_disabled: 'signInCodeSendFailed',
  code_incorrect: 'signInCodeIncorrect',
  invalid_challenge: 'signInCodeIncorrect',
  attempts_exhausted: 'signInTooManyAttempts',
  code_expired: 'signInCodeExpired',
  rate_limited: 'tooManyAttempts',
  resend_cooldown: 'tooManyAttempts',
  wrong_account: 'signInMethodOfOtherAccount',
  existing_not_found: 'signInAccountNotFound',
  unsupported_provider: 'signInMethodUnsupportedOnDevice',
  unsupported_platform: 'signInMethodUnsupportedOnDevice',
  reauth_required: 'signInReverifyExistingMethod',
  flow_expired: 'signInVerificationExpired',
  proof_expired: 'signInVerificationExpired',
  target_unavailable: 'signInNoLongerValid',
  session_revoked: 'signInNoLongerValid',
  restart: 'signInInterrupted',
  network: 'signInNoConnection',
};

/**
 * The provider's answer came but didn't hold as proof; these codes share one sentence that names
 * the provider.
 */
const unprovenErrors: ReadonlySet<string> = new Set([
  'invalid_token',
  'invalid_proof',
  'proof_replayed',
]);

/**
 * The method being added goes first, because the active one may be that of the existing account
 * which is just being verified.
 */
const newProviderLabel = (text: Text, { activeProvider, state }: Flow): string =>
  authProviderLabel(text, state.newProvider ?? activeProvider ?? 'email');

/** What people are told of a failure; nothing where they know it themselves. */
export function flowErrorText(text: Text, flow: Flow): string | undefined {
  const { activeProvider, error, zone } = flow;
  // Whoever cancelled knows it, so that code is silent like no error at all.
  if (error === undefined || error === 'cancelled') return undefined;
  const isInWeChat = zone === 'cn' && activeProvider === 'wechat';
  // WeChat in the 'cn' zone has its own sentences, and its own fallback for codes it doesn't list.
  // Terminal errors and 'reauth_required' go on to the general ones: 'network' is looked up in
  // chinaSignIn.failures, 'restart' in errorKeys.
  if (isInWeChat && !isTerminalError(error) && error !== 'reauth_required')
    return chinaSignIn.failures[error] ?? chinaSignIn.otherFailure;
  const provider = activeProvider
    ? authProviderLabel(text, activeProvider)
    : text('signInThirdParty');
  if (error === 'provider_unavailable') return text('signInProviderUnavailable', { provider });
  if (unprovenErrors.has(error)) return text('signInProviderVerificationFailed', { provider });
  if (error === 'provider_occupied')
    return text('signInProviderLinkedElsewhere', { provider: newProviderLabel(text, flow) });
  return text(errorKeys[error] ?? 'signInTryAgainLater');
}

export function flowNoticeText(text: Text, flow: Flow): string | undefined {
  // The hint that came with the challenge wins over the address held in codes, which is used while
  // there is no challenge.
  const email = flow.codes.challenge?.emailHint ?? flow.codes.email;
  switch (flow.notice) {
    case 'accepted':
      return text('signInCodeSentTo', { email });
    case 'resent':
      return text('codeResent');
    case 'recoveryLogin':
      return text('signInAgainToContinue');
    case 'alreadyAdded':
      return text('signInMethodAlreadyAdded');
    case 'added':
      return text('signInMethodAdded');
    default:
      return undefined;
  }
}
