import { openRoute } from './routes.ts';
import type { SignInArgs } from './sign-in-args.ts';

/**
 * Asks people to sign in, for whatever needs an account. Completes when they have done so or have
 * left; the account then tells which.
 */
export const showLoginWall = async (
  surface: NonNullable<SignInArgs['surface']>,
  options: Omit<SignInArgs, 'surface'> = {},
): Promise<void> => {
  await openRoute('signIn', { ...options, surface });
};
