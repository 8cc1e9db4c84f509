import { type AppPackage, appPackage } from './app-package.ts';
import { openBrowserDatabase } from './browser-database.ts';
import { browserFiles } from './browser-files.ts';
import { openBrowserPreferences } from './browser-preferences.ts';
import { browserClipboard, type Clipboard } from './clipboard.ts';
import { type Clock, systemClock } from './clock.ts';
import { browserLocale, type DeviceLocale } from './device-locale.ts';
import type { Files } from './files.ts';
import { askForLastingStorage } from './lasting-storage.ts';
import { browserLifecycle, type Lifecycle } from './lifecycle.ts';
import type { PreferencesStore } from './preferences.ts';
import { browserStartupTexts, type StartupTexts } from './startup-texts.ts';

/** The device, as the app sees it. Start-up receives one; tests hand in a made-up one. */
export interface Platform {
  readonly app: AppPackage;
  readonly clock: Clock;
  readonly clipboard: Clipboard;
  readonly lifecycle: Lifecycle;
  readonly locale: DeviceLocale;
  readonly openPreferences: () => Promise<PreferencesStore>;
  readonly startupTexts: StartupTexts;
  readonly openDatabase: typeof openBrowserDatabase;
  readonly files: Files;
  readonly askForLastingStorage: () => Promise<boolean>;
}

export const browserPlatform: Platform = {
  app: appPackage,
  clock: systemClock,
  clipboard: browserClipboard,
  lifecycle: browserLifecycle,
  locale: browserLocale,
  openPreferences: openBrowserPreferences,
  startupTexts: browserStartupTexts,
  openDatabase: openBrowserDatabase,
  files: browserFiles,
  askForLastingStorage,
};
