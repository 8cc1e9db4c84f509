import { integerOf, type JsonObject, textOf } from '#base/json.ts';
import { Notifier } from '#base/notifier.ts';
import { logUsage } from '#base/usage-log.ts';
import type { UsageEvents, UsageWord } from '#base/usage-vocabulary.ts';
import { randomUuidV4 } from '#base/uuid.ts';
import type { Clock } from '#platform/clock.ts';
import type { Http } from '#platform/http.ts';
import { flagIn, type PreferencesStore } from '#platform/preferences.ts';
import type { OpenProviderWindow, ProviderWindow } from '#platform/provider-window.ts';
import type { ServiceZone } from '#platform/service-zone.ts';
import type { RegionFeatures } from '../../region-features.ts';
import { type AuthProvider, parseAccountProfile } from '../session/account-profile.ts';
import type { AccountService } from '../session/account-service.ts';
import { isWeChatAvailable } from '../session/auth-config.ts';
import { AuthFlowException } from './auth-flow-exception.ts';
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
import {
  googleIdentityToken,
  ProviderSignInException,
  type SignInPages,
  wechatAuthorization,
} from './provider-sign-in.ts';
import { randomUrlSafeToken } from './random-token.ts';
import type { FlowAction, SignInFlowClient } from './sign-in-flow-client.ts';

export type FlowNotice =
  'recovering' | 'signedIn' | 'added' | 'alreadyAdded' | 'recoveryLogin' | 'accepted' | 'resent';

export type BusyLabel = 'send' | 'verify' | 'wechat_opening' | 'wechat_confirming';

export type FinalAction = 'login' | 'link' | 'create' | 'switch' | 'use-existing';

interface SignInFlowParts {
  readonly account: AccountService;
  readonly client: SignInFlowClient;
  readonly preferences: PreferencesStore;
  readonly clock: Clock;
  readonly zone: ServiceZone;
  readonly regionFeatures: { readonly value: RegionFeatures };
  readonly http: Http;
  readonly pages: SignInPages;
  /** Where other services lead back to. */
  readonly returnAddress: string;
  readonly openWindow: OpenProviderWindow;
}

interface StartOptions {
  readonly isBind: boolean;
  /** The method to add. */
  readonly provider?: AuthProvider | undefined;
  /** The tag of the language in which mails are written. */
  readonly language: string;
}

const pendingKey = 'tessavel.auth.flow_pending';
const longestRetrySeconds = 172_800;
const codePattern = /^\d{6}$/;

/** The server has moved on, or wants something shown again. */
const staleCodes: ReadonlySet<string> = new Set([
  'flow_changed',
  'reauth_required',
  'proof_expired',
]);
const overCodes: ReadonlySet<string | undefined> = new Set(['flow_expired', 'target_unavailable']);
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
  role: FlowRole = 'new';
  code = '';
  activeProvider: AuthProvider | undefined;
  initialProvider: AuthProvider | undefined;
  challenge: EmailChallenge | undefined;
  readonly #parts: SignInFlowParts;
  readonly #emails: Record<FlowRole, string> = { new: '', existing: '' };
  #isBindRequested = false;
  #language = 'en';
  #secret: string | undefined;
  #flowId: string | undefined;
  #newProof: string | undefined;
  #targetProof: string | undefined;
  #accountAtStart: string | undefined;
  #generationAtStart = 0;
  #clockOffsetMs = 0;
  #retryAtMs: number | undefined;
  #attempt: { readonly id: string; isCancelLogged: boolean } | undefined;
  #window: ProviderWindow | undefined;

  constructor(parts: SignInFlowParts) {
    super();
    this.#parts = parts;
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
    const isOpen = this.state !== noFlow;
    return this.state.isBind || ((!isOpen || this.zone === 'cn') && this.#isBindRequested);
  }

  get isExistingRoleStep(): boolean {
    return isExistingRoleStep(this.step);
  }

  /** The server's clock decides, however wrong the phone's is. */
  get #serverNowMs(): number {
    return this.#parts.clock.now() + this.#clockOffsetMs;
  }

  get isChallengeExpired(): boolean {
    const expiresAtMs = this.challenge?.expiresAtMs;
    return expiresAtMs !== undefined && this.#serverNowMs >= expiresAtMs;
  }

  get retryAfterSeconds(): number {
    if (this.#retryAtMs === undefined) return 0;
    const seconds = Math.ceil((this.#retryAtMs - this.#serverNowMs) / 1000);
    return Math.min(Math.max(seconds, 0), longestRetrySeconds);
  }

  get canVerifyCode(): boolean {
    const isOpen = this.challenge && !this.isBusy && !this.isChallengeExpired;
    return Boolean(isOpen) && this.error !== 'attempts_exhausted' && codePattern.test(this.code);
  }

  get isEmailFixed(): boolean {
    return this.role === 'existing' && this.state.emailFixed;
  }

  get email(): string {
    return this.#emails[this.role];
  }

  setEmail(email: string): void {
    this.#emails[this.role] = email;
    this.notify();
  }

  setFlowCode(code: string): void {
    this.code = code;
    if (code && wrongCodes.has(this.error)) this.error = undefined;
    this.notify();
  }

  isProviderAvailable(provider: AuthProvider): boolean {
    const { pages, regionFeatures } = this.#parts;
    const { authConfig } = this.account;
    if (!authConfig.providers.includes(provider)) return false;
    if (provider === 'wechat') return isWeChatAvailable(this.zone, authConfig);
    if (provider === 'google')
      return pages.googleClientId !== '' && regionFeatures.value.googleSignIn;
    return provider === 'email';
  }

  /** Does one thing, and keeps why it failed; whatever else is asked for meanwhile is dropped. */
  async runGuarded(action: () => Promise<void>, label?: BusyLabel): Promise<void> {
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
      if (this.error !== undefined)
        this.#log(this.step, this.activeProvider, {
          outcome: this.error === 'cancelled' ? 'cancelled' : 'failed',
          error_domain: 'auth',
          error_code: this.error,
          ...(failure?.status !== undefined && { http_status: failure.status }),
          ms: this.#parts.clock.now() - startMs,
        });
    }
    this.isBusy = false;
    this.busyLabel = undefined;
    this.notify();
  }

  #takeFailure(error: unknown): AuthFlowException | undefined {
    if (error instanceof ProviderSignInException)
      this.error = error.cancelled ? 'cancelled' : 'provider_unavailable';
    else this.error = error instanceof AuthFlowException ? error.code : 'network';
    if (!(error instanceof AuthFlowException)) return undefined;
    this.#takeServerTime(error.serverTime);
    this.#retryAtMs = error.retryAt ?? this.#retryAtMs;
    return error;
  }

  /** An answer may be lost after all was done, or the flow have moved on elsewhere. */
  async #catchUp(failure: AuthFlowException | undefined): Promise<void> {
    const isLost = failure?.code === 'network' && this.#flowId !== undefined;
    // A browser asks once more by itself when the connection breaks, and only this answer arrives.
    const isRepeated = failure?.code === 'resend_cooldown' && !this.challenge;
    if (!isLost && !isRepeated && !staleCodes.has(failure?.code ?? '')) return;
    const { challenge, error, step } = this;
    const refresh = async () => this.#apply(await this.#post('status'));
    if (isLost) this.notice = 'recovering';
    try {
      await refresh();
      if (isLost && this.step !== step) await this.#autoAdvance().catch(refresh);
    } catch {
      // What went wrong first is what people are told.
    }
    const hasWorked = this.step !== step || this.challenge !== challenge;
    this.error = (isLost || isRepeated) && hasWorked ? undefined : error;
  }

  async #post(action: FlowAction, fields: object = {}): Promise<JsonObject> {
    if (!this.#isSameAccount) throw new AuthFlowException('restart');
    const held = { flowId: this.#flowId, flowSecret: this.#secret };
    return this.#parts.client.post(action, { ...held, ...fields });
  }

  get #isSameAccount(): boolean {
    const { accountId, generation } = this.account;
    return accountId === this.#accountAtStart && generation === this.#generationAtStart;
  }

  #takeServerTime(serverTime: unknown): void {
    const serverMs = integerOf(serverTime);
    if (serverMs !== undefined)
      this.#clockOffsetMs = serverMs - Math.floor(this.#parts.clock.now());
  }

  async startFlow({ isBind, provider, language }: StartOptions): Promise<void> {
    await this.#clearStalePending();
    if (this.isBusy) return;
    const isOpen = this.#flowId !== undefined && this.step !== 'complete';
    const isSameWish =
      this.isBind === isBind && (this.zone !== 'cn' || this.initialProvider === provider);
    if (isOpen && isSameWish && this.#isSameAccount) {
      if (language === this.#language) {
        this.#beginAttempt(provider ?? this.activeProvider);
        await this.refreshFlow();
        if (!overCodes.has(this.error)) return;
      } else {
        await this.cancelFlow();
        if (this.error !== undefined && !overCodes.has(this.error)) return;
      }
    }
    if (this.#flowId !== undefined || this.step === 'complete') this.#reset();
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
    this.#beginAttempt(this.initialProvider);
    await account.ensureSessionRestored();
    this.#accountAtStart = account.accountId;
    this.#generationAtStart = account.generation;
    this.#secret ??= randomUrlSafeToken();
    if (!(await preferences.set(pendingKey, true))) throw new AuthFlowException('network');
    const body = {
      flowSecret: this.#secret,
      intent: this.#isBindRequested ? 'bind' : 'login',
      device: account.device(),
      locale: this.#language,
    };
    const token = this.#isBindRequested ? await account.currentAccessToken() : undefined;
    const loading = account.loadAuthConfig();
    try {
      const answer = await client.post('start', body, token);
      await loading;
      await this.#apply(answer);
    } catch (error) {
      // The account itself finds out whether its session is over, and then ends it here, too.
      if (error instanceof AuthFlowException && error.status === 401)
        await account.refreshProfile();
      throw error;
    } finally {
      await loading;
    }
  }

  #clearStalePending(): Promise<unknown> {
    const { preferences } = this.#parts;
    const isStale = this.#flowId === undefined && flagIn(preferences, pendingKey) === true;
    return isStale && !this.isBusy ? preferences.set(pendingKey, false) : Promise.resolve();
  }

  /** Looks up how things stand, after a while away or a failure. */
  async refreshFlow(): Promise<void> {
    if (this.step === 'complete') return;
    if (this.#flowId !== undefined)
      return this.runGuarded(async () => this.#apply(await this.#post('status')));
    return this.startFlow({
      isBind: this.#isBindRequested,
      provider: this.initialProvider,
      language: this.#language,
    });
  }

  async #apply(answer: JsonObject): Promise<void> {
    const before = this.step;
    const provider = this.activeProvider;
    this.#takeServerTime(answer.serverTime);
    const flowId = textOf(answer.flowId);
    const isOurs = this.#flowId === undefined || flowId === this.#flowId;
    const next = parseFlowState(answer, this.state);
    if (flowId === undefined || !isOurs || !next) throw new AuthFlowException('network');
    if (!this.#isSameAccount) throw new AuthFlowException('restart');

    this.#flowId = flowId;
    this.#newProof = textOf(answer.newProof) ?? this.#newProof;
    this.#targetProof = textOf(answer.targetProof) ?? this.#targetProof;
    this.state = next;
    if (next.step !== before) this.#enterStep(before);
    const waiting = this.challenge ? undefined : next.challenges[this.role];
    if (waiting) this.#takeChallenge(waiting);
    if (next.step === 'complete') await this.#complete(answer);
    else await this.#replaceLostProof(answer);
    if (next.targetMismatch && this.isExistingRoleStep) this.error = 'wrong_account';
    if (this.step !== before)
      this.#log(this.step, provider, this.step === 'complete' ? { outcome: 'success' } : {});
  }

  /** Another account to show, or another method, begins with the choice of how. */
  #enterStep(before: FlowStep): void {
    const isBack = this.step === 'verify_new' && isExistingRoleStep(before);
    if (!this.isExistingRoleStep && !isBack) return;
    this.role = this.isExistingRoleStep ? 'existing' : 'new';
    this.activeProvider = undefined;
    this.challenge = undefined;
    this.code = '';
  }

  #takeChallenge(challenge: EmailChallenge): void {
    this.activeProvider = 'email';
    this.challenge = challenge;
    this.#retryAtMs = challenge.retryAtMs;
    if (challenge.isExhausted) this.error = 'attempts_exhausted';
  }

  async #complete(answer: JsonObject): Promise<void> {
    const { account, preferences } = this.#parts;
    const linked = answer.alreadyAdded === true ? 'alreadyAdded' : 'added';
    if (textOf(answer.accessToken) !== undefined) {
      const session = parseFlowSession(answer);
      if (!session) throw new AuthFlowException('network');
      await account.adoptFlowSession(session, this.#generationAtStart);
      this.notice = answer.operation === 'link' ? linked : 'signedIn';
    } else if (answer.sessionRecoveryRequired === true) {
      this.notice = 'recoveryLogin';
    } else if (this.#accountAtStart !== undefined) {
      const profile = parseAccountProfile(answer.user);
      if (profile) await account.updateAccountProfile(profile);
      else if ((await account.refreshProfile()).failure) throw new AuthFlowException('network');
      this.notice = linked;
    }
    this.#newProof = undefined;
    this.#targetProof = undefined;
    this.code = '';
    await preferences.set(pendingKey, false);
  }

  /** Without its proof here, what was shown to the server has to be shown again. */
  async #replaceLostProof(answer: JsonObject): Promise<void> {
    const lacksNew = integerOf(answer.newExpiresAt) !== undefined && !this.#newProof;
    const lacksTarget = this.state.target !== undefined && !this.#targetProof;
    if (!lacksNew && !lacksTarget) return;
    await this.#apply(await this.#post('reset', { role: lacksNew ? 'new' : 'existing' }));
    this.#chooseNothing();
    this.error = 'proof_expired';
  }

  #chooseNothing(): void {
    this.activeProvider = undefined;
    this.challenge = undefined;
    this.code = '';
  }

  /** Call it within the tap: other services have windows of their own. */
  async selectMethod(provider: AuthProvider): Promise<void> {
    if (this.isBusy) return;
    this.#log('method_select', provider);
    this.role = this.isExistingRoleStep ? 'existing' : 'new';
    this.#chooseNothing();
    this.activeProvider = provider;
    this.error = undefined;
    if (provider === 'email') return this.notify();
    const window = provider === 'apple' ? undefined : this.#parts.openWindow();
    this.#window = window;
    await this.runGuarded(() => this.#signInWith(provider, window));
    window?.close();
    if (this.#window === window) this.#window = undefined;
  }

  async #signInWith(provider: AuthProvider, window: ProviderWindow | undefined): Promise<void> {
    this.#log('oauth', provider);
    if (!window || !this.isProviderAvailable(provider))
      throw provider === 'wechat' && window
        ? new AuthFlowException('wechat_not_configured')
        : new ProviderSignInException({
            cancelled: false,
            failure: 'unavailable',
            diagnosticCode: `${provider}_unavailable`,
          });
    const confirm = provider === 'wechat' ? this.#confirmInWeChat : this.#confirmAtGoogle;
    await this.#apply(await confirm.call(this, window));
    await this.#autoAdvance();
  }

  #throwIfAbandoned(window: ProviderWindow): void {
    if (this.#window !== window) throw new AuthFlowException('cancelled');
  }

  async #confirmAtGoogle(window: ProviderWindow): Promise<JsonObject> {
    const idToken = await googleIdentityToken(window, this.#parts);
    this.#throwIfAbandoned(window);
    return this.#post('oauth', { role: this.role, provider: 'google', idToken });
  }

  async #confirmInWeChat(window: ProviderWindow): Promise<JsonObject> {
    const { account, pages, returnAddress } = this.#parts;
    const { role } = this;
    const deviceId = account.device().id;
    this.#setBusyLabel('wechat_opening');
    const started = await this.#post('wechat/start', { role, deviceId });
    this.#throwIfAbandoned(window);
    const appId = account.authConfig.wechatAppId;
    const answer = await wechatAuthorization(window, started, { appId, pages, returnAddress });
    this.#throwIfAbandoned(window);
    this.#setBusyLabel('wechat_confirming');
    return this.#post('wechat', { role, deviceId, ...answer });
  }

  #setBusyLabel(label: BusyLabel): void {
    this.busyLabel = label;
    this.notify();
  }

  /** The user has left; what another service still says is not wanted any more. */
  abandonProviderAttempt(): void {
    this.#window?.close();
    this.#window = undefined;
  }

  sendEmailCode(): Promise<void> {
    return this.runGuarded(async () => {
      this.#log('request_email', 'email');
      const isAgain = this.challenge !== undefined;
      const { role } = this;
      const email = this.isEmailFixed ? {} : { email: this.email.trim() };
      const answer = await this.#post('request-email', { role, ...email });
      await this.#apply(answer);
      this.code = '';
      this.challenge = challengeIn(answer) ?? this.state.challenges[role];
      this.#retryAtMs = this.challenge?.retryAtMs;
      this.notice = isAgain ? 'resent' : 'accepted';
    }, 'send');
  }

  verifyEmailCode(): Promise<void> {
    return this.runGuarded(async () => {
      this.#log('verify_email', 'email');
      const { role, code, challenge } = this;
      if (!codePattern.test(code)) throw new AuthFlowException('code_incorrect');
      try {
        const body = { role, challengeId: challenge?.id, code };
        const answer = await this.#post('verify-email', body);
        this.code = '';
        this.challenge = undefined;
        await this.#apply(answer);
      } catch (error) {
        const failed = error instanceof AuthFlowException ? error.code : undefined;
        if (wrongCodes.has(failed) || failed === 'attempts_exhausted') this.code = '';
        throw error;
      }
      await this.#autoAdvance();
    }, 'verify');
  }

  /** Goes on without a question where there is nothing to choose. */
  async #autoAdvance(): Promise<void> {
    const { isAutomatic, multipleCandidates } = this.state;
    const isPlain = isAutomatic && !multipleCandidates;
    if (this.zone === 'cn' && this.isBind && this.step === 'verify_new') {
      if (this.#targetProof) await this.#post('reauth', { targetProof: this.#targetProof });
      this.#targetProof = undefined;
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
    const targetProof = this.#targetProof && { targetProof: this.#targetProof };
    const newProof = this.#newProof ?? null;
    await this.#apply(await this.#post('finalize', { action, newProof, ...targetProof }));
  }

  finalizeFlow(action: FinalAction): Promise<void> {
    return this.runGuarded(() => this.#finalize(action));
  }

  chooseExisting(): Promise<void> {
    return this.runGuarded(async () => {
      await this.#apply(await this.#post('choose-existing'));
      this.#chooseNothing();
      this.role = 'existing';
    });
  }

  resetRole(role: FlowRole): Promise<void> {
    return this.runGuarded(async () => {
      // What was shown so far counts no more, whatever the answer says of it.
      if (role === 'new') this.#newProof = undefined;
      else this.#targetProof = undefined;
      this.challenge = undefined;
      await this.#apply(await this.#post('reset', { role }));
      this.#chooseNothing();
      this.#retryAtMs = undefined;
      this.notice = undefined;
    });
  }

  cancelFlow(): Promise<void> {
    return this.runGuarded(async () => {
      this.logCancelOnce();
      const isOpen = this.#flowId !== undefined && this.step !== 'complete';
      // The flow of another account ends by itself.
      if (isOpen && this.#isSameAccount) await this.#post('cancel');
      await this.#parts.preferences.set(pendingKey, false);
      this.#reset();
    });
  }

  /** One that has ended says nothing to whoever asks next. */
  forgetEnded(): void {
    if (this.step === 'complete' && !this.isBusy) this.#reset();
  }

  async restartFlow(isBind: boolean): Promise<void> {
    const language = this.#language;
    await this.cancelFlow();
    if (this.error !== undefined && !overCodes.has(this.error)) return;
    this.#reset();
    await this.startFlow({ isBind, language });
  }

  #reset(): void {
    this.state = noFlow;
    this.error = undefined;
    this.notice = undefined;
    this.role = 'new';
    this.initialProvider = undefined;
    this.#chooseNothing();
    this.#secret = undefined;
    this.#flowId = undefined;
    this.#newProof = undefined;
    this.#targetProof = undefined;
    this.#retryAtMs = undefined;
  }

  #beginAttempt(provider: AuthProvider | undefined): void {
    const id = randomUuidV4().replaceAll('-', '').slice(0, 16);
    this.#attempt = { id, isCancelLogged: false };
    this.#log('entry', provider);
  }

  /** Notes that somebody left before the end. */
  logCancelOnce(): void {
    const attempt = this.#attempt;
    if (!attempt || attempt.isCancelLogged || this.step === 'complete') return;
    attempt.isCancelLogged = true;
    this.#log('cancel', this.activeProvider, { outcome: 'cancelled' });
  }

  #log(
    step: UsageWord<'login_step', 'step'>,
    method: AuthProvider | undefined,
    fields: UsageEvents['login_step'] = {},
  ): void {
    const flow = this.#attempt && { flow_id: this.#attempt.id };
    logUsage('login_step', { method: method ?? 'unknown', step, ...flow, ...fields });
  }
}
