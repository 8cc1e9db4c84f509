/*
 * Holds the window in which somebody signs in at another service, and posts what comes of it to
 * the server. The caller opens the window, awaits confirm, and then closes it; confirm chooses the
 * way for Google or WeChat and posts through the function it was given. Each way compares its
 * window with the held one before it posts the service's answer, so leaving meanwhile ends the
 * attempt as 'cancelled'.
 */
import type { JsonObject } from '#base/json.ts';
import type { Http } from '#platform/http.ts';
import type { OpenProviderWindow, ProviderWindow } from '#platform/provider-window.ts';
import type { AuthProvider } from '../session/account-profile.ts';
import type { AccountService } from '../session/account-service.ts';
import { AuthFlowException } from './auth-flow-exception.ts';
import type { FlowRole } from './flow-state.ts';
import {
  googleIdentityToken,
  ProviderSignInException,
  type SignInPages,
  wechatAuthorization,
} from './provider-sign-in.ts';
import type { FlowAction } from './sign-in-flow-client.ts';

export interface ProviderWindowsParts {
  readonly account: AccountService;
  readonly http: Http;
  readonly pages: SignInPages;
  /** Where other services lead back to. */
  readonly returnAddress: string;
  readonly openWindow: OpenProviderWindow;
}

interface Confirmation {
  readonly provider: AuthProvider;
  readonly isAvailable: boolean;
  readonly role: FlowRole;
  readonly post: (action: FlowAction, fields: object) => Promise<JsonObject>;
  readonly onBusy: (label: 'wechat_opening' | 'wechat_confirming') => void;
}

/** Lets people say at another service who they are, in a window of its own, one at a time. */
export class ProviderWindows {
  readonly #parts: ProviderWindowsParts;
  #window: ProviderWindow | undefined;

  constructor(parts: ProviderWindowsParts) {
    this.#parts = parts;
  }

  /** Call it within the tap. */
  open(): void {
    this.#window = this.#parts.openWindow();
  }

  /** The user has left; what the other service still says is not wanted any more. */
  close(): void {
    this.#window?.close();
    // Emptying the field is what stops an attempt that still runs: its next #throwIfClosed finds
    // another value here.
    this.#window = undefined;
  }

  /** Gives the server's answer to what the other service said. */
  async confirm(wish: Confirmation): Promise<JsonObject> {
    const { provider, isAvailable } = wish;
    const window = this.#window;
    if (window && isAvailable)
      return provider === 'wechat' ? this.#inWeChat(window, wish) : this.#atGoogle(window, wish);
    if (window && provider === 'wechat') throw new AuthFlowException('wechat_not_configured');
    // Reached without a window, or for a service other than WeChat that isn't available. For
    // 'apple' the code is 'apple_unavailable'.
    const diagnosticCode = `${provider}_unavailable`;
    throw new ProviderSignInException({ cancelled: false, failure: 'unavailable', diagnosticCode });
  }

  #throwIfClosed(window: ProviderWindow): void {
    // Compared by identity, as a second open() may have put another window here, with which the
    // old attempt must not go on.
    if (this.#window !== window) throw new AuthFlowException('cancelled');
  }

  async #atGoogle(window: ProviderWindow, { role, post }: Confirmation): Promise<JsonObject> {
    const idToken = await googleIdentityToken(window, this.#parts);
    // The token request may outlast the user's patience; a token that arrives after close() is not
    // posted.
    this.#throwIfClosed(window);
    return post('oauth', { role, provider: 'google', idToken });
  }

  async #inWeChat(window: ProviderWindow, { role, post, onBusy }: Confirmation) {
    const { account, pages, returnAddress } = this.#parts;
    const deviceId = account.device().id;
    onBusy('wechat_opening');
    const started = await post('wechat/start', { role, deviceId });
    this.#throwIfClosed(window);
    const appId = account.authConfig.wechatAppId;
    const answer = await wechatAuthorization(window, started, { appId, pages, returnAddress });
    this.#throwIfClosed(window);
    onBusy('wechat_confirming');
    // The answer adds state and code, so the body has the same role and deviceId as the start,
    // plus these two.
    return post('wechat', { role, deviceId, ...answer });
  }
}
