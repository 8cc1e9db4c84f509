/** Why something with the account didn't work. */
export type AuthFailure =
  | 'accountDeleted'
  | 'badRequest'
  | 'invalidToken'
  | 'offline'
  | 'rateLimited'
  | 'sessionExpired'
  | 'sessionRevoked'
  | 'unavailable';

export type AccountResult<T> =
  | { readonly value: T; readonly failure?: undefined }
  | { readonly failure: AuthFailure; readonly value?: undefined };

export const failed = (failure: AuthFailure): AccountResult<never> => ({ failure });

const failureByStatus: Readonly<Record<number, AuthFailure>> = {
  400: 'badRequest',
  401: 'invalidToken',
  413: 'badRequest',
  429: 'rateLimited',
};

export function accountErrorForStatus(status: number, reason?: string): AuthFailure {
  if (status === 401 && reason === 'session_revoked') return 'sessionRevoked';
  if (status === 401 && reason === 'session_expired') return 'sessionExpired';
  // All that is kept here of a deleted account goes, so nobody else's "gone" may say that.
  if (status === 410 && reason === 'account_deleted') return 'accountDeleted';
  return failureByStatus[status] ?? 'unavailable';
}

const lastingFailures: ReadonlySet<AuthFailure | undefined> = new Set([
  'accountDeleted',
  'sessionExpired',
  'sessionRevoked',
] as const);

/** Whether there is no session any more. */
export const endsSession = (failure: AuthFailure | undefined): failure is AuthFailure =>
  lastingFailures.has(failure);
