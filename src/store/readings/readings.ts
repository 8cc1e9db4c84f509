import { Notifier, ValueNotifier } from '#base/notifier.ts';
import { turns } from '#base/turns.ts';
import type { Statement } from '#platform/database.ts';
import type { Platform } from '#platform/platform.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { tablesOfRecords, tablesWithScopes } from '../database/schema.ts';
import type { PhotoStore } from '../photos/photo-store.ts';
import type { RecordCommit } from '../records/commit-records.ts';
import { areCarried, promisedTo } from '../records/guest-claims.ts';
import type { ItemStore } from '../records/item-store.ts';
import { newCommand } from '../records/record-command.ts';
import { isPurged, type RecordEntity } from '../records/record-entity.ts';
import { dropMeta, getMeta, metaRow } from '../records/record-meta.ts';
import { deleteSearchRows } from '../records/search-index.ts';
import { guestScope } from '../records/user-scope.ts';
import { NoteDrafts } from './note-drafts.ts';
import { referencedPhotoIds } from './photo-references.ts';
import type { RecordRepository } from './record-repository.ts';
import { removalKeyPrefix } from './removals.ts';
import { type DoneAction, type ReadingStores, ScopeReadings } from './scope-readings.ts';

export interface PendingSignRemoval {
  readonly readings: ScopeReadings;
  readonly sign: SignResult;
}

/** The shelf closes up meanwhile, and what is written then would hold it up. */
const restMs = 900;

/** Stands in the meta of the whole store until the photos of erased readings have gone, too. */
const photosLeftKey = 'photos_left';
export const photosLeft = metaRow('', photosLeftKey, true);

/** How many readings are deleted as one; the page can be used in between. */
const purgedAtOnce = 100;

interface ReadingsParts {
  readonly repository: RecordRepository;
  readonly items: ItemStore;
  readonly photos: PhotoStore;
  readonly scope: ValueNotifier<string>;
  readonly platform: Pick<Platform, 'lifecycle' | 'startupTexts'>;
}

/** What the user has kept, for all screens: one for the whole app. */
export class Readings {
  readonly repository: RecordRepository;
  readonly items: ItemStore;
  readonly photos: PhotoStore;
  /** Tells of everything that can change what a screen shows of them. */
  readonly changes = new Notifier();
  /** The one removal that can still be undone. */
  readonly pendingRemoval = new ValueNotifier<PendingSignRemoval | undefined>(undefined);
  /** Rises when a sign leaves the shelf or comes back by an undo. */
  readonly shelfRevision = new ValueNotifier(0);
  /** Tells of each action at the moment when it was done. */
  readonly lastDoneAction = new ValueNotifier<DoneAction | undefined>(undefined);
  /** Signs that another device, or this one, had washed away, and that are back on the shelf. */
  readonly returned = new ValueNotifier<readonly SignResult[]>([]);
  /** The signs whose card is lifted out of the shelf. */
  readonly busySignIds = new ValueNotifier<ReadonlySet<string>>(new Set());
  /** Plays the return of a sign, while a shelf is there to do so. */
  shelfRestoreHook: ((sign: SignResult) => Promise<void>) | undefined;
  readonly #scope: ValueNotifier<string>;
  readonly #byScope = new Map<string, ScopeReadings>();
  readonly #stores: ReadingStores;

  constructor({ repository, items, photos, scope, platform }: ReadingsParts) {
    this.repository = repository;
    this.items = items;
    this.photos = photos;
    this.#scope = scope;
    const inTurn = turns();
    const { database } = repository.store;
    const drafts = new NoteDrafts({ texts: platform.startupTexts, database, inTurn });
    this.#stores = {
      repository,
      items,
      photos,
      drafts,
      lastDoneAction: this.lastDoneAction,
      inTurn,
    };
    const tell = () => this.changes.notify();
    for (const source of [repository.store.revision, repository.libraries, scope])
      source.listen(tell);
    items.listenStored(tell);
    platform.lifecycle.state.listen(() => {
      if (platform.lifecycle.state.value === 'paused') void this.flushPendingSignPurge();
    });
  }

  /** The readings of whoever uses the app now. */
  get current(): ScopeReadings {
    return this.ofScope(this.#scope.value);
  }

  ofScope(scope: string): ScopeReadings {
    let readings = this.#byScope.get(scope);
    if (!readings) {
      readings = new ScopeReadings(scope, this.#stores);
      this.#byScope.set(scope, readings);
    }
    return readings;
  }

  /** Where an open sign goes on: a guest's with the account that signs in, once that has all of it. */
  goingOn(signId: string, opened: ScopeReadings): ScopeReadings {
    const { current } = this;
    if (opened.scope !== guestScope || current === opened) return opened;
    const isThere = current.isOnShelf(signId) && this.#hasAllOfGuest(current.scope, signId);
    return isThere ? current : opened;
  }

  #hasAllOfGuest(accountId: string, signId: string): boolean {
    const { repository, items } = this;
    const entry = repository.activeEntryBySignId(guestScope, signId);
    const others = this.ofScope(guestScope).recordsOf(signId) ?? [];
    const records = [...(entry ? [entry] : []), ...others];
    return areCarried(repository.store, items, records, accountId);
  }

  /** Whether a sign that a guest has opened belongs to somebody else than the one who has signed in. */
  isOfOthers(signId: string, opened: ScopeReadings): boolean {
    const { current, repository, items } = this;
    if (opened.scope !== guestScope || current === opened) return false;
    const entry = repository.activeEntryBySignId(guestScope, signId);
    const owner = entry && promisedTo(items, entry);
    return owner !== undefined && owner !== current.scope;
  }

  /**
   * Takes a sign off the shelf and tells whether it went. It can be brought back until the next one
   * goes, the app is left or `flushPendingSignPurge` is called.
   */
  async washSignFromShelf(sign: SignResult, readings = this.current): Promise<boolean> {
    const previous = this.pendingRemoval.value;
    const removal = { readings, sign };
    this.pendingRemoval.value = removal;
    let isHidden = false;
    try {
      const hiding = readings.removeSignFromShelf(sign.id);
      if (previous) setTimeout(() => this.#purgeUnlessOffered(previous), restMs);
      isHidden = await hiding;
    } finally {
      if (isHidden) this.shelfRevision.value += 1;
      else if (this.pendingRemoval.value === removal) this.pendingRemoval.value = undefined;
    }
    return isHidden;
  }

  /** It may have come back meanwhile and gone again, and then can be brought back once more. */
  #purgeUnlessOffered({ readings, sign }: PendingSignRemoval): void {
    const offered = this.pendingRemoval.value;
    if (offered?.readings === readings && offered.sign.id === sign.id) return;
    void purge(readings, sign.id);
  }

  /** Brings the last removed sign back, and gives it; nothing when it is too late. */
  async undoSignRemoval(): Promise<SignResult | undefined> {
    const removal = this.#takePendingRemoval();
    if (!removal) return undefined;
    const { readings, sign } = removal;
    const restoreOnShelf = this.shelfRestoreHook;
    if (restoreOnShelf) this.markSignBusy(sign.id);
    try {
      await readings.restoreRemovedSign(sign).catch((error) => {
        // It can be tried again; otherwise the next start would clear the sign.
        this.pendingRemoval.value ??= removal;
        throw error;
      });
      this.shelfRevision.value += 1;
      await restoreOnShelf?.(sign);
    } finally {
      this.clearSignBusy(sign.id);
    }
    return sign;
  }

  /** Makes the pending removal final now. */
  async flushPendingSignPurge(): Promise<void> {
    const removal = this.#takePendingRemoval();
    if (removal) await purge(removal.readings, removal.sign.id);
  }

  #takePendingRemoval(): PendingSignRemoval | undefined {
    const removal = this.pendingRemoval.value;
    this.pendingRemoval.value = undefined;
    return removal;
  }

  /**
   * Begins to finish what was left when the app was last closed: pending removals, then notes that
   * were still being typed. Once this is through, whatever is asked of a sign comes after.
   */
  async finishLastRun(): Promise<void> {
    const { drafts } = this.#stores;
    const [rows] = await Promise.all([
      this.repository.store.database.query(
        'SELECT scope, key FROM records_v3_meta WHERE key LIKE ?',
        [`${removalKeyPrefix}%`],
      ),
      drafts.load(),
    ]);
    void this.#finishErasing();
    const removals = rows.map(({ scope, key }) => ({
      scope: String(scope),
      signId: String(key).slice(removalKeyPrefix.length),
    }));
    // Those of an account end in its next pass.
    for (const { scope, signId } of removals)
      if (scope === guestScope) void purge(this.ofScope(scope), signId);
    for (const { scope, signId } of drafts.all) {
      const wasRemoved = removals.some((one) => one.scope === scope && one.signId === signId);
      this.ofScope(scope)
        .keepNoteDraft(signId, { wasRemoved })
        .catch((error) => console.warn(`A note still waits to be kept: ${error}`));
    }
  }

  /** Before a pull for an account; gives what has to follow it. */
  async beginPull(scope: string): Promise<() => Promise<void>> {
    if (!this.repository.store.isScopeWritable(scope)) return async () => {};
    const readings = this.ofScope(scope);
    const start = await readings.beginPull();
    return async () => {
      const { value: removal } = this.pendingRemoval;
      const offered = removal?.readings.scope === scope ? removal.sign.id : undefined;
      const { returned, removed } = await readings.endPull(start, offered);
      for (const signId of removed) await this.#washGuestCopy(scope, signId);
      if (returned.length > 0 && readings === this.current) this.returned.value = returned;
    };
  }

  /** Who washes a sign away for good doesn't expect it back once they have signed out. */
  async #washGuestCopy(accountId: string, signId: string): Promise<void> {
    const guests = this.ofScope(guestScope);
    if (!guests.isOnShelf(signId) || !this.#hasAllOfGuest(accountId, signId)) return;
    try {
      await guests.removeSignFromShelf(signId);
      await guests.purgeSignUserData(signId);
    } catch (error) {
      console.warn(`A guest still has a sign that was washed away: ${error}`);
    }
  }

  /** Photos can't be erased together with their readings, and the app may be closed in between. */
  async #finishErasing(): Promise<void> {
    try {
      const isUnfinished = await getMeta(this.repository.store.database, '', photosLeftKey);
      if (isUnfinished) await this.sweepUnreferencedPhotos();
    } catch (error) {
      console.warn(`Photos of erased readings are still here: ${error}`);
    }
  }

  /** Deletes all that was kept in a scope, and refuses what a piece of work still wants to add. */
  deleteScope(scope: string): Promise<void> {
    const { database } = this.repository.store;
    return this.#stores.inTurn(async () => {
      await database.batch(deleteRows(tablesWithScopes, scope));
      this.forgetScope(scope);
      await deleteSearchRows(database, scope);
    });
  }

  /** Deletes the readings of a scope that stays in use: its settings are as before. */
  eraseRecords(scope: string): Promise<void> {
    const { database } = this.repository.store;
    return this.#stores.inTurn(async () => {
      await database.batch([...deleteRows(tablesOfRecords, scope), photosLeft]);
      if (this.pendingRemoval.value?.readings.scope === scope) this.#takePendingRemoval();
      this.#stores.drafts.forgetScope(scope);
      this.repository.forgetScope(scope);
      await deleteSearchRows(database, scope);
    });
  }

  /** Deletes an account's readings here, and has its other devices do the same. */
  async purgeRecords(accountId: string): Promise<void> {
    const { store } = this.repository;
    await store.database.batch([photosLeft]);
    await this.#stores.inTurn(() => this.#endUnfinished(accountId));
    const entries = [...store.loadedRecords(accountId).values()].filter(
      (record) => record.kind === 'entry' && !isPurged(record),
    );
    while (entries.length > 0) {
      const batch = entries.splice(0, purgedAtOnce).map((entry) => entryPurge(entry, store.now()));
      await this.#stores.inTurn(() => store.commitAll(accountId, batch));
    }
  }

  /** Nothing that was still being typed or could be undone comes back. */
  async #endUnfinished(scope: string): Promise<void> {
    if (this.pendingRemoval.value?.readings.scope === scope) this.#takePendingRemoval();
    const { drafts } = this.#stores;
    for (const draft of drafts.all) if (draft.scope === scope) await drafts.settle(draft);
  }

  /** Drops all that memory holds of an account whose rows were deleted, and what was being typed. */
  forgetScope(scope: string): void {
    if (this.pendingRemoval.value?.readings.scope === scope) this.#takePendingRemoval();
    this.#byScope.get(scope)?.close();
    this.#byScope.delete(scope);
    this.#stores.drafts.forgetScope(scope);
    this.items.forgetScope(scope);
    this.repository.forgetScope(scope);
  }

  /** Deletes photo files that nothing refers to, unless a closed scope may still need them. */
  async sweepUnreferencedPhotos(): Promise<number> {
    const { store } = this.repository;
    if (store.readOnlyScopes.size > 0) return 0;
    const deleted = await this.photos.deleteUnreferencedPhotos(() => referencedPhotoIds(store));
    await store.database.batch([dropMeta('', photosLeftKey)]);
    return deleted;
  }

  /** Deletes the photos of a scope that is about to be erased, but for those that others have, too. */
  async deletePhotosOf(scope: string): Promise<void> {
    const { store } = this.repository;
    if (store.readOnlyScopes.size > 0) return;
    const others = store.scopes.filter((other) => other !== scope);
    await this.photos.deleteUnreferencedPhotos(() => referencedPhotoIds(store, others));
  }

  /** Lets work that reads before it writes have its turn among the changes of readings. */
  inTurn<T>(work: () => Promise<T>): Promise<T> {
    return this.#stores.inTurn(work);
  }

  /** Closes the database once all that was asked for is kept. */
  release(): Promise<void> {
    return this.#stores.inTurn(() => this.repository.store.database.close());
  }

  markSignBusy(signId: string): void {
    this.busySignIds.value = new Set([...this.busySignIds.value, signId]);
  }

  clearSignBusy(signId: string): void {
    const others = new Set(this.busySignIds.value);
    if (others.delete(signId)) this.busySignIds.value = others;
  }
}

const entryPurge = (entry: RecordEntity, nowMs: number): RecordCommit => {
  const { id, revision } = entry;
  return {
    records: [{ ...entry, lifecycle: 'purging', updatedAt: nowMs, payload: {} }],
    command: newCommand('purge', { id, kind: 'entry' }, revision),
  };
};

const deleteRows = (tables: readonly string[], scope: string): readonly Statement[] =>
  tables.map((table) => ({ sql: `DELETE FROM ${table} WHERE scope=?`, args: [scope] }));

/** What fails here is tried again at the next start. */
async function purge(readings: ScopeReadings, signId: string): Promise<void> {
  try {
    await readings.purgeSignUserData(signId);
  } catch (error) {
    console.warn(`The removal of a sign could not be finished: ${error}`);
  }
}
