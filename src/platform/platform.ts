import { openBrowserDatabase } from './browser-database.ts';
import { browserFiles } from './browser-files.ts';
import { openBrowserPreferences } from './browser-preferences.ts';
import { type Clock, systemClock } from './clock.ts';
import { browserLocale, type DeviceLocale } from './device-locale.ts';
import type { Files } from './files.ts';
import { askForLastingStorage } from './lasting-storage.ts';
import type { PreferencesStore } from './preferences.ts';
import { browserStartupTexts, type StartupTexts } from './startup-texts.ts';

/** The device, as the app sees it. Start-up receives one; tests hand in a made-up one. */
export interface Platform {
  readonly clock: Clock;
  readonly locale: DeviceLocale;
  readonly openPreferences: () => Promise<PreferencesStore>;
  readonly startupTexts: StartupTexts;
  readonly openDatabase: typeof openBrowserDatabase;
  readonly files: Files;
  readonly askForLastingStorage: () => Promise<boolean>;
}

export const browserPlatform: Platform = {
  clock: systemClock,
  locale: browserLocale,
  openPreferences: openBrowserPreferences,
  startupTexts: browserStartupTexts,
  openDatabase: openBrowserDatabase,
  files: browserFiles,
  askForLastingStorage,
};
