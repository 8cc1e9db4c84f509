import type { ScopeGround, ScopeMembers } from '#backend/account/scope/account-scope-services.ts';

/** The services that each account has for itself, in the order in which they are stopped. */
export const createScopeMembers = (_ground: ScopeGround): ScopeMembers => ({});
