import { StoreError } from '#platform/store-error.ts';
import { eraseBirth } from '../birth/erase-birth.ts';
import { foldLog } from '../database/fold-log.ts';
import { withoutLegacyItems } from '../earlier/legacy-marks.ts';
import { insightLabKeyTest, removeKeys } from '../purge-scope.ts';
import { deleteGuestCopies } from '../readings/guest-copies.ts';
import { flagKind, readingsTouched } from '../readings/sample-signs.ts';
import { withoutQuestions } from '../records/intents.ts';
import { placePreferences } from '../records/place-preferences.ts';
import { putMeta } from '../records/record-meta.ts';
import { guestScope, scopedKeyFor } from '../records/user-scope.ts';
import type { BackupStores } from './backup-stores.ts';

const erasedKeys = [
  ...Object.values(placePreferences).flatMap(({ key, isErased }) => (isErased ? [key] : [])),
  // The readings of the first versions, which are elsewhere by now.
  'tessavel_saved_readings',
  'tessavel_favorites',
  'tessavel_checkins',
  'tessavel_reflections',
  'tessavel_reading_photos',
  'tessavel_sign_meta',
];

/**
 * Erases readings and birth of whoever uses the app, those of an account on all its devices. Skin,
 * sound, names and seed stay.
 */
export async function eraseScopeLocalRecords(stores: BackupStores): Promise<void> {
  const { settings, readings } = stores;
  const { scope } = settings;
  try {
    await eraseScope(stores, scope);
  } catch (error) {
    const isFull = error instanceof StoreError && error.code === 'full';
    if (!isFull || settings.scope !== scope) throw error;
    // The database needs room to delete anything, and the photos, which go as well, make some.
    await readings.deletePhotosOf(scope);
    await eraseScope(stores, scope);
  }
}

async function eraseScope(stores: BackupStores, scope: string): Promise<void> {
  const { settings, readings } = stores;
  const { items, repository } = readings;
  const isGuest = scope === guestScope;
  repository.store.refuseIfClosed(scope);
  // First of all, so that no examples take the place of what goes.
  const seen = items.itemTableOf(scope).liveItemsOfKind('local.seen');
  await items.setItemValues(scope, [
    { kind: flagKind, id: readingsTouched, payload: {} },
    ...seen.map(({ kind, recordId }) => ({ kind, id: recordId, payload: undefined })),
  ]);
  await eraseBirth(stores, scope);
  if (isGuest) {
    await readings.eraseRecords(scope);
    // What earlier versions had kept must not come back.
    await putMeta(repository.store.database, scope, 'migration_version', 1);
  } else {
    await readings.purgeRecords(scope);
    await deleteGuestCopies(readings, scope);
  }
  await repository.store.database.batch([withoutLegacyItems(scope), ...withoutQuestions(scope)]);
  const isOfLab = insightLabKeyTest(scope);
  const erased = new Set(erasedKeys.map((key) => scopedKeyFor(scope, key)));
  await removeKeys(settings.preferences, (key) => erased.has(key) || isOfLab(key));
  await readings.sweepUnreferencedPhotos();
  await foldLog(repository.store.database);
}
