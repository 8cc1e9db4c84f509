/*
 * Wires up the confidant for one account: the account's client and session, the local stores and
 * the platform's files and network are put into one ground, and the client that it returns works
 * on that ground.
 */
import type { ScopeGround } from '#backend/account/scope/account-scope-services.ts';
import type { Platform } from '#platform/platform.ts';
import type { LocalStores } from '../local-stores.ts';
import type { SyncEngine } from '../sync/sync-engine.ts';
import { ConfidantClient } from './confidant-client.ts';
import { ConfidantGround } from './confidant-ground.ts';
import type { SuggestionLibrary } from './suggestion-library.ts';

interface ConfidantNeeds {
  readonly sync: SyncEngine;
  readonly library: SuggestionLibrary;
}

/** What carries the questions of one account to the service that answers them. */
export function createConfidantMembers(
  { readings, settings }: Pick<LocalStores, 'readings' | 'settings'>,
  { files, network }: Pick<Platform, 'files' | 'network'>,
  { client, session }: ScopeGround,
  { sync, library }: ConfidantNeeds,
) {
  const { photos, repository } = readings;
  const { deviceId } = settings;
  // `store` comes from the same repository that the ground is given, so what is sent singly and
  // what the ground looks up are one set of records.
  const syncParts = { store: repository.store, client, photos, files, deviceId };
  const ground = new ConfidantGround({ session, repository, sync, syncParts, network });
  return { confidant: new ConfidantClient({ ground, readings, library }) };
}
