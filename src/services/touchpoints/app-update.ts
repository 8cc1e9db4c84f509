import type { PlatformStatus } from '#backend/manifest/platform-status.ts';
import { ValueNotifier } from '#base/notifier.ts';
import type { AppStore, InstallStatus, StoreUpdates } from '#platform/app-store.ts';
import { openExternalUrl } from '#platform/external-url.ts';
import type { OfflineWorker } from '#platform/offline-worker.ts';

export type AppUpdateStage = 'idle' | 'downloading' | 'downloaded';

interface AppUpdateParts {
  readonly store: AppStore;
  readonly offlineWorker: OfflineWorker;
  /** Those whose texts and letters the newest build brings along. */
  readonly locales: () => readonly string[];
  /** In the China zone only its manifest allows it. */
  readonly isBlocked: () => boolean;
  /** Whether a reload would find the app. */
  readonly isServerThere: () => Promise<boolean>;
  /** Loads the app anew. */
  readonly restart: () => void;
  /** Completes once nothing holds the screen. */
  readonly whenFree: () => Promise<void>;
}

const stageOf: Partial<Record<InstallStatus, AppUpdateStage>> = {
  downloading: 'downloading',
  downloaded: 'downloaded',
  failed: 'idle',
  canceled: 'idle',
};

const openPage = (address: string | undefined): boolean =>
  address !== undefined && openExternalUrl(address);

/** Gets a newer version of the app, on the way on which the app came. */
export class AppUpdate {
  readonly stage = new ValueNotifier<AppUpdateStage>('idle');
  readonly #parts: AppUpdateParts;
  #stopListening = () => {};
  #taking: Promise<'kept' | 'onServer' | undefined> | undefined;
  #isRestarting = false;

  constructor(parts: AppUpdateParts) {
    this.#parts = parts;
  }

  /** True when an update has begun, or the page that offers one has opened. */
  async start(status: PlatformStatus, { immediate = false } = {}): Promise<boolean> {
    const { store, isBlocked } = this.#parts;
    if (isBlocked()) return false;
    const { storeUrl = store.page, apkUrl = store.page } = status;
    switch (store.channel) {
      case 'web':
        return this.#takeNewestBuild({ immediate });
      case 'play':
        return (await this.#updateByStore({ immediate })) || openPage(storeUrl);
      case 'appStore':
        return openPage(storeUrl) || openPage(store.page);
      case 'apk':
        return openPage(apkUrl);
      default:
        return false;
    }
  }

  /** Starts what was downloaded, as soon as that breaks into nothing. */
  async complete(): Promise<void> {
    const { store, whenFree, restart } = this.#parts;
    if (this.#isRestarting) return;
    this.#isRestarting = true;
    try {
      await whenFree();
      if (store.updates) await store.updates.complete();
      else restart();
    } catch (error) {
      console.warn(`The update could not be installed: ${error}`);
    } finally {
      this.#isRestarting = false;
    }
  }

  /** A download may have ended while nobody looked. */
  async resumeIfDownloaded(): Promise<void> {
    const { store, isBlocked } = this.#parts;
    if (isBlocked() || !store.updates || this.stage.value === 'downloaded') return;
    try {
      const { installStatus } = await store.updates.readInfo();
      if (installStatus === 'downloaded') this.stage.value = 'downloaded';
    } catch (error) {
      console.warn(`resumeIfDownloaded failed: ${error}`);
    }
  }

  async #takeNewestBuild({ immediate }: { readonly immediate: boolean }): Promise<boolean> {
    this.#taking ??= this.#downloadBuild().finally(() => {
      this.#taking = undefined;
    });
    const newest = await this.#taking;
    if (!newest) return false;
    if (immediate) this.#parts.restart();
    else if (newest === 'onServer') await this.complete();
    return true;
  }

  /** Where nothing keeps the app's files, the next start gets the newest ones anyway. */
  async #downloadBuild(): Promise<'kept' | 'onServer' | undefined> {
    const { offlineWorker, locales, isServerThere } = this.#parts;
    const before = this.stage.value;
    this.stage.value = 'downloading';
    try {
      // Without a network a reload would leave people with nothing.
      if (!(await isServerThere())) throw new Error('no network');
      const keepsFiles = await offlineWorker.start().catch(() => false);
      if (keepsFiles) await offlineWorker.keepAll(locales);
      this.stage.value = 'downloaded';
      return keepsFiles ? 'kept' : 'onServer';
    } catch (error) {
      console.warn(`The newest build did not come: ${error}`);
      this.stage.value = before;
      return undefined;
    }
  }

  /** False where the store's page has to help. */
  async #updateByStore({ immediate }: { readonly immediate: boolean }): Promise<boolean> {
    const { updates } = this.#parts.store;
    if (!updates) return false;
    try {
      if (immediate) {
        const { allowsImmediate } = await updates.readInfo();
        return allowsImmediate && (await updates.startImmediate()) !== 'failed';
      }
      if (this.stage.value === 'downloaded') {
        await this.complete();
        return true;
      }
      return await this.#downloadByStore(updates);
    } catch (error) {
      console.warn(`The store could not update the app: ${error}`);
      this.stage.value = 'idle';
      return false;
    }
  }

  async #downloadByStore(updates: StoreUpdates): Promise<boolean> {
    const { availability, installStatus, allowsFlexible } = await updates.readInfo();
    if (availability !== 'available' && availability !== 'inProgress') return false;
    if (installStatus === 'downloaded') {
      this.stage.value = 'downloaded';
      return true;
    }
    if (!allowsFlexible) return false;
    this.stage.value = 'downloading';
    this.#stopListening();
    this.#stopListening = updates.listen((status) => {
      this.stage.value = stageOf[status] ?? this.stage.value;
    });
    const answer = await updates.startFlexible();
    this.stage.value = answer === 'success' ? 'downloaded' : 'idle';
    return answer !== 'failed';
  }
}
