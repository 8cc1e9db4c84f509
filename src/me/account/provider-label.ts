/*
 * Gives providers the names people read: email is translated, the others have fixed names. Lists
 * of methods are joined from the same names, so one provider reads alike in buttons, titles and
 * errors.
 */
import type { AuthProvider } from '#backend/account/session/account-profile.ts';
import type { Text } from '#l10n/text.ts';
import { chinaSignIn } from './china-sign-in.data.ts';

const names = { apple: 'Apple', google: 'Google', wechat: chinaSignIn.wechat } as const;

export const authProviderLabel = (text: Text, provider: AuthProvider): string =>
  provider === 'email' ? text('accountEmail') : names[provider];

/** "Google / Email", each once. */
export const providerLabels = (text: Text, providers: readonly AuthProvider[]): string =>
  [...new Set(providers)].map((provider) => authProviderLabel(text, provider)).join(' / ');
