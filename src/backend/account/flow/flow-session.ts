/*
 * Checks the answer to a finished sign-in member by member and builds a session from it, all or
 * nothing.
 */
import { filledTextOf, integerOf, type JsonObject } from '#base/json.ts';
import { parseAccountProfile } from '../session/account-profile.ts';
import type { FlowSession } from '../session/account-service.ts';

/** The session that a finished sign-in brings; nothing unless all of it is there. */
export function parseFlowSession(answer: JsonObject): FlowSession | undefined {
  const profile = parseAccountProfile(answer.user);
  const accessToken = filledTextOf(answer.accessToken);
  const refreshToken = filledTextOf(answer.refreshToken);
  const accessLifetimeSeconds = integerOf(answer.accessExpiresIn);
  // These two are only checked for their kind and don't become part of the session.
  const isWhole =
    integerOf(answer.refreshExpiresIn) !== undefined && typeof answer.isNewUser === 'boolean';
  // The lifetime is compared with undefined because 0 is an integer too and a plain truth test
  // would refuse it.
  if (!profile || !accessToken || !refreshToken || accessLifetimeSeconds === undefined || !isWhole)
    return undefined;
  return { profile, accessToken, refreshToken, accessLifetimeSeconds };
}
