import { insightLabKeyTest, removeKeys } from '../purge-scope.ts';
import { flagKind, readingsTouched } from '../readings/sample-signs.ts';
import { putMeta } from '../records/record-meta.ts';
import { guestScope } from '../records/user-scope.ts';
import type { BackupStores } from './backup-stores.ts';

const erasedKeys: ReadonlySet<string> = new Set([
  'tessavel_location_permission_requested',
  'tessavel_location_permission_granted',
  'tessavel_warned_tz_mismatch',
  'tessavel_solar_observer_mode',
  'tessavel_solar_city_id',
  'tessavel_wallpaper_birth_city_id',
  'tessavel_solar_prompt_dismissed',
  'tessavel_warned_city_away',
]);

/** Erases readings and birth of the guest. Skin, sound, names and seed stay. */
export async function eraseScopeLocalRecords(stores: BackupStores): Promise<void> {
  const { settings, readings, natal } = stores;
  const { items, repository } = readings;
  if (settings.scope !== guestScope) throw new Error('An account is erased at the server');
  repository.store.refuseIfClosed(guestScope);
  // First of all, so that no examples take the place of what goes.
  const seen = items.itemTableOf(guestScope).liveItemsOfKind('local.seen');
  await items.setItemValues(guestScope, [
    { kind: flagKind, id: readingsTouched, payload: {} },
    ...seen.map(({ kind, recordId }) => ({ kind, id: recordId, payload: undefined })),
  ]);
  await natal.clear();
  await readings.eraseRecords(guestScope);
  // What earlier versions had kept must not come back.
  await putMeta(repository.store.database, guestScope, 'migration_version', 1);
  const isOfLab = insightLabKeyTest(guestScope);
  await removeKeys(settings.preferences, (key) => erasedKeys.has(key) || isOfLab(key));
  await readings.sweepUnreferencedPhotos();
}
