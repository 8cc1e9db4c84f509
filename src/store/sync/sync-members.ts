/*
 * One shared set of parts is wired into the engine that runs the passes and into the photo sync,
 * which asks the engine for a pass through requestSync. In a pass, carryGuest first applies
 * earlier deletes and then lets the guest's data be imported.
 */
import type { ScopeGround } from '#backend/account/scope/account-scope-services.ts';
import type { Platform } from '#platform/platform.ts';
import { applyEarlierDeletes } from '../earlier/earlier-data.ts';
import type { LocalStores } from '../local-stores.ts';
import { GuestImporter } from './guest-import.ts';
import { SignPhotoSync } from './sign-photo-sync.ts';
import { SyncEngine } from './sync-engine.ts';

/** What keeps the readings of one account the same on all its devices. */
export function createSyncMembers(
  { readings, settings }: Pick<LocalStores, 'readings' | 'settings'>,
  { files, network }: Pick<Platform, 'files' | 'network'>,
  { client, session }: ScopeGround,
) {
  const { photos, repository } = readings;
  const { deviceId } = settings;
  const parts = { store: repository.store, client, photos, files, deviceId, session, network };
  const guest = new GuestImporter(readings, deviceId);
  // Starts as true so that the first carry looks for deletes; once the answer is false, this
  // engine doesn't ask again.
  let mayHaveDeletes = true;
  const sync = new SyncEngine({
    ...parts,
    getReady: (scope, records) => repository.getReady(scope, records),
    beginPull: (scope) => readings.beginPull(scope),
    async carryGuest(token) {
      // If this fails or the pass is over, the flag stays true and the import below isn't reached,
      // so a later pass starts with the deletes again.
      if (mayHaveDeletes)
        mayHaveDeletes = await token.during(applyEarlierDeletes(readings, token.recordScope));
      await guest.importIfNeeded(token);
    },
  });
  const signPhotos = new SignPhotoSync({
    ...parts,
    requestSync: () => sync.requestSync(),
  });
  return { sync, signPhotos };
}
