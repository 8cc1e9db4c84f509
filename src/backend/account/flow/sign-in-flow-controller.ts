/*
 * Leads a sign-in from start to completion, with the server naming each step. Actions run through
 * runGuarded, which admits one at a time and turns what they throw into an error code. They send
 * by #post and hand the state that comes back to #apply, which updates clock, credentials, state
 * and codes in that order; #autoAdvance then goes on where nothing is left to choose. The account
 * and its generation are noted at the start, and once either differs, #post and #apply refuse with
 * 'restart'.
 */
import { type JsonObject, textOf } from '#base/json.ts';
import { Notifier } from '#base/notifier.ts';
import type { Clock } from '#platform/clock.ts';
import { flagIn, type PreferencesStore } from '#platform/preferences.ts';
import type { ServiceZone } from '#platform/service-zone.ts';
import type { RegionFeatures } from '../../region-features.ts';
import { type AuthProvider, parseAccountProfile } from '../session/account-profile.ts';
import type { AccountService } from '../session/account-service.ts';
import { AuthFlowException } from './auth-flow-exception.ts';
import { FlowCredentials } from './flow-credentials.ts';
import { FlowLog } from './flow-log.ts';
import { parseFlowSession } from './flow-session.ts';
import {
  challengeIn,
  type EmailChallenge,
  type FlowRole,
  type FlowState,
  type FlowStep,
  isExistingRoleStep,
  noFlow,
  parseFlowState,
} from './flow-state.ts';
import { MailedCodes } from './mailed-codes.ts';
import { ProviderSignInException } from './provider-sign-in.ts';
import { ProviderWindows, type ProviderWindowsParts } from './provider-windows.ts';
import { ServerTime } from './server-time.ts';
import type { FlowAction, SignInFlowClient } from './sign-in-flow-client.ts';

export type FlowNotice =
  'recovering' | 'signedIn' | 'added' | 'alreadyAdded' | 'recoveryLogin' | 'accepted' | 'resent';

export type BusyLabel = 'send' | 'verify' | 'wechat_opening' | 'wechat_confirming';

export type FinalAction = 'login' | 'link' | 'create' | 'switch' | 'use-existing';

interface SignInFlowParts extends ProviderWindowsParts {
  readonly client: SignInFlowClient;
  readonly preferences: PreferencesStore;
  readonly clock: Clock;
  readonly zone: ServiceZone;
  readonly regionFeatures: { readonly value: RegionFeatures };
}

interface StartOptions {
  readonly isBind: boolean;
  /** The method to add. */
  readonly provider?: AuthProvider | undefined;
  /** The tag of the language in which mails are written. */
  readonly language: string;
}

/**
 * True in the preferences from just before the start request until the flow completes or is
 * cancelled. If it is found while no flow is held here, it is left over and startFlow clears it.
 */
const pendingKey = 'tessavel.auth.flow_pending';

/** The server has moved on, or wants something shown again. */
const staleCodes: ReadonlySet<string> = new Set([
  'flow_changed',
  'reauth_required',
  'proof_expired',
]);
/**
 * After one of these nothing is left to resume or cancel, so startFlow and restartFlow go on to a
 * new flow instead of stopping at the error.
 */
const overCodes: ReadonlySet<string | undefined> = new Set(['flow_expired', 'target_unavailable']);
/**
 * These concern the typed code itself: it is emptied after the server says so, and the error goes
 * once something new is typed.
 */
const wrongCodes: ReadonlySet<string | undefined> = new Set([
  'code_incorrect',
  'invalid_challenge',
]);

/**
 * Leads through signing in, or through adding a method to an account. The server decides on each
 * step; this keeps what it said, does one thing at a time, and has a code for whatever fails. It
 * outlives its sheet, so that one can look up a mail and go on.
 */
export class SignInFlowController extends Notifier {
  state: FlowState = noFlow;
  isBusy = false;
  busyLabel: BusyLabel | undefined;
  error: string | undefined;
  notice: FlowNotice | undefined;
  activeProvider: AuthProvider | undefined;
  initialProvider: AuthProvider | undefined;
  readonly codes: MailedCodes;
  readonly #parts: SignInFlowParts;
  #isBindRequested = false;
  #language = 'en';
  #credentials = new FlowCredentials();
  readonly #log = new FlowLog();
  /**
   * Set together in #start and compared in #isSameAccount, so that a flow begun for one account
   * isn't continued for another.
   */
  #accountAtStart: string | undefined;
  #generationAtStart = 0;
  readonly #time: ServerTime;
  readonly #windows: ProviderWindows;

  constructor(parts: SignInFlowParts) {
    super();
    this.#parts = parts;
    this.#time = new ServerTime(parts.clock);
    this.codes = new MailedCodes(this.#time);
    this.codes.listen(() => {
      // A refused code is emptied while its error stays, so an empty code must not remove the
      // error; the first digit typed after that does.
      if (this.codes.code && wrongCodes.has(this.error)) this.error = undefined;
      this.notify();
    });
    this.#windows = new ProviderWindows(parts);
  }

  get account(): AccountService {
    return this.#parts.account;
  }

  get zone(): ServiceZone {
    return this.#parts.zone;
  }

  get step(): FlowStep {
    return this.state.step;
  }

  get isBind(): boolean {
    // noFlow is recognised by identity, so #reset has to put back that very object. Before a flow
    // the wish counts; during one the server's word does, except in zone 'cn', where the wish
    // counts as well. With a wish to add and state.isBind false, the result is true in 'cn' and
    // false elsewhere.
    const isOpen = this.state !== noFlow;
    return this.state.isBind || ((!isOpen || this.zone === 'cn') && this.#isBindRequested);
  }

  get isExistingRoleStep(): boolean {
    return isExistingRoleStep(this.step);
  }

  get canVerifyCode(): boolean {
    const { challenge, isExpired, isWhole } = this.codes;
    const isOpen = challenge !== undefined && !isExpired && !this.isBusy;
    // 'attempts_exhausted' blocks even six digits before the expiry, until another action, such as
    // sending a new mail, clears the error.
    return isOpen && isWhole && this.error !== 'attempts_exhausted';
  }

  get isEmailFixed(): boolean {
    return this.codes.role === 'existing' && this.state.emailFixed;
  }

  isProviderAvailable(provider: AuthProvider): boolean {
    const { pages, regionFeatures } = this.#parts;
    const { providers, wechatAppId = '' } = this.account.authConfig;
    // The server's list comes first, and a provider missing from it is never offered. WeChat and
    // Google also need their settings here, email needs nothing more, and any other provider ends
    // at the last line with false.
    if (!providers.includes(provider)) return false;
    if (provider === 'wechat')
      return this.zone === 'cn' && pages.wechatPage !== '' && /^wx\w+$/.test(wechatAppId);
    if (provider === 'google')
      return pages.googleClientId !== '' && regionFeatures.value.googleSignIn;
    return provider === 'email';
  }

  /** Does one thing, and keeps why it failed; whatever else is asked for meanwhile is dropped. */
  async runGuarded(action: () => Promise<void>, label?: BusyLabel): Promise<void> {
    // Nothing is awaited between this test and setting isBusy, so two quick taps can't both get
    // through. The promise resolves even if the action fails: callers have to look at error
    // afterwards.
    if (this.isBusy) return;
    const startMs = this.#parts.clock.now();
    this.isBusy = true;
    this.busyLabel = label;
    this.error = undefined;
    this.notify();
    try {
      await action();
    } catch (error) {
      const failure = this.#takeFailure(error);
      await this.#catchUp(failure);
      // Only an error that outlasts #catchUp is logged; a lost answer whose step turns out to have
      // been done is no failure.
      if (this.error !== undefined)
        this.#log.step(this.step, this.activeProvider, {
          outcome: this.error === 'cancelled' ? 'cancelled' : 'failed',
          error_domain: 'auth',
          error_code: this.error,
          ...(failure?.status !== undefined && { http_status: failure.status }),
          ms: this.#parts.clock.now() - startMs,
        });
    }
    // Cleared only after #catchUp, so no other action can start while the status is still being
    // looked up.
    this.isBusy = false;
    this.busyLabel = undefined;
    this.notify();
  }

  #takeFailure(error: unknown): AuthFlowException | undefined {
    // What neither exception class covers becomes 'network' for the screen but returns undefined,
    // so #catchUp asks for no status after it. Only an AuthFlowException brings the server's times
    // along.
    if (error instanceof ProviderSignInException)
      this.error = error.cancelled ? 'cancelled' : 'provider_unavailable';
    else this.error = error instanceof AuthFlowException ? error.code : 'network';
    if (!(error instanceof AuthFlowException)) return undefined;
    this.#time.take(error.serverTime);
    // A failure that tells no new time leaves the running countdown as it was.
    this.#time.retryAtMs = error.retryAt ?? this.#time.retryAtMs;
    return error;
  }

  /** An answer may be lost after all was done, or the flow have moved on elsewhere. */
  async #catchUp(failure: AuthFlowException | undefined): Promise<void> {
    const isLost = failure?.code === 'network' && this.#credentials.flowId !== undefined;
    // A browser asks once more by itself when the connection breaks, and only this answer arrives.
    const isRepeated = failure?.code === 'resend_cooldown' && !this.codes.challenge;
    if (!isLost && !isRepeated && !staleCodes.has(failure?.code ?? '')) return;
    // Kept from before the lookup, as #apply and #autoAdvance can change error, step and
    // challenge.
    const { error, step } = this;
    const { challenge } = this.codes;
    const refresh = async () => this.#apply(await this.#post('status'));
    if (isLost) this.notice = 'recovering';
    try {
      await refresh();
      // If the step has moved, the lost request did its work, and what would have followed it is
      // done now. Should that fail, the status is fetched once more to show where things stand.
      if (isLost && this.step !== step) await this.#autoAdvance().catch(refresh);
    } catch {
      // What went wrong first is what people are told.
    }
    // A lost 'request-email' shows as a challenge where there was none, a lost 'verify-email' as
    // another step. Only for a lost or repeated request does this remove the error; a stale code
    // such as 'proof_expired' is still told.
    const hasWorked = this.step !== step || this.codes.challenge !== challenge;
    this.error = (isLost || isRepeated) && hasWorked ? undefined : error;
  }

  async #post(action: FlowAction, fields: object = {}): Promise<JsonObject> {
    if (!this.#isSameAccount) throw new AuthFlowException('restart');
    const { flowId, secret: flowSecret } = this.#credentials;
    return this.#parts.client.post(action, { flowId, flowSecret, ...fields });
  }

  get #isSameAccount(): boolean {
    const { accountId, generation } = this.account;
    return accountId === this.#accountAtStart && generation === this.#generationAtStart;
  }

  async startFlow({ isBind, provider, language }: StartOptions): Promise<void> {
    await this.#clearStalePending();
    // Tested after the await, as another action may have begun while the flag was being written.
    if (this.isBusy) return;
    const isOpen = this.#credentials.flowId !== undefined && this.step !== 'complete';
    // Outside 'cn' the provider is no part of the wish: a flow opened for Google is resumed when
    // email is asked for with the same isBind.
    const isSameWish =
      this.isBind === isBind && (this.zone !== 'cn' || this.initialProvider === provider);
    if (isOpen && isSameWish && this.#isSameAccount) {
      // The language goes out only with the start request, so another language needs a new flow,
      // and the old one is cancelled first.
      if (language === this.#language) {
        this.#log.begin(provider ?? this.activeProvider);
        await this.refreshFlow();
        // Success and passing errors both end here with the flow kept; only a flow that is over
        // falls through to a new start.
        if (!overCodes.has(this.error)) return;
      } else {
        await this.cancelFlow();
        if (this.error !== undefined && !overCodes.has(this.error)) return;
      }
    }
    if (this.#credentials.flowId !== undefined || this.step === 'complete') this.#reset();
    this.#isBindRequested = isBind;
    this.initialProvider = provider;
    this.activeProvider = provider;
    this.#language = language;
    await this.runGuarded(() => this.#start());
    // Other services need a window, which only a tap can open.
    if (!this.error && provider === 'email' && this.step === 'verify_new')
      await this.selectMethod(provider);
  }

  async #start(): Promise<void> {
    const { account, preferences, client } = this.#parts;
    this.#log.begin(this.initialProvider);
    await account.ensureSessionRestored();
    // Read only after the session is restored. Read earlier, a restored account could look like a
    // changed one, and the first #apply would throw 'restart'.
    this.#accountAtStart = account.accountId;
    this.#generationAtStart = account.generation;
    // Written before anything is sent; if it can't be stored, no flow is begun.
    if (!(await preferences.set(pendingKey, true))) throw new AuthFlowException('network');
    const body = {
      flowSecret: this.#credentials.secret,
      intent: this.#isBindRequested ? 'bind' : 'login',
      device: account.device(),
      locale: this.#language,
    };
    // Adding a method is the case in which the access token is sent, and only at the start. Later
    // steps identify themselves by flowId and flowSecret.
    const token = this.#isBindRequested ? await account.currentAccessToken() : undefined;
    // Runs alongside the start request to save a wait; both must succeed before the answer is
    // applied.
    const loading = account.loadAuthConfig();
    try {
      const answer = await client.post('start', body, token);
      // A flow without any way to go on would be gone on with until it expires.
      if (!(await loading)) throw new AuthFlowException('network');
      await this.#apply(answer);
    } catch (error) {
      // The account itself finds out whether its session is over, and then ends it here, too.
      if (error instanceof AuthFlowException && error.status === 401)
        await account.refreshProfile();
      throw error;
    } finally {
      // Waited for after a failure, too, so that the action doesn't end while the settings are
      // still loading.
      await loading;
    }
  }

  #clearStalePending(): Promise<unknown> {
    const { preferences } = this.#parts;
    const isStale =
      this.#credentials.flowId === undefined && flagIn(preferences, pendingKey) === true;
    return isStale && !this.isBusy ? preferences.set(pendingKey, false) : Promise.resolve();
  }

  /** Looks up how things stand, after a while away or a failure. */
  async refreshFlow(): Promise<void> {
    if (this.step === 'complete') return;
    if (this.#credentials.flowId !== undefined)
      return this.runGuarded(async () => this.#apply(await this.#post('status')));
    return this.startFlow({
      isBind: this.#isBindRequested,
      provider: this.initialProvider,
      language: this.#language,
    });
  }

  async #apply(answer: JsonObject): Promise<void> {
    const before = this.step;
    // #enterStep may clear the chosen method, so it is kept here for the log to name the one that
    // led to the new step.
    const provider = this.activeProvider;
    this.#time.take(answer.serverTime);
    const flowId = textOf(answer.flowId);
    // The first answer sets the flowId; after that, an answer with another one is refused as
    // 'network' before any state is taken.
    const isOurs = this.#credentials.flowId === undefined || flowId === this.#credentials.flowId;
    const next = parseFlowState(answer, this.state);
    if (flowId === undefined || !isOurs || !next) throw new AuthFlowException('network');
    // The account may have changed while the answer was on its way, so #post's own check isn't
    // enough.
    if (!this.#isSameAccount) throw new AuthFlowException('restart');

    // New proofs have to be stored before #replaceLostProof compares the answer with what is held
    // here.
    this.#credentials.take(answer);
    this.state = next;
    if (next.step !== before) this.#enterStep(before);
    // #enterStep has dropped the old challenge if the role changed, so the one for the new role
    // can be taken up now. A challenge still held is kept; sendEmailCode replaces it by itself.
    const waiting = this.codes.challenge ? undefined : next.challenges[this.codes.role];
    if (waiting) this.#takeChallenge(waiting);
    if (next.step === 'complete') await this.#complete(answer);
    else await this.#replaceLostProof(answer);
    if (next.targetMismatch && this.isExistingRoleStep) this.error = 'wrong_account';
    if (this.step !== before)
      this.#log.step(this.step, provider, this.step === 'complete' ? { outcome: 'success' } : {});
  }

  /** Another account to show, or another method, begins with the choice of how. */
  #enterStep(before: FlowStep): void {
    // True on the way back from showing the existing account to showing the new method. Changes
    // that neither lead into such a step nor back from it keep method and codes.
    const isBack = this.step === 'verify_new' && isExistingRoleStep(before);
    if (!this.isExistingRoleStep && !isBack) return;
    this.codes.turnTo(this.isExistingRoleStep ? 'existing' : 'new');
    this.#chooseNothing();
  }

  #takeChallenge(challenge: EmailChallenge): void {
    // A waiting challenge means a mail is already out, so email counts as chosen without a tap,
    // for instance after the flow was looked up again.
    this.activeProvider = 'email';
    this.codes.expect(challenge);
    if (challenge.isExhausted) this.error = 'attempts_exhausted';
  }

  async #complete(answer: JsonObject): Promise<void> {
    const { account, preferences } = this.#parts;
    const linked = answer.alreadyAdded === true ? 'alreadyAdded' : 'added';
    // Three endings: with an access token the session is adopted, with sessionRecoveryRequired
    // only the notice is set, and otherwise the profile of the account from the start is brought
    // up to date.
    if (textOf(answer.accessToken) !== undefined) {
      const session = parseFlowSession(answer);
      if (!session) throw new AuthFlowException('network');
      await account.adoptFlowSession(session, this.#generationAtStart);
      this.notice = answer.operation === 'link' ? linked : 'signedIn';
    } else if (answer.sessionRecoveryRequired === true) {
      this.notice = 'recoveryLogin';
    } else if (this.#accountAtStart !== undefined) {
      const profile = parseAccountProfile(answer.user);
      // A usable profile in the answer saves a request; without one it is fetched, and failing at
      // that fails the action.
      if (profile) await account.updateAccountProfile(profile);
      else if ((await account.refreshProfile()).failure) throw new AuthFlowException('network');
      this.notice = linked;
    }
    // Reached only if nothing above threw, so after a failure the proofs and the pending flag
    // remain.
    this.#credentials.forget('new');
    this.#credentials.forget('existing');
    this.codes.clearCode();
    await preferences.set(pendingKey, false);
  }

  /** Without its proof here, what was shown to the server has to be shown again. */
  async #replaceLostProof(answer: JsonObject): Promise<void> {
    const role = this.#credentials.lostRole(answer);
    if (!role) return;
    // This calls #apply again with the answer to the reset, which ends once no lost role is found.
    // Method and error are set after it, as the inner call may choose email or set an error of its
    // own.
    await this.#apply(await this.#post('reset', { role }));
    this.#chooseNothing();
    this.error = 'proof_expired';
  }

  #chooseNothing(): void {
    this.activeProvider = undefined;
    this.codes.drop();
  }

  /** Call it within the tap: other services have windows of their own. */
  async selectMethod(provider: AuthProvider): Promise<void> {
    if (this.isBusy) return;
    this.#log.step('method_select', provider);
    this.codes.turnTo(this.isExistingRoleStep ? 'existing' : 'new');
    this.#chooseNothing();
    this.activeProvider = provider;
    this.error = undefined;
    // Email sends nothing yet, as an address may have to be typed first. Since runGuarded isn't
    // used here, listeners are told directly.
    if (provider === 'email') return this.notify();
    if (provider !== 'apple') this.#windows.open();
    await this.runGuarded(() => this.#signInWith(provider));
    // Reached after failures as well, because runGuarded doesn't reject.
    this.#windows.close();
  }

  async #signInWith(provider: AuthProvider): Promise<void> {
    this.#log.step('oauth', provider);
    // No window is opened for 'apple', so confirm throws 'apple_unavailable', which #takeFailure
    // turns into 'provider_unavailable'.
    const answer = await this.#windows.confirm({
      provider,
      isAvailable: this.isProviderAvailable(provider),
      role: this.codes.role,
      post: (action, fields) => this.#post(action, fields),
      onBusy: (label) => {
        this.busyLabel = label;
        this.notify();
      },
    });
    await this.#apply(answer);
    await this.#autoAdvance();
  }

  abandonProviderAttempt(): void {
    // An attempt still waiting for the service then ends as 'cancelled' by itself; isBusy stays
    // true until it has.
    this.#windows.close();
  }

  sendEmailCode(): Promise<void> {
    return this.runGuarded(async () => {
      this.#log.step('request_email', 'email');
      // Read before the request, as #apply may change them. Whether a challenge was held by then
      // decides between 'resent' and 'accepted'.
      const { challenge, email, role } = this.codes;
      // An address that the server has fixed is left out of the request; a typed one is trimmed.
      const address = this.isEmailFixed ? {} : { email: email.trim() };
      const answer = await this.#post('request-email', { role, ...address });
      await this.#apply(answer);
      this.codes.clearCode();
      // #apply keeps a challenge that is already held. If the first mail brought A and this one B,
      // A would still be expected without this line, which also starts the new countdown.
      this.codes.expect(challengeIn(answer) ?? this.state.challenges[role]);
      this.notice = challenge ? 'resent' : 'accepted';
    }, 'send');
  }

  verifyEmailCode(): Promise<void> {
    return this.runGuarded(async () => {
      this.#log.step('verify_email', 'email');
      const { challenge, code, isWhole, role } = this.codes;
      if (!isWhole) throw new AuthFlowException('code_incorrect');
      try {
        const body = { role, challengeId: challenge?.id, code };
        const answer = await this.#post('verify-email', body);
        // Dropped only once the server has accepted the code, so a failed request leaves the
        // challenge for another try. It has to go before #apply, which takes up a waiting
        // challenge only if none is held.
        this.codes.drop();
        await this.#apply(answer);
      } catch (error) {
        const failed = error instanceof AuthFlowException ? error.code : undefined;
        // After other failures, such as 'network', the typed code stays and can be sent again.
        if (wrongCodes.has(failed) || failed === 'attempts_exhausted') this.codes.clearCode();
        throw error;
      }
      await this.#autoAdvance();
    }, 'verify');
  }

  /** Goes on without a question where there is nothing to choose. */
  async #autoAdvance(): Promise<void> {
    const { isAutomatic, multipleCandidates } = this.state;
    // With several candidates a person has to choose, even if the server calls the step automatic.
    // At 'confirm' a sign-in is then left waiting, whereas adding a method links in any case.
    const isPlain = isAutomatic && !multipleCandidates;
    if (this.zone === 'cn' && this.isBind && this.step === 'verify_new') {
      const targetProof = this.#credentials.proof('existing');
      // In 'cn' the existing account is shown before the new method. Its proof is handed over once
      // here and then forgotten, so a later pass doesn't send it again.
      if (targetProof) await this.#post('reauth', { targetProof });
      this.#credentials.forget('existing');
      // The others wait for a tap on their button.
      if (this.initialProvider === 'email') this.activeProvider = 'email';
    } else if (this.step === 'login_ready' && this.activeProvider === 'wechat' && !this.isBind) {
      await this.#finalize('login');
    } else if (this.step === 'confirm' && (this.isBind || isPlain)) {
      await this.#finalize('link');
    } else if (this.step === 'choose' && !this.isBind && isPlain) {
      await this.#finalize('create');
    }
  }

  async #finalize(action: FinalAction): Promise<void> {
    // What isn't there is left out of the body; the new proof is always named.
    const newProof = this.#credentials.proof('new') ?? null;
    const targetProof = this.#credentials.proof('existing');
    await this.#apply(await this.#post('finalize', { action, newProof, targetProof }));
  }

  finalizeFlow(action: FinalAction): Promise<void> {
    return this.runGuarded(() => this.#finalize(action));
  }

  chooseExisting(): Promise<void> {
    return this.runGuarded(async () => {
      await this.#apply(await this.#post('choose-existing'));
      // After #apply, which may have chosen email for a waiting challenge: the existing account
      // begins with no method chosen.
      this.#chooseNothing();
      this.codes.turnTo('existing');
    });
  }

  resetRole(role: FlowRole): Promise<void> {
    return this.runGuarded(async () => {
      // What was shown so far counts no more, whatever the answer says of it.
      this.#credentials.forget(role);
      this.codes.drop();
      await this.#apply(await this.#post('reset', { role }));
      this.#chooseNothing();
      // The wait belonged to the mail for the proof just given up, so it isn't counted for the
      // next one.
      this.#time.retryAtMs = undefined;
      this.notice = undefined;
    });
  }

  cancelFlow(): Promise<void> {
    return this.runGuarded(async () => {
      // Logged before #reset, which clears the step and the method that the log needs.
      this.logCancelOnce();
      const isOpen = this.#credentials.flowId !== undefined && this.step !== 'complete';
      // The flow of another account ends by itself.
      if (isOpen && this.#isSameAccount) await this.#post('cancel');
      // Not reached if the cancel request fails: the flow and its flag stay, and error tells the
      // callers that it is still there.
      await this.#parts.preferences.set(pendingKey, false);
      this.#reset();
    });
  }

  /** One that has ended says nothing to whoever asks next. */
  forgetEnded(): void {
    if (this.step !== 'complete' || this.isBusy) return;
    this.#reset();
    // It may be another person's phone by now.
    this.codes.forgetEmails();
  }

  async restartFlow(isBind: boolean): Promise<void> {
    const language = this.#language;
    await this.cancelFlow();
    if (this.error !== undefined && !overCodes.has(this.error)) return;
    // cancelFlow resets only when it succeeds; after 'flow_expired' or 'target_unavailable' it has
    // to be done here.
    this.#reset();
    await this.startFlow({ isBind, language });
  }

  /**
   * Typed addresses and the language outlast this, so a cancelled sign-in can be begun again with
   * the same email; forgetEnded removes the addresses separately.
   */
  #reset(): void {
    this.state = noFlow;
    this.error = undefined;
    this.notice = undefined;
    this.codes.turnTo('new');
    this.initialProvider = undefined;
    this.#chooseNothing();
    this.#credentials = new FlowCredentials();
    this.#time.retryAtMs = undefined;
  }

  /** Notes that somebody left before the end. */
  logCancelOnce(): void {
    if (this.step !== 'complete') this.#log.cancel(this.activeProvider);
  }
}

/** What screens have of it: they read how things stand, and change that by its methods alone. */
export type SignInFlow = Readonly<SignInFlowController>;
