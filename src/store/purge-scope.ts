import { forgetWriter } from '#backend/feedback/forget-writer.ts';
import type { Platform } from '#platform/platform.ts';
import type { PreferencesStore } from '#platform/preferences.ts';
import { foldLog } from './database/fold-log.ts';
import type { InboxStore } from './inbox/inbox-store.ts';
import { scopeFolder } from './photos/asset-files.ts';
import type { Readings } from './readings/readings.ts';
import { releaseGuestClaims } from './records/guest-claims.ts';
import { dropMeta, putMeta } from './records/record-meta.ts';
import { guestScope, insightLabKey, scopedKeyFor } from './records/user-scope.ts';
import type { AppSettings } from './settings/app-settings.ts';
import { cursorScopeOf } from './settings/sync/settings-cursor.ts';

interface PurgedStores {
  readonly settings: AppSettings;
  readonly readings: Readings;
  readonly inbox: InboxStore;
  readonly platform: Pick<Platform, 'files'>;
}

const purgeKeyPrefix = 'purge:';

/** Names a scope until nothing of it is left, so that the next start can go on. */
export const notePurge = ({ repository }: Readings, scope: string): Promise<void> =>
  putMeta(repository.store.database, '', purgeKeyPrefix + scope, true);

/**
 * Removes all that this device keeps of an account that was deleted. The guest always stays. Sign
 * out first: whoever still writes to the scope fails.
 */
export async function purgeScopeLocalData(stores: PurgedStores, scope: string): Promise<void> {
  if (scope === guestScope || scope.trim() === '') return;
  const { settings, readings, inbox, platform } = stores;
  const { preferences } = settings;
  const { store } = readings.repository;
  settings.noteDeleted(scope);
  await notePurge(readings, scope);
  await removePreferences(preferences, scope);
  await forgetWriter({ preferences: settings.erasable, files: platform.files }, scope);
  await inbox.forgetAccount(scope);
  await readings.deleteScope(scope);
  await store.database.run('DELETE FROM sync_state WHERE scope=?', [cursorScopeOf(scope)]);
  await releaseGuestClaims(store, readings.items, scope);
  const documents = await platform.files.documentsFolder();
  if (documents !== undefined)
    await platform.files.removeFolder(`${documents}/${scopeFolder(scope)}`);
  await readings.sweepUnreferencedPhotos();
  await store.database.batch([dropMeta('', purgeKeyPrefix + scope)]);
  await foldLog(store.database);
}

async function removePreferences(preferences: PreferencesStore, scope: string): Promise<void> {
  const isOfLab = insightLabKeyTest(scope);
  await removeKeys(preferences, (key) => key.startsWith(scopedKeyFor(scope, '')) || isOfLab(key));
}

/** Tells the keys under which older versions kept a scope's conversations. */
export function insightLabKeyTest(scope: string): (key: string) => boolean {
  const labKey = insightLabKey(scope);
  return (key) => key === labKey || key.startsWith(`${labKey}.`);
}

export async function removeKeys(
  preferences: PreferencesStore,
  isUnwanted: (key: string) => boolean,
): Promise<void> {
  const unwanted = preferences.keys().filter(isUnwanted);
  const removed = await Promise.all(unwanted.map((key) => preferences.remove(key)));
  if (removed.includes(false)) throw new Error('The preferences could not be stored');
}

/** Goes on with what was cut off when the app was last closed; what fails waits for another start. */
export async function finishPurges(stores: PurgedStores): Promise<void> {
  try {
    const rows = await stores.readings.repository.store.database.query(
      "SELECT key FROM records_v3_meta WHERE scope='' AND key LIKE ?",
      [`${purgeKeyPrefix}%`],
    );
    for (const { key } of rows)
      await purgeScopeLocalData(stores, String(key).slice(purgeKeyPrefix.length));
  } catch (error) {
    console.warn(`Something of a deleted account is still here: ${error}`);
  }
}
