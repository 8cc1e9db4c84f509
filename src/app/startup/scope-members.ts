import type { ScopeGround } from '#backend/account/scope/account-scope-services.ts';
import type { Platform } from '#platform/platform.ts';
import type { AccountMembers } from '#services/services.ts';
import type { LocalStores } from '#store/local-stores.ts';
import { createSyncMembers } from '#store/sync/sync-members.ts';

/** The services that each account has for itself, in the order in which they are stopped. */
export const createScopeMembers =
  (platform: Platform, stores: LocalStores) =>
  (ground: ScopeGround): AccountMembers => ({ ...createSyncMembers(stores, platform, ground) });
