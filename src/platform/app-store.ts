/** Where the app came from. */
export type InstallChannel =
  'appStore' | 'play' | 'apk' | 'web' | 'testflight' | 'telegram' | 'unknown';

/** Whether newer versions come the same way, rather than from whoever tests them. */
export const isStoreInstallChannel = (channel: InstallChannel): boolean =>
  ['play', 'appStore', 'apk', 'web'].includes(channel);

type UpdateAvailability = 'unknown' | 'none' | 'available' | 'inProgress';

export type InstallStatus =
  | 'unknown'
  | 'pending'
  | 'downloading'
  | 'installing'
  | 'installed'
  | 'failed'
  | 'canceled'
  | 'downloaded';

export interface StoreUpdateInfo {
  readonly availability: UpdateAvailability;
  /** The store's own page, over everything, until it is done. */
  readonly allowsImmediate: boolean;
  /** In the background. */
  readonly allowsFlexible: boolean;
  readonly installStatus: InstallStatus;
}

export type StoreUpdateAnswer = 'success' | 'declined' | 'failed';

/** A store that updates the app from inside of it. Every call may fail. */
export interface StoreUpdates {
  readInfo(): Promise<StoreUpdateInfo>;
  startImmediate(): Promise<StoreUpdateAnswer>;
  startFlexible(): Promise<StoreUpdateAnswer>;
  /** Installs what was downloaded, and starts the app anew. */
  complete(): Promise<void>;
  listen(onStatus: (status: InstallStatus) => void): () => void;
}

/** A store that asks people for a review in a window of its own. */
export interface StoreReviews {
  isAvailable(): Promise<boolean>;
  request(): Promise<void>;
}

/** The way on which the app came, and what its store can do. */
export interface AppStore {
  readonly channel: InstallChannel;
  /** The app's page in the store, or the one that offers it to be downloaded. */
  readonly page?: string | undefined;
  readonly updates?: StoreUpdates;
  readonly reviews?: StoreReviews;
}

/** A browser has no store, and nobody to ask for a review; the build may know a page for one. */
export const browserAppStore: AppStore = {
  channel: 'web',
  get page() {
    return __STORE_PAGE__ || undefined;
  },
};
