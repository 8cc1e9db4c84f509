/*
 * Fetches the backend's sign-in options through AuthApi.call, which supplies the error handling,
 * and brings provider names to lower case so that they compare alike.
 */
import { objectIn, textOf } from '#base/json.ts';
import type { AuthApi } from './auth-api.ts';

/** The ways to sign in that the backend offers at present. */
export interface AuthConfig {
  readonly providers: readonly string[];
  readonly wechatAppId: string | undefined;
}

export const emptyAuthConfig: AuthConfig = { providers: [], wechatAppId: undefined };

function parseAuthConfig(body: unknown): AuthConfig | undefined {
  const config = objectIn(body);
  if (!config) return undefined;
  const providers = config.providers ?? config.enabledProviders;
  // An object without a provider list still counts as an answer that offers nothing, and its
  // wechat part is dropped. A body that is no object gives undefined, which call turns into a
  // failure.
  if (!Array.isArray(providers)) return emptyAuthConfig;
  return {
    providers: providers.map((provider) => String(provider).toLowerCase()),
    wechatAppId: textOf(objectIn(config.wechat)?.appId)?.trim(),
  };
}

/** Nothing when it can't be found out. */
export async function fetchAuthConfig(api: AuthApi): Promise<AuthConfig | undefined> {
  const { value } = await api.call({
    method: 'GET',
    path: '/api/v2/auth/config',
    accepted: [200],
    parse: parseAuthConfig,
  });
  return value;
}
