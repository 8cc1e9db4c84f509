/*
 * Runs the part of a sign-in that happens on another service's page and gives back what the
 * backend needs as proof. Both functions build an address that carries a state, wait for the
 * window to return, and take the code only if the same state came with it. Google's code is then
 * traded here for an identity token, while WeChat's goes back to the caller together with the
 * state. Refusals found here are thrown as ProviderSignInException for Google and as
 * AuthFlowException for WeChat, which the controller maps to error codes differently.
 */
import { filledTextOf, type JsonObject, objectIn, textOf, valueInBytes } from '#base/json.ts';
import type { Http } from '#platform/http.ts';
import type { ProviderWindow } from '#platform/provider-window.ts';
import type { AuthFailure } from '../session/auth-failure.ts';
import { AuthFlowException } from './auth-flow-exception.ts';
import { keyChallenge, randomUrlSafeToken } from './random-token.ts';

/** Where other services ask people who they are: settings of the build. */
export interface SignInPages {
  /** The app's name at Google; empty where that isn't offered. */
  readonly googleClientId: string;
  readonly googlePage: string;
  readonly googleTokens: string;
  readonly wechatPage: string;
}

interface ProviderFault {
  readonly cancelled: boolean;
  readonly failure?: AuthFailure;
  readonly diagnosticCode?: string;
}

/** Another service didn't say who somebody is. */
export class ProviderSignInException extends Error {
  override readonly name = 'ProviderSignInException';
  readonly cancelled: boolean;
  readonly failure: AuthFailure | undefined;
  readonly diagnosticCode: string | undefined;

  constructor({ cancelled, failure, diagnosticCode }: ProviderFault) {
    // The most exact text wins: a fault with only cancelled set has the message 'cancelled', while
    // one with failure 'unavailable' and a diagnostic code shows the code.
    super(diagnosticCode ?? failure ?? 'cancelled');
    this.cancelled = cancelled;
    this.failure = failure;
    this.diagnosticCode = diagnosticCode;
  }

  override toString(): string {
    const { cancelled, failure = null, diagnosticCode = null } = this;
    return `ProviderSignInException(cancelled: ${cancelled}, failure: ${failure}, diagnosticCode: ${diagnosticCode})`;
  }
}

const unavailable = (diagnosticCode: string) =>
  new ProviderSignInException({ cancelled: false, failure: 'unavailable', diagnosticCode });

const tokenLimitMs = 25_000;

interface GoogleSignIn {
  readonly http: Http;
  readonly pages: SignInPages;
  /** The page of ours that Google leads back to. */
  readonly returnAddress: string;
}

/**
 * Lets somebody choose an account of Google's, and gives the proof of it. A key made here keeps
 * others from using what the window led back with.
 */
export async function googleIdentityToken(
  window: ProviderWindow,
  { http, pages, returnAddress }: GoogleSignIn,
): Promise<string> {
  const [state, nonce, key] = [randomUrlSafeToken(), randomUrlSafeToken(), randomUrlSafeToken()];
  // A relative googlePage is resolved against the return address, an absolute one is taken as it
  // is. Setting search below replaces a query that the configured page may have had.
  const address = new URL(pages.googlePage, returnAddress);
  address.search = new URLSearchParams({
    client_id: pages.googleClientId,
    redirect_uri: returnAddress,
    response_type: 'code',
    scope: 'openid email profile',
    prompt: 'select_account',
    code_challenge: keyChallenge(key),
    code_challenge_method: 'S256',
    state,
    nonce,
  }).toString();
  const answer = await window.visit(address.href);
  const error = answer?.get('error');
  // No answer counts as a cancel, just like a refusal on Google's page. This has to come before
  // the next check, which would report 'access_denied' as unavailable.
  if (!answer || error === 'access_denied') throw new ProviderSignInException({ cancelled: true });
  const code = answer.get('code');
  // Google's own error becomes the diagnostic code; a missing code or a state other than the one
  // sent gives 'google_state'.
  if (error || !code || answer.get('state') !== state) throw unavailable(error ?? 'google_state');

  const response = await http.send({
    url: new URL(pages.googleTokens, returnAddress).href,
    method: 'POST',
    headers: { 'content-type': 'application/x-www-form-urlencoded' },
    body: new URLSearchParams({
      grant_type: 'authorization_code',
      client_id: pages.googleClientId,
      redirect_uri: returnAddress,
      code_verifier: key,
      code,
    }).toString(),
    timeoutMs: tokenLimitMs,
  });
  const token = filledTextOf(objectIn(valueInBytes(response.body))?.id_token);
  // Google was reached but gave no usable token, hence 'invalidToken' and not 'unavailable'.
  if (!token) throw new ProviderSignInException({ cancelled: false, failure: 'invalidToken' });
  return token;
}

interface WeChatSignIn {
  readonly appId: string | undefined;
  readonly pages: SignInPages;
  readonly returnAddress: string;
}

/** Lets somebody confirm in WeChat what the server has begun, and gives what that led back with. */
export async function wechatAuthorization(
  window: ProviderWindow,
  started: JsonObject,
  { appId, pages, returnAddress }: WeChatSignIn,
): Promise<{ readonly state: string; readonly code: string }> {
  const state = textOf(started.state);
  // The server must have begun the attempt for the same app that the settings name. Two missing
  // IDs would be equal, too, so appId is also tested by itself before the window goes anywhere.
  const isMeant = started.appId === appId && started.scope === 'snsapi_userinfo';
  if (!appId || !isMeant || !state) throw new AuthFlowException('wechat_not_configured');
  const address = new URL(pages.wechatPage, returnAddress);
  address.search = new URLSearchParams({
    appid: appId,
    redirect_uri: returnAddress,
    response_type: 'code',
    scope: 'snsapi_userinfo',
    state,
  }).toString();
  const answer = await window.visit(address.href);
  if (!answer || answer.has('error')) throw new AuthFlowException('cancelled');
  const code = answer.get('code');
  if (!code || answer.get('state') !== state) throw new AuthFlowException('wechat_state_invalid');
  return { state, code };
}
