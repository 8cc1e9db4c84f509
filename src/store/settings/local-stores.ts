import type { Platform } from '#platform/platform.ts';
import { type PreferencesStore, textIn } from '#platform/preferences.ts';
import { AppSettings } from './app-settings.ts';
import { preferenceItems } from './preference-items.ts';
import type { SettingItems } from './setting-items.ts';

export type StoreStage = 'preferences' | 'database' | 'installation' | 'history' | 'records';

/** Runs a stage's work, with whatever is recorded about it. */
export type StageRunner = <T>(stage: StoreStage, work: () => Promise<T>) => Promise<T>;

/** What the stages from `database` on open, in this order. */
export interface DeviceRecords {
  openDatabase(): Promise<void>;
  readInstallationId(): Promise<string>;
  loadHistory(): Promise<SettingItems>;
  /** Gives the scopes whose records could not be brought over this time. */
  migrateRecords(): Promise<ReadonlySet<string>>;
}

interface LocalStoresOptions {
  readonly platform: Platform;
  /** Opened under the stage `preferences` when none is given. */
  readonly preferences?: PreferencesStore;
  readonly runStage?: StageRunner;
}

const retiredDeskForms = ['pentad-scroll', 'star-map', 'clepsydra', 'ink-sky'];

let running: Promise<AppSettings> | undefined;

/**
 * Opens what is kept on the device and gives the settings over it. There is one set of stores: a
 * later call gets those of the first, and only a failed attempt may be repeated.
 */
export function initLocalStores(options: LocalStoresOptions): Promise<AppSettings> {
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
}: LocalStoresOptions): Promise<AppSettings> {
  const preferences = opened ?? (await runStage('preferences', platform.openPreferences));
  await retireDeskForm(preferences);
  const records = preferenceRecords(preferences);
  await runStage('database', () => records.openDatabase());
  const deviceId = await runStage('installation', () => records.readInstallationId());
  const items = await runStage('history', () => records.loadHistory());
  const blockedScopes = await runStage('records', () => records.migrateRecords());
  const { startupTexts } = platform;
  const settings = new AppSettings({
    preferences,
    items,
    startupTexts,
    deviceId,
    blockedScopes,
  });
  settings.saveStartupSkin();
  return settings;
}

async function retireDeskForm(preferences: PreferencesStore): Promise<void> {
  const form = textIn(preferences, 'lianpan.form');
  if (form === undefined || !retiredDeskForms.includes(form)) return;
  if (!(await preferences.set('lianpan.form', 'chen-wheel')))
    throw new Error('The preferences could not be stored');
}

/** Setting items and installation id among the preferences, until the records database is there. */
function preferenceRecords(preferences: PreferencesStore): DeviceRecords {
  return {
    async openDatabase() {},
    async readInstallationId() {
      const known = textIn(preferences, 'installation_id');
      if (known !== undefined) return known;
      const made = crypto.randomUUID();
      await preferences.set('installation_id', made);
      return made;
    },
    loadHistory: async () => preferenceItems(preferences),
    migrateRecords: async () => new Set(),
  };
}
