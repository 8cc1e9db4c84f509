import type { SignResult } from '#signs/engine/sign-result.ts';
import type { ItemStore } from '../records/item-store.ts';
import type { RecordEntity } from '../records/record-entity.ts';
import { readAs } from '../records/record-kinds.ts';
import { openShelfSearch, type ShelfSearch } from '../records/record-search.ts';
import type { RecordRepository } from './record-repository.ts';
import {
  ownSignTest,
  shelfSignsOrSamples,
  shouldShowSampleSigns,
  withoutExamples,
} from './sample-signs.ts';
import type { ShownCast } from './shown-casts.ts';
import { actionCompletion, completedActions } from './sign-actions.ts';
import { customEntryTitle, isSignFavorite } from './sign-entries.ts';
import { entryNoteBody } from './sign-notes.ts';
import { signPhotoRefs } from './sign-photos.ts';

export type OfScope<Args extends readonly unknown[], Result> = (
  repository: RecordRepository,
  scope: string,
  ...args: Args
) => Result;

interface KeptStores {
  readonly repository: RecordRepository;
  readonly items: ItemStore;
}

/** What is kept in one account scope; it is read at once. */
export class KeptReadings {
  readonly scope: string;
  readonly #stores: KeptStores;

  /** Empty where there is none. */
  readonly entryNoteBody = this.#bound(entryNoteBody);
  /** Nothing while the sign has its own title. */
  readonly customEntryTitle = this.#bound(customEntryTitle);
  readonly isSignFavorite = this.#bound(isSignFavorite);
  readonly signPhotoRefs = this.#bound(signPhotoRefs);
  readonly actionCompletion = this.#bound(actionCompletion);
  readonly completedActions = this.#bound(completedActions);

  constructor(scope: string, stores: KeptStores) {
    this.scope = scope;
    this.#stores = stores;
  }

  /** The signs on the shelf, the newest cast first. */
  get shelfSigns(): readonly SignResult[] {
    return this.#stores.repository.listShelfSigns(this.scope);
  }

  isOnShelf(signId: string): boolean {
    const entry = this.#stores.repository.activeEntryBySignId(this.scope, signId);
    return entry !== undefined && !readAs('entry', entry).signShelfHidden;
  }

  get shelfSignsWithoutExamples(): readonly SignResult[] {
    return withoutExamples(this.#stores.repository, this.shelfSigns);
  }

  /** Whether the sign is one of those that a new guest finds, and that nobody cast. */
  isExampleSign(signId: string): boolean {
    return !ownSignTest(this.#stores.repository)(signId);
  }

  /** The user's own signs on the shelf that were cast since then, the newest first. */
  ownSignsSince(sinceMs: number): readonly SignResult[] {
    const { repository } = this.#stores;
    return withoutExamples(repository, repository.shelfSignsSince(this.scope, sinceMs));
  }

  /** Of `shelfSignsOrSamples`, those that were cast since then. */
  shelfSignsSince(sinceMs: number): readonly SignResult[] {
    if (!this.shouldShowSampleSigns)
      return this.#stores.repository.shelfSignsSince(this.scope, sinceMs);
    return this.shelfSignsOrSamples.filter(({ input }) => input.instantMs >= sinceMs);
  }

  /** How and when the user's own signs on the shelf were cast, the newest first. */
  get ownCasts(): readonly ShownCast[] {
    const { repository } = this.#stores;
    return repository.shelfCasts(this.scope, ownSignTest(repository));
  }

  newestOwnSigns(count: number): readonly SignResult[] {
    const { repository } = this.#stores;
    return repository.newestShelfSigns(this.scope, count, ownSignTest(repository));
  }

  /** How many of the user's own signs stand on the shelf. */
  get ownSignCount(): number {
    const { repository } = this.#stores;
    return repository.countShelfSigns(this.scope, ownSignTest(repository));
  }

  /** How many different hexagrams the user's own signs began with or led to. */
  get ownHexagramCount(): number {
    const { repository } = this.#stores;
    return repository.shelfHexagrams(this.scope, ownSignTest(repository)).size;
  }

  /** The signs on the shelf, or the examples that a new guest finds there. */
  get shelfSignsOrSamples(): readonly SignResult[] {
    return shelfSignsOrSamples(this.#stores.repository, this.#stores.items, this.scope);
  }

  get shouldShowSampleSigns(): boolean {
    return shouldShowSampleSigns(this.#stores.repository, this.#stores.items, this.scope);
  }

  /** All signs that were kept, those taken off the shelf too; the newest cast first. */
  get storedSigns(): readonly SignResult[] {
    return this.#stores.repository.storedSigns(this.scope);
  }

  /** Whether the user ever kept a sign that is no example, still on the shelf or not. */
  get hasOwnSigns(): boolean {
    const { repository } = this.#stores;
    const isOwn = ownSignTest(repository);
    const { entries } = repository.entryIndexOf(this.scope).list;
    return entries.some(({ entry, signId }) => entry.lifecycle === 'active' && isOwn(signId));
  }

  /** All that was put to a sign: another list means that something about the sign may have changed. */
  recordsOf(signId: string): readonly RecordEntity[] | undefined {
    const { repository } = this.#stores;
    const entry = repository.entryBySignId(this.scope, signId);
    return entry && repository.entryIndexOf(this.scope).children.of(entry.id);
  }

  /** Looks through the notes and messages on these signs, as they are now. */
  openSearch(signs: { has(signId: string): boolean }): ShelfSearch {
    return openShelfSearch(this.#stores.repository.store, this.scope, signs);
  }

  /** One of the functions that read a scope, as a method of this one. */
  #bound<Args extends readonly unknown[], Result>(read: OfScope<Args, Result>) {
    return (...args: Args): Result => read(this.#stores.repository, this.scope, ...args);
  }
}
