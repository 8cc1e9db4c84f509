/*
 * Turns a person into the account that the app sees. The first method with an address gives the
 * email, and each provider appears once.
 */
import { accountJson } from '../../src/backend/account/session/account-profile.ts';
import type { Person } from './people.ts';

/** What the app is told of an account. */
export function userJson({ id, displayName, methods, createdAtMs }: Person) {
  return accountJson({
    id,
    displayName,
    email: methods.find(({ email }) => email !== undefined)?.email,
    emailIsRelay: false,
    providers: [...new Set(methods.map(({ provider }) => provider))],
    createdAtMs,
  });
}
