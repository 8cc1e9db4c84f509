import type { Platform } from '#platform/platform.ts';
import { type PreferencesStore, textIn } from '#platform/preferences.ts';
import { afterStart } from '#platform/spare-time.ts';
import { openErasablePreferences } from './database/erasable-preferences.ts';
import { foldLog } from './database/fold-log.ts';
import {
  makeLocalDatabase,
  openLocalDatabaseWithRetry,
  type StorageService,
} from './database/storage-service.ts';
import {
  hasEarlierPreferences,
  importEarlierPreferences,
  migrateEarlierRecords,
} from './earlier/earlier-data.ts';
import { InboxStore } from './inbox/inbox-store.ts';
import { PhotoStore } from './photos/photo-store.ts';
import { finishPurges } from './purge-scope.ts';
import { Readings } from './readings/readings.ts';
import { RecordRepository } from './readings/record-repository.ts';
import { ItemStore } from './records/item-store.ts';
import { RecordStore } from './records/record-store.ts';
import { guestScope } from './records/user-scope.ts';
import { AppSettings } from './settings/app-settings.ts';
import { deskFormKey, firstDeskForm, isRetiredDeskForm } from './settings/desk-form.ts';
import { ensureSeedId } from './settings/seed-id.ts';
import { takeOverFromGuest } from './take-over-from-guest.ts';

export type StoreStage = 'preferences' | 'database' | 'installation' | 'history' | 'records';

/** Runs a stage's work, with whatever is recorded about it. */
export type StageRunner = <T>(stage: StoreStage, work: () => Promise<T>) => Promise<T>;

/** What is kept on the device, open. */
export interface LocalStores {
  readonly settings: AppSettings;
  readonly readings: Readings;
  readonly inbox: InboxStore;
  readonly storage: StorageService;
  /** Finishes the writes in hand and lets another tab have the database. */
  readonly release: () => Promise<void>;
}

interface LocalStoresOptions {
  readonly platform: Platform;
  /** Opened under the stage `preferences` when none is given. */
  readonly preferences?: PreferencesStore;
  readonly runStage?: StageRunner;
  /**
   * All that it needs has come. On a new device nobody waits for the database, so it is made after
   * that.
   */
  readonly firstScreen?: Promise<unknown>;
}

let running: Promise<LocalStores> | undefined;

/**
 * Opens what is kept on the device. There is one set of stores: a
 * later call gets those of the first, and only a failed attempt may be repeated.
 */
export function initLocalStores(options: LocalStoresOptions): Promise<LocalStores> {
  running ??= openStores(options).catch((error) => {
    running = undefined;
    throw error;
  });
  return running;
}

export async function openStores({
  platform,
  preferences: opened,
  runStage = (_, work) => work(),
  firstScreen,
}: LocalStoresOptions): Promise<LocalStores> {
  const preferences = opened ?? (await runStage('preferences', platform.openPreferences));
  await retireDeskForm(preferences);
  const now = () => Math.floor(platform.clock.now());
  const storage = await runStage('database', async () => {
    const isNew = !(hasEarlierPreferences(preferences) || (await platform.hasDatabases()));
    return isNew ? makeLocalDatabase(platform, firstScreen) : openLocalDatabaseWithRetry(platform);
  });
  const { database } = storage;
  const store = new RecordStore(database, now);
  // They take longest to come, and wait for nothing that is read before.
  const records = store.loadAllRecords();
  records.catch(() => {});
  const erasable = openErasablePreferences(storage, preferences);
  erasable.catch(() => {});
  const deviceId = await runStage('installation', () => storage.installationId());
  const items = new ItemStore({ database, deviceId, now });
  const { startupTexts, zone: deviceZone, files } = platform;
  await runStage('history', async () => {
    const earlier = { preferences, storage, deviceId, deviceZone, now };
    for (const scope of await importEarlierPreferences(earlier)) store.readOnlyScopes.add(scope);
    await storage.unlessNew(items.loadItemTables());
  });
  const repository = new RecordRepository({ store, deviceZone });
  const photos = new PhotoStore({ files, now });
  await runStage('records', async () => {
    const parts = { repository, photos, files, deviceId };
    await storage.unlessNew(records.then(() => migrateEarlierRecords(parts, preferences)));
  });

  const blockedScopes = store.readOnlyScopes;
  const settings = new AppSettings({
    preferences,
    erasable: await erasable,
    items,
    startupTexts,
    deviceId,
    blockedScopes,
    takeOverFromGuest: (accountId) => takeOverFromGuest({ preferences, items, store }, accountId),
  });
  store.revision.listen(() => {
    settings.recordsRevision.value += 1;
  });
  const readings = new Readings({
    repository,
    items,
    photos,
    scope: settings.scopeNotifier,
    platform,
  });
  await storage.unlessNew(readings.finishLastRun());
  const inbox = new InboxStore({ database, now, scope: settings.scopeNotifier });
  void finishPurges({ settings, readings, inbox, platform });
  void foldLog(database);
  // Earlier versions have left what they once said.
  afterStart(() => database.change('forgetDeleted'));
  // It is there for readers at once.
  void ensureSeedId({ preferences, items, now }, guestScope);
  settings.saveStartupSkin();
  return { settings, readings, inbox, storage, release: () => readings.release() };
}

async function retireDeskForm(preferences: PreferencesStore): Promise<void> {
  const form = textIn(preferences, deskFormKey);
  if (form === undefined || !isRetiredDeskForm(form)) return;
  if (!(await preferences.set(deskFormKey, firstDeskForm)))
    throw new Error('The preferences could not be stored');
}
