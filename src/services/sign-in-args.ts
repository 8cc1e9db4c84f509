import type { AuthProvider } from '#backend/account/session/account-profile.ts';

export interface SignInArgs {
  /** The place in the app that asked; reports name it. */
  readonly surface?: string;
  /** Adds a way of signing in to the account that is signed in. */
  readonly isBind?: boolean;
  /** The way to add. */
  readonly provider?: AuthProvider;
}
