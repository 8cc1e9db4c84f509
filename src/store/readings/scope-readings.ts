import type { ValueNotifier } from '#base/notifier.ts';
import type { TakeTurn } from '#base/turns.ts';
import type { Statement } from '#platform/database.ts';
import { StoreError } from '#platform/store-error.ts';
import { exampleSigns } from '#signs/engine/example-signs.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { SignPhotoRef } from '../photos/photo-ref.ts';
import type { PhotoStore } from '../photos/photo-store.ts';
import type { RecordCommit } from '../records/commit-records.ts';
import { isGuestRecordClaimOpenFor } from '../records/guest-claims.ts';
import type { ItemStore } from '../records/item-store.ts';
import { readAs } from '../records/record-kinds.ts';
import { dropMeta, metaRow } from '../records/record-meta.ts';
import { guestScope } from '../records/user-scope.ts';
import { beginPull, endPull, listRemovals, type PullStart } from './follow-pull.ts';
import { KeptReadings, type OfScope } from './kept-readings.ts';
import { draftRow, type NoteDrafts, settledRow } from './note-drafts.ts';
import { deleteUnneededPhotos } from './photo-references.ts';
import { clearSignItems } from './purge-sign.ts';
import { logRecordEvent } from './record-events.ts';
import type { RecordRepository } from './record-repository.ts';
import { clearedCard, type Removal, removalKeyPrefix, removalOf } from './removals.ts';
import { flagKind, readingsTouched, sampleWashedKey } from './sample-signs.ts';
import { logActionStamp, toggleActionRecord } from './sign-actions.ts';
import { ensureSignEntry, setEntryTitle, setSignFavorite, setSignHeading } from './sign-entries.ts';
import { saveEntryNote } from './sign-notes.ts';
import { addSignPhoto, removeSignPhoto, signPhotoLimit } from './sign-photos.ts';

/** An action that the user has done, for the first time or anew. */
export interface DoneAction {
  readonly readings: ScopeReadings;
  readonly sign: SignResult;
  readonly actionKey: string;
}

/** What has become of signs that were washed away. */
interface EndedPull {
  readonly returned: readonly SignResult[];
  /** Gone for good. */
  readonly removed: readonly string[];
}

export interface ReadingStores {
  readonly repository: RecordRepository;
  readonly items: ItemStore;
  readonly photos: PhotoStore;
  readonly drafts: NoteDrafts;
  readonly lastDoneAction: ValueNotifier<DoneAction | undefined>;
  /** Changes read before they write, so each waits for the one before. */
  readonly inTurn: TakeTurn;
}

/**
 * The readings of one account scope. Hold on to it for the length of a piece of work: whatever it
 * waits for, the work ends in the scope where it began.
 *
 * Writes complete when they are kept, or fail with a `StoreError`; in a scope
 * that is closed to writes they all do.
 */
export class ScopeReadings extends KeptReadings {
  readonly #stores: ReadingStores;
  #isClosed = false;

  readonly setSignFavorite = this.#boundChange(setSignFavorite);
  /** Without a title the sign's own comes back. */
  readonly setEntryTitle = this.#boundChange(setEntryTitle);
  readonly setSignHeading = this.#boundChange(setSignHeading);

  constructor(scope: string, stores: ReadingStores) {
    super(scope, stores);
    this.#stores = stores;
  }

  /** From now on every write fails: the scope was deleted. */
  close(): void {
    this.#isClosed = true;
  }

  /** Keeps a sign that was cast, or puts it back on the shelf. */
  restoreSignEntry(sign: SignResult): Promise<void> {
    return this.#write(() => this.#restoreSignEntry(sign));
  }

  /** Puts a sign back on the shelf whose card is still open, and tells whether it had gone. */
  bringBackSign(sign: SignResult): Promise<boolean> {
    return this.#write(async () => {
      await this.#ensureSignInScope(sign.id);
      if (this.isOnShelf(sign.id)) return false;
      await this.#restoreSignEntry(sign);
      return true;
    });
  }

  /** What was typed as the sign's note and isn't kept yet. */
  noteDraft(signId: string): string | undefined {
    return this.#stores.drafts.find(this.scope, signId)?.text;
  }

  /**
   * Lets what is being typed outlive the page, until `saveSignNote` has kept it. `before` stood in its
   * place: another device may have changed the note meanwhile.
   */
  holdNoteDraft(signId: string, typed: string, before = this.entryNoteBody(signId)): void {
    if (!this.#isClosed) this.#stores.drafts.put(this.scope, signId, typed, before);
  }

  /** Goes on with what is being typed on a card that was opened in other readings. */
  takeNoteDraft(signId: string, from: ScopeReadings): void {
    const { drafts } = this.#stores;
    const draft = drafts.find(from.scope, signId);
    if (draft && !this.#isClosed) drafts.move(draft, this.scope);
  }

  /**
   * Keeps the note that was being typed when the app was last closed, unless its sign has gone, or was
   * washed away here.
   */
  keepNoteDraft(signId: string, { wasRemoved = false } = {}): Promise<void> {
    return this.#write(async () => {
      const { repository, drafts } = this.#stores;
      const draft = drafts.find(this.scope, signId);
      if (!draft) return;
      await this.#ensureSignInScope(signId);
      const entry = repository.activeEntryBySignId(this.scope, signId);
      const isGone = !entry || (wasRemoved && readAs('entry', entry).signShelfHidden);
      if (isGone) await drafts.settle(draft);
      else await this.#saveSignNote(signId, draft.text);
    });
  }

  saveSignNote(signId: string, typed: string): Promise<void> {
    const isDraft = this.noteDraft(signId) !== undefined;
    return this.#change(signId, async () => {
      // Who saved it just before has left nothing of the draft.
      if (isDraft && this.noteDraft(signId) === undefined) return;
      await this.#saveSignNote(signId, typed);
    });
  }

  async #saveSignNote(signId: string, typed: string): Promise<void> {
    const { repository, drafts } = this.#stores;
    if (!repository.activeEntryBySignId(this.scope, signId)) return;
    const body = typed.trim();
    const before = this.entryNoteBody(signId);
    const draft = drafts.find(this.scope, signId);
    // There may be more letters by now.
    const isWhole = draft?.text === typed;
    const row = draft && (isWhole ? settledRow(draft) : draftRow({ ...draft, seen: body }));
    const change = { seen: draft?.seen, alongside: row && [row] };
    await saveEntryNote(repository, this.scope, signId, body, change);
    if (isWhole) drafts.drop(draft);
    drafts.goOnFrom(this.scope, signId, body);
    if (this.entryNoteBody(signId) === before) return;
    const event = body === '' ? 'record_delete' : before === '' ? 'record_create' : 'record_edit';
    const photos = this.signPhotoRefs(signId).length;
    logRecordEvent(event, { kind: 'note', photos, text: body || before });
  }

  toggleSignAction(signId: string, actionKey: string): Promise<void> {
    return this.#change(signId, async (repository) => {
      const before = this.actionCompletion(signId, actionKey);
      await toggleActionRecord(repository, this.scope, signId, actionKey);
      const isNew = !before.completed && this.actionCompletion(signId, actionKey).completed;
      const entry = isNew ? repository.entryBySignId(this.scope, signId) : undefined;
      const sign = entry && repository.signOfEntry(this.scope, entry);
      if (!sign) return;
      logActionStamp(repository, this.scope, sign, actionKey);
      this.#stores.lastDoneAction.value = { readings: this, sign, actionKey };
    });
  }

  /**
   * Adds a chosen picture and gives it as the sign has it now; nothing where there was no room. A
   * file that is no picture fails with a `PhotoStoreException`.
   */
  async addSignPhoto(signId: string, picture: Blob): Promise<SignPhotoRef | undefined> {
    const { photos } = this.#stores;
    this.#refuseIfClosed();
    if (this.signPhotoRefs(signId).length >= signPhotoLimit) return undefined;
    const photo = await photos.storeSignPhoto(picture);
    let isKept = false;
    try {
      await this.#change(signId, async (repository) => {
        const before = this.signPhotoRefs(signId).length;
        isKept = await addSignPhoto(repository, this.scope, signId, photo);
        if (this.signPhotoRefs(signId).length > before)
          this.#logPhotoEvent('record_create', signId);
      });
    } finally {
      photos.photoKept(photo);
      // Where storage is full, its file would only take more of it.
      if (!isKept) await this.#deletePhotoFiles([photo]);
    }
    return isKept ? photo : undefined;
  }

  removeSignPhoto(signId: string, photo: SignPhotoRef): Promise<void> {
    return this.#change(signId, async (repository) => {
      const before = this.signPhotoRefs(signId).length;
      await removeSignPhoto(repository, this.scope, signId, photo);
      if (this.signPhotoRefs(signId).length < before) this.#logPhotoEvent('record_delete', signId);
      await this.#deletePhotoFiles([photo]);
    });
  }

  #logPhotoEvent(event: 'record_create' | 'record_delete', signId: string): void {
    const photos = this.signPhotoRefs(signId).length;
    logRecordEvent(event, { kind: 'photo', photos, text: this.entryNoteBody(signId) });
  }

  /** Only hides the sign, and tells whether it did; `Readings.washSignFromShelf` can be undone. */
  removeSignFromShelf(signId: string): Promise<boolean> {
    const { repository, items } = this.#stores;
    return this.#write(async () => {
      if (this.#isShownExampleSign(signId)) {
        const payload = { at: repository.store.now() };
        await items.setItemValues(this.scope, [
          { kind: flagKind, id: sampleWashedKey(signId), payload },
        ]);
        return true;
      }
      const entries = repository.activeEntriesOfSign(this.scope, signId);
      // The other examples go with the first change to one of them.
      if (entries.length === 0) return this.isExampleSign(signId);
      await this.#markReadingsTouched();
      const removal = this.#removalRow(signId);
      for (const entry of entries.filter((shown) => !readAs('entry', shown).signShelfHidden))
        await repository.updateEntry(this.scope, entry, { signShelfHidden: true }, [removal]);
      return true;
    });
  }

  /** Undoes `removeSignFromShelf`. */
  restoreRemovedSign(sign: SignResult): Promise<void> {
    const { items } = this.#stores;
    return this.#write(async () => {
      const id = sampleWashedKey(sign.id);
      if (items.findLive(this.scope, flagKind, id) && this.isExampleSign(sign.id))
        return items.setItemValues(this.scope, [{ kind: flagKind, id, payload: undefined }]);
      await this.#restoreSignEntry(sign);
      await this.#forgetRemoval(sign.id);
    });
  }

  /** Whether something was noted about the user that is shown or told only once. */
  hasFlag(id: string): boolean {
    return this.#stores.items.findLive(this.scope, flagKind, id) !== undefined;
  }

  /** Nobody waits for it: where it can't be kept, it is noted the next time. */
  setFlag(id: string): void {
    const { items, repository } = this.#stores;
    const payload = { at: repository.store.now() };
    items
      .setItemValues(this.scope, [{ kind: flagKind, id, payload }])
      .catch((error) => console.warn(`A flag was not kept: ${error}`));
  }

  /**
   * Makes a removal final: what the user put to the sign is cleared, unless it is shown again. Where other
   * devices may have put something to it, the next passes see to that.
   */
  async purgeSignUserData(signId: string): Promise<void> {
    const { repository } = this.#stores;
    if (this.scope !== guestScope) return repository.store.pushWanted.notify();
    await this.#write(async () => {
      const entry = repository.activeEntryBySignId(this.scope, signId);
      const removal = removalOf(repository, this.scope, signId);
      const isShown = this.shelfSignsOrSamples.some(({ id }) => id === signId);
      if (!isShown && entry && removal)
        await this.#clear([removal], clearedCard(repository, this.scope, entry, removal));
      await this.#forgetRemoval(signId);
    });
  }

  /** Notes what a pull that begins now can tell of cards that were written on or washed away here. */
  async beginPull(): Promise<PullStart> {
    const { repository } = this.#stores;
    // An earlier version has kept no more than its name.
    for (const { signId, entryId } of await listRemovals(repository, this.scope))
      if (entryId === '') await repository.store.database.batch([this.#removalRow(signId)]);
    return beginPull(repository, this.scope);
  }

  /** Ends removals, and gives the signs that have to stay. One removal may still be taken back. */
  endPull(start: PullStart, offered?: string): Promise<EndedPull> {
    const { repository } = this.#stores;
    return this.#write(async () => {
      const end = await endPull(repository, this.scope, start, offered);
      await this.#clear(end.ended, end.commits, end.statements);
      return {
        returned: end.returning.flatMap((entry) => repository.signOfEntry(this.scope, entry) ?? []),
        removed: end.ended.map(({ signId }) => signId),
      };
    });
  }

  async #clear(
    removals: readonly Removal[],
    commits: readonly RecordCommit[],
    alongside: readonly Statement[] = [],
  ): Promise<void> {
    const { repository, items, drafts } = this.#stores;
    const photos = removals.flatMap(({ signId }) => this.signPhotoRefs(signId));
    // Should the app end here, the removal is still there to be ended.
    for (const { signId } of removals) {
      await clearSignItems(items, this.scope, signId);
      const draft = drafts.find(this.scope, signId);
      if (draft) await drafts.settle(draft);
    }
    const [first, ...others] = commits;
    if (first) await repository.store.commitAll(this.scope, [{ ...first, alongside }, ...others]);
    else if (alongside.length > 0) await repository.store.database.batch(alongside);
    if (photos.length > 0) await this.#deletePhotoFiles(photos);
  }

  #removalRow(signId: string): Statement {
    const { repository, drafts } = this.#stores;
    const typed = drafts.find(this.scope, signId)?.text;
    const removal = removalOf(repository, this.scope, signId, typed);
    return metaRow(this.scope, removalKeyPrefix + signId, removal ?? { signId });
  }

  async #forgetRemoval(signId: string): Promise<void> {
    const { database } = this.#stores.repository.store;
    await database.batch([dropMeta(this.scope, removalKeyPrefix + signId)]);
  }

  #isShownExampleSign(signId: string): boolean {
    return this.shouldShowSampleSigns && this.isExampleSign(signId);
  }

  async #deletePhotoFiles(removed: readonly SignPhotoRef[]): Promise<void> {
    const { photos, repository } = this.#stores;
    await deleteUnneededPhotos(photos, repository.store, removed);
  }

  #write<T>(work: () => Promise<T>): Promise<T> {
    return this.#stores.inTurn(async () => {
      this.#refuseIfClosed();
      return work();
    });
  }

  #refuseIfClosed(): void {
    if (this.#isClosed) throw new StoreError('database', 'deleted');
    this.#stores.repository.store.refuseIfClosed(this.scope);
  }

  /** Changes a sign that may not be kept in this scope yet. */
  #change(signId: string, work: (repository: RecordRepository) => Promise<void>): Promise<void> {
    return this.#write(async () => {
      await this.#ensureSignInScope(signId);
      await work(this.#stores.repository);
    });
  }

  /** One of the functions that change a sign of a scope, as a method of this one. */
  #boundChange<Args extends readonly [signId: string, ...rest: unknown[]]>(
    change: OfScope<Args, Promise<void>>,
  ) {
    return (...args: Args): Promise<void> =>
      this.#change(args[0], (repository) => change(repository, this.scope, ...args));
  }

  async #ensureSignInScope(signId: string): Promise<void> {
    const { repository, items } = this.#stores;
    if (repository.entryBySignId(this.scope, signId)) return;
    if (this.scope === guestScope) {
      const example = exampleSigns(repository.deviceZone).find(({ id }) => id === signId);
      if (example) await this.#restoreSignEntry(example);
      return;
    }
    const guestEntry = repository.activeEntryBySignId(guestScope, signId);
    if (!guestEntry) return;
    const isOpen = isGuestRecordClaimOpenFor(repository.store, items, guestEntry, this.scope);
    const sign = isOpen ? repository.signOfEntry(guestScope, guestEntry) : undefined;
    if (sign) await ensureSignEntry(repository, this.scope, sign);
  }

  async #restoreSignEntry(sign: SignResult): Promise<void> {
    // The sign doesn't wait for an answer about the mark, which the next one would set as well.
    const marking = this.#markReadingsTouched().catch((error) =>
      console.warn(`Readings could not be marked as touched: ${error}`),
    );
    await ensureSignEntry(this.#stores.repository, this.scope, sign);
    await marking;
  }

  #markReadingsTouched(): Promise<void> {
    const flag = { kind: flagKind, id: readingsTouched, payload: {} };
    return this.#stores.items.setItemValues(this.scope, [flag]);
  }
}
