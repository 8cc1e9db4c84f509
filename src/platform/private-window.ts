import { openBrowserDatabase } from './browser-database.ts';
import { memoryName } from './database.ts';
import type { Files } from './files.ts';
import { memoryFiles } from './memory-files.ts';
import { memoryPreferences } from './memory-preferences.ts';
import { noNotifications } from './notifications.ts';
import type { Platform } from './platform.ts';
import { memorySecureKeys } from './secure-keys.ts';
import { unguarded } from './sole-use.ts';
import { memoryStartupTexts } from './startup-texts.ts';
import { consentKey } from './zone-consent.ts';

/**
 * Some browsers refuse their files in private windows, and give them preferences that are new. In
 * any other window these have held something since the first start, and not only a consent; where
 * such a one refuses its files for a moment, it must not open as if all were lost.
 */
export async function isPrivateWindow(
  files: Pick<Files, 'documentsFolder'>,
  openPreferences: Platform['openPreferences'],
): Promise<boolean> {
  // The database is being opened meanwhile, and the files answer only after that.
  const folder = files.documentsFolder();
  const isNew = await openPreferences().then(
    (preferences) => preferences.keys().every((key) => key === consentKey),
    () => false,
  );
  return isNew && (await folder) === undefined;
}

/** The device for a private window: all that is kept lives as long as the page. */
export function forPrivateWindow(platform: Platform): Platform {
  const preferences = memoryPreferences();
  return {
    ...platform,
    isPrivate: true,
    openPreferences: async () => preferences,
    secureKeys: memorySecureKeys(),
    startupTexts: memoryStartupTexts(),
    files: memoryFiles(),
    notifications: noNotifications,
    hasDatabases: async () => false,
    openDatabase: (_, startWorker) => openBrowserDatabase(memoryName, startWorker),
    soleUse: unguarded,
    askForLastingStorage: async () => false,
  };
}
