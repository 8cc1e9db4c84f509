/*
 * Prepares a function that builds the services of one account from its ground. Stores, platform
 * and library are shared by all accounts, the rest is made anew at each call.
 */
import type { ScopeGround } from '#backend/account/scope/account-scope-services.ts';
import type { Platform } from '#platform/platform.ts';
import type { AccountMembers } from '#services/services.ts';
import { createConfidantMembers } from '#store/confidant/confidant-members.ts';
import { SuggestionLibrary } from '#store/confidant/suggestion-library.ts';
import type { LocalStores } from '#store/local-stores.ts';
import { createSyncMembers } from '#store/sync/sync-members.ts';
import { readSuggestions } from './content-host.ts';

/** The services that each account has for itself, in the order in which they are stopped. */
export function createScopeMembers(platform: Platform, stores: LocalStores) {
  const library = new SuggestionLibrary(readSuggestions);
  return (ground: ScopeGround): AccountMembers => {
    // Made first, because the confidant members need its sync.
    const synced = createSyncMembers(stores, platform, ground);
    const needs = { sync: synced.sync, library };
    // The order of the spreads is the order of stopping, and for a key in both the synced value
    // wins.
    return { ...createConfidantMembers(stores, platform, ground, needs), ...synced };
  };
}
