import type { AuthProvider } from '#backend/account/session/account-profile.ts';
import type { UsageWord } from '#base/usage-log.ts';

export interface SignInArgs {
  /** The place in the app that asked; reports name it. */
  readonly surface?: UsageWord<'login_wall', 'entry'>;
  /** Adds a way of signing in to the account that is signed in. */
  readonly isBind?: boolean;
  /** The way to add. */
  readonly provider?: AuthProvider;
}
