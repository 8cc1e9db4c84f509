import type { ScopeMember } from '#backend/account/scope/account-scope-services.ts';
import type { SessionScope } from '#backend/account/scope/session-scope.ts';
import { ValueNotifier } from '#base/notifier.ts';
import { withinMs } from '#base/time-limit.ts';
import type { Network } from '#platform/network.ts';
import { attachmentRemoteAssetId, findAssetBySha256 } from '../photos/asset-files.ts';
import { deleteUnneededPhotos, isPhotoShown } from '../readings/photo-references.ts';
import { loggedRecord, type RecordEntity } from '../records/record-entity.ts';
import { guestScope } from '../records/user-scope.ts';
import { fetchAssetFile } from './fetch-asset-file.ts';
import { FewAtOnce } from './few-at-once.ts';
import { ConnectionError, isNetworkFailure, SyncStateError } from './sync-errors.ts';
import type { SyncParts } from './sync-parts.ts';
import { SyncPassToken } from './sync-pass-token.ts';
import type { PhotoSyncState } from './sync-states.ts';

const fetchLimitMs = 60_000;
const pullLimitMs = 30_000;
const restAfterFailureMs = 120_000;
/** An album asks for dozens, and on a slow network none of them would be here in time. */
const photosAtOnce = 4;

interface PhotoSyncParts extends SyncParts {
  readonly session: SessionScope;
  readonly network: Network;
  readonly requestSync: () => Promise<void>;
}

/** Brings photos that were added on other devices, when somebody wants to see them. */
export class SignPhotoSync implements ScopeMember {
  /** Rises when a photo begins to come, when that has ended, and when it is worth another try. */
  readonly revision = new ValueNotifier(0);
  readonly #parts: PhotoSyncParts;
  readonly #fetching = new Map<string, Promise<boolean>>();
  readonly #retryNotBefore = new Map<string, number>();
  readonly #downloads = new FewAtOnce(photosAtOnce);
  readonly #stopListening: () => void;
  #pull: Promise<unknown> | undefined;

  constructor(parts: PhotoSyncParts) {
    this.#parts = parts;
    const { isThere } = parts.network;
    this.#stopListening = isThere.listen(() => {
      // What failed without a network needs no rest.
      if (isThere.value) this.#tryAgain(...this.#retryNotBefore.keys());
    });
  }

  pause(): void {}
  resume(): void {}

  stop(): void {
    this.#stopListening();
  }

  async drain(): Promise<void> {
    await Promise.all(this.#fetching.values());
  }

  get isSignedIn(): boolean {
    return this.#scope !== guestScope;
  }

  get #scope(): string {
    return this.#parts.session.recordScope();
  }

  #assetOf(photoId: string): RecordEntity | undefined {
    return findAssetBySha256(this.#parts.store.loadedRecords(this.#scope), photoId);
  }

  #isAtServer(photoId: string): boolean {
    const asset = this.#assetOf(photoId);
    return asset !== undefined && attachmentRemoteAssetId(asset) !== undefined;
  }

  stateOf(photoId: string | undefined): PhotoSyncState {
    if (photoId === undefined || !this.isSignedIn) return 'localOnly';
    if (this.#fetching.has(photoId)) return 'downloading';
    return this.#isAtServer(photoId) ? 'synced' : 'localOnly';
  }

  #rests(photoId: string): boolean {
    const restMs = (this.#retryNotBefore.get(photoId) ?? 0) - this.#parts.store.now();
    // The device's clock may have been set back meanwhile.
    return restMs > 0 && restMs <= restAfterFailureMs;
  }

  /** Whether the photo can't come at present. */
  isFetchBlocked(photoId: string): boolean {
    if (this.#rests(photoId)) return true;
    return this.#assetOf(photoId) !== undefined && !this.#isAtServer(photoId);
  }

  /** Brings the photo's file and tells whether it is there now; after a failure only in a while. */
  async fetchSignPhotoIfMissing(photoId: string): Promise<boolean> {
    if (await this.#parts.photos.signPhotoFileIfExists({ photoId })) return true;
    if (!this.isSignedIn || this.#fetching.has(photoId) || this.isFetchBlocked(photoId))
      return false;
    const fetching = this.#fetch(photoId);
    this.#fetching.set(photoId, fetching);
    this.#changed();
    return fetching.finally(() => {
      this.#fetching.delete(photoId);
      this.#changed();
    });
  }

  /** The user asks for it once more. */
  retry(photoId: string): Promise<boolean> {
    this.#retryNotBefore.delete(photoId);
    this.#downloads.prefer(photoId);
    return this.fetchSignPhotoIfMissing(photoId);
  }

  async #fetch(photoId: string): Promise<boolean> {
    const token = new SyncPassToken(this.#parts.session);
    try {
      if (!this.#assetOf(photoId)) await this.#pullRecords();
      const asset = this.#isAtServer(photoId) ? this.#assetOf(photoId) : undefined;
      if (!asset) throw new SyncStateError('asset_not_on_device');
      await this.#downloads.run(photoId, () => this.#download(token, asset.id));
      return await this.#isWanted(token, photoId);
    } catch (error) {
      token.isTimedOut = true;
      const asset = this.#assetOf(photoId);
      const record = asset ? loggedRecord(asset) : 'no record yet';
      console.warn(`SignPhotoSync: original not fetched: ${error}`, record);
      this.#retryNotBefore.set(photoId, this.#parts.store.now() + restAfterFailureMs);
      setTimeout(() => this.#tryAgain(photoId), restAfterFailureMs);
      return false;
    }
  }

  /** One that was removed while it came leaves no file. */
  async #isWanted({ recordScope }: SyncPassToken, photoId: string): Promise<boolean> {
    const { photos, store } = this.#parts;
    if (isPhotoShown(store.loadedRecords(recordScope), photoId)) return true;
    return (await deleteUnneededPhotos(photos, store, [{ photoId }])) === 0;
  }

  async #download(token: SyncPassToken, assetId: string): Promise<void> {
    try {
      const work = fetchAssetFile(this.#parts, token, assetId).then(() => true);
      if (!(await withinMs(work, fetchLimitMs))) throw new ConnectionError('timeout');
    } catch (error) {
      if (isNetworkFailure(error)) this.#downloads.callOff(error);
      throw error;
    }
  }

  /** One pass serves all photos whose records have yet to come. */
  #pullRecords(): Promise<unknown> {
    this.#pull ??= withinMs(this.#parts.requestSync(), pullLimitMs)
      .catch((error) => console.warn(`SignPhotoSync: pull for a photo failed: ${error}`))
      .finally(() => {
        this.#pull = undefined;
      });
    return this.#pull;
  }

  /** Whoever looks at the place of such a photo asks for it once more. */
  #tryAgain(...photoIds: readonly string[]): void {
    const rested = photoIds.filter((photoId) => this.#retryNotBefore.delete(photoId));
    if (rested.length > 0) this.#changed();
  }

  #changed(): void {
    this.revision.value += 1;
  }
}
