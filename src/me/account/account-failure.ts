import type { AuthFailure } from '#backend/account/session/auth-failure.ts';
import type { FixedMessageKey } from '#l10n/text.ts';

/** What people are told when something with their account didn't work. */
export const accountFailureKeys: Readonly<Record<AuthFailure, FixedMessageKey>> = {
  accountDeleted: 'signInAccountDeleted',
  badRequest: 'signInTryAgainLater',
  invalidToken: 'accountSignInInvalid',
  offline: 'signInNoConnection',
  rateLimited: 'tooManyAttempts',
  sessionExpired: 'signInHasExpired',
  sessionRevoked: 'accountSignInInvalid',
  unavailable: 'accountTryAgainLater',
};
