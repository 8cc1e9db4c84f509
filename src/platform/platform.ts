/*
 * Gathers what the app needs of a device into one interface, and fills it with the browser's
 * implementations. Nearly all members are passed on as they are; openPreferences alone ties two of
 * them together, by handing the lifecycle to a new start. Some modules also import their
 * neighbours directly: notifications ask browserSoleUse before they answer a tap, and onReturn
 * falls back on browserLifecycle and browserNetwork. Another object put in for one of these
 * members therefore doesn't reach them. Loading this module already has effects, since the network
 * and notification modules add their listeners as they load.
 */
import { type AppLinks, browserLinks } from './app-links.ts';
import { type AppPackage, appPackage, isInstalled } from './app-package.ts';
import { type AppStore, browserAppStore } from './app-store.ts';
import { hasDatabases, openBrowserDatabase } from './browser-database.ts';
import { browserFiles } from './browser-files.ts';
import { openBrowserPreferences } from './browser-preferences.ts';
import { browserSecureKeys } from './browser-secure-keys.ts';
import { browserClipboard, type Clipboard } from './clipboard.ts';
import { type Clock, systemClock } from './clock.ts';
import { browserLocale, type DeviceLocale } from './device-locale.ts';
import { browserZone, type DeviceClockZone } from './device-zone.ts';
import type { Files } from './files.ts';
import { browserHeading, type DeviceHeading } from './heading.ts';
import { browserHttp, type Http } from './http.ts';
import { askForLastingStorage } from './lasting-storage.ts';
import { browserLifecycle, type Lifecycle } from './lifecycle.ts';
import { browserLocation, type DeviceLocation, type Geocoder, noGeocoder } from './location.ts';
import { browserMotion, type DeviceMotion } from './motion.ts';
import { browserNetwork, type Network } from './network.ts';
import { browserNotifications, type Notifications } from './notifications.ts';
import { browserOfflineWorker, type OfflineWorker } from './offline-worker.ts';
import { browserTurning, type ScreenTurning } from './orientation.ts';
import { browserPictures, type Pictures } from './pictures.ts';
import { browserPosture, type DevicePosture } from './posture.ts';
import type { PreferencesStore } from './preferences.ts';
import type { SecureKeys } from './secure-keys.ts';
import { browserSharing, type Sharing } from './sharing.ts';
import { browserSoleUse, type SoleUse } from './sole-use.ts';
import { startAnewInFront } from './start-anew.ts';
import { browserStartupTexts, type StartupTexts } from './startup-texts.ts';
import { browserTextFiles, type TextFiles } from './text-files.ts';
import { browserWakeLock, type WakeLock } from './wake-lock.ts';
import { browserWallpapers, type WallpaperService } from './wallpapers.ts';
import { noWatch, type WatchLink } from './watch.ts';

/** The device, as the app sees it. Start-up receives one; tests hand in a made-up one. */
export interface Platform {
  readonly app: AppPackage;
  readonly store: AppStore;
  readonly clock: Clock;
  readonly clipboard: Clipboard;
  readonly lifecycle: Lifecycle;
  readonly links: AppLinks;
  readonly soleUse: SoleUse;
  /**
   * Await start first and call keepAll only if it gave true: keepAll waits for a registered
   * worker, and start registers none outside a production build.
   */
  readonly offlineWorker: OfflineWorker;
  /**
   * A function, so that the answer is worked out when asked and not fixed at loading.
   */
  readonly isInstalled: () => boolean;
  /** Nothing stays here, so nothing may load the page anew unasked. */
  readonly isPrivate: boolean;
  /**
   * The shortest side stays the same however the device is held: 390 by 844 and 844 by 390 both
   * give 390.
   */
  readonly turning: ScreenTurning;
  readonly locale: DeviceLocale;
  readonly zone: DeviceClockZone;
  readonly openPreferences: () => Promise<PreferencesStore>;
  readonly secureKeys: SecureKeys;
  readonly startupTexts: StartupTexts;
  /**
   * Typed by the browser's own function, so a made-up platform has to follow whenever that
   * signature changes.
   */
  readonly hasDatabases: typeof hasDatabases;
  readonly openDatabase: typeof openBrowserDatabase;
  readonly files: Files;
  readonly http: Http;
  readonly network: Network;
  /**
   * Plans have to come with the earliest notice first, because the alarm is set by the first one
   * alone.
   */
  readonly notifications: Notifications;
  readonly pictures: Pictures;
  readonly textFiles: TextFiles;
  readonly sharing: Sharing;
  readonly askForLastingStorage: () => Promise<boolean>;
  readonly location: DeviceLocation;
  readonly geocoder: Geocoder;
  readonly heading: DeviceHeading;
  /**
   * Two seconds without a usable sample count as no sensor, but listening goes on until the
   * returned function is called, so samples may still follow.
   */
  readonly motion: DeviceMotion;
  readonly posture: DevicePosture;
  readonly wakeLock: WakeLock;
  readonly wallpapers: WallpaperService;
  readonly watch: WatchLink;
}

export const browserPlatform: Platform = {
  app: appPackage,
  store: browserAppStore,
  clock: systemClock,
  clipboard: browserClipboard,
  lifecycle: browserLifecycle,
  links: browserLinks,
  soleUse: browserSoleUse,
  offlineWorker: browserOfflineWorker,
  isInstalled,
  isPrivate: false,
  turning: browserTurning,
  locale: browserLocale,
  zone: browserZone,
  // Nothing is opened until this is called. The callback is wrapped so that a loss starts the app
  // anew with the same lifecycle that the platform hands out.
  openPreferences: () =>
    openBrowserPreferences({ onLost: () => startAnewInFront(browserLifecycle) }),
  secureKeys: browserSecureKeys,
  startupTexts: browserStartupTexts,
  hasDatabases,
  openDatabase: openBrowserDatabase,
  files: browserFiles,
  http: browserHttp,
  network: browserNetwork,
  notifications: browserNotifications,
  pictures: browserPictures,
  textFiles: browserTextFiles,
  sharing: browserSharing,
  askForLastingStorage,
  location: browserLocation,
  geocoder: noGeocoder,
  heading: browserHeading,
  motion: browserMotion,
  posture: browserPosture,
  wakeLock: browserWakeLock,
  wallpapers: browserWallpapers,
  watch: noWatch,
};
