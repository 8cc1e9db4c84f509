import { type JsonObject, objectIn } from '#base/json.ts';
import { ValueNotifier } from '#base/notifier.ts';
import type { DeviceZone } from '#calendar/zone-clock.ts';
import type { Statement } from '#platform/database.ts';
import { inSlices } from '#platform/in-slices.ts';
import type { ContentLibraries } from '#signs/engine/content-libraries.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { RecordCommit } from '../records/commit-records.ts';
import { glanceAt } from '../records/late-payload.ts';
import { newCommand, type RecordCommand } from '../records/record-command.ts';
import type { RecordEntity } from '../records/record-entity.ts';
import { type CommandName, readAs } from '../records/record-kinds.ts';
import type { RecordStore } from '../records/record-store.ts';
import {
  buildEntryIndex,
  type EntryIndex,
  type EntryList,
  followRecords,
  type LiveEntryIndex,
} from './entry-index.ts';
import type { KeptEntry } from './kept-entry.ts';
import { type ShownCast, shownCastsOf } from './shown-casts.ts';

interface RepositoryParts {
  readonly store: RecordStore;
  readonly deviceZone: DeviceZone;
}

interface ComputedSign {
  readonly sign: SignResult | undefined;
  readonly libraries: ContentLibraries;
}

interface Shelf {
  readonly libraries: ContentLibraries;
  readonly signs: readonly SignResult[];
}

export interface RecordChange {
  readonly command: CommandName;
  /** The first is what the change is about. */
  readonly records: readonly [RecordEntity, ...RecordEntity[]];
  readonly payload: JsonObject;
  readonly baseRevision?: number;
  readonly followUps?: readonly RecordCommand[];
  /** What else must be kept together with the change. */
  readonly alongside?: readonly Statement[];
}

const sameLibraries = (a: ContentLibraries, b: ContentLibraries) =>
  a.library === b.library && a.eveningLibrary === b.eveningLibrary;

/** Each sign once: the first of several counts. */
function newestFirst(signs: Iterable<SignResult>): readonly SignResult[] {
  const byId = new Map<string, SignResult>();
  for (const sign of signs) if (!byId.has(sign.id)) byId.set(sign.id, sign);
  return [...byId.values()].sort((a, b) => b.input.instantMs - a.input.instantMs);
}

export function changedEntry(entry: RecordEntity, changes: JsonObject, nowMs: number) {
  const payload = { ...entry.payload, ...changes };
  const command = newCommand('update_entry', { id: entry.id, ...changes }, entry.revision);
  return {
    records: [{ ...entry, payload, updatedAt: nowMs }],
    command: { ...command, over: readAs('entry', entry).title ?? '' },
  } as const satisfies RecordCommit;
}

export const commitOf = (change: RecordChange): RecordCommit => {
  const { records, followUps, alongside } = change;
  const command = newCommand(change.command, change.payload, change.baseRevision);
  return { records, command, followUps, alongside };
};

/** Readings among the records: what screens read and write goes through here. */
export class RecordRepository {
  readonly store: RecordStore;
  readonly deviceZone: DeviceZone;
  /** The content packs in use: signs take their words from them. Whoever loads packs sets this. */
  readonly libraries = new ValueNotifier<ContentLibraries>({});
  readonly #told = new Map<string, { readonly index: EntryIndex; readonly revision: number }>();
  /** Ahead of what was told while many records come. */
  readonly #latest = new Map<string, LiveEntryIndex>();
  readonly #shelves = new WeakMap<EntryList, Shelf>();
  /** How many entries of an index were looked at by `computeAhead`. */
  readonly #ahead = new WeakMap<EntryList, { libraries: ContentLibraries; done: number }>();
  readonly #casts = new WeakMap<EntryList, ReturnType<typeof shownCastsOf>>();
  readonly #hexagrams = new WeakMap<EntryList, ReadonlySet<number>>();
  /** By the stored input, which stays the same object while its snapshot isn't written. */
  readonly #signs = new WeakMap<JsonObject, ComputedSign>();

  constructor({ store, deviceZone }: RepositoryParts) {
    this.store = store;
    this.deviceZone = deviceZone;
  }

  forgetScope(scope: string): void {
    this.#told.delete(scope);
    this.#latest.delete(scope);
    this.store.forgetScope(scope);
  }

  /** The kept readings as screens were told of them last. */
  entryIndexOf(scope: string): EntryIndex {
    const revision = this.store.revision.value;
    const told = this.#told.get(scope);
    if (told?.revision === revision) return told.index;
    const latest = this.#latestIndexOf(scope);
    const index = { ...latest, children: latest.children.asTheyAre() };
    this.#told.set(scope, { index, revision });
    return index;
  }

  #latestIndexOf(scope: string): LiveEntryIndex {
    const records = this.store.loadedRecords(scope);
    const earlier = this.store.takeEarlier(scope);
    const known = this.#latest.get(scope);
    const index =
      earlier && known?.records === records
        ? followRecords(known, earlier)
        : buildEntryIndex(records, this.deviceZone);
    this.#latest.set(scope, index);
    return index;
  }

  entryBySignId(scope: string, signId: string): RecordEntity | undefined {
    const { entryBySignId } = this.entryIndexOf(scope).list;
    if (!entryBySignId.has(signId)) this.listShelfSigns(scope);
    return entryBySignId.get(signId);
  }

  activeEntryBySignId(scope: string, signId: string): RecordEntity | undefined {
    const entry = this.entryBySignId(scope, signId);
    return entry?.lifecycle === 'active' ? entry : undefined;
  }

  /** Older data and other devices may have kept a sign more than once. */
  activeEntriesOfSign(scope: string, signId: string): readonly RecordEntity[] {
    this.listShelfSigns(scope);
    const { entries, signByEntryId } = this.entryIndexOf(scope).list;
    return entries
      .filter(
        ({ entry, signId: storedId }) =>
          entry.lifecycle === 'active' &&
          (storedId === signId || signByEntryId.get(entry.id)?.id === signId),
      )
      .map(({ entry }) => entry);
  }

  /** The signs on the shelf of a scope, the newest cast first. */
  listShelfSigns(scope: string): readonly SignResult[] {
    return this.#shelfOf(this.entryIndexOf(scope).list);
  }

  #shelfOf(list: EntryList): readonly SignResult[] {
    const libraries = this.libraries.value;
    const known = this.#shelves.get(list);
    if (known && sameLibraries(known.libraries, libraries)) return known.signs;

    const shown: SignResult[] = [];
    for (const kept of list.entries) {
      const { entry, isOnShelf } = kept;
      const sign = entry.lifecycle === 'active' && this.#signIn(kept.snapshot, libraries);
      if (!sign) continue;
      if (!list.entryBySignId.has(sign.id)) list.entryBySignId.set(sign.id, entry);
      list.signByEntryId.set(entry.id, sign);
      if (isOnShelf) shown.push(sign);
    }
    const signs = newestFirst(shown);
    this.#shelves.set(list, { libraries, signs });
    return signs;
  }

  /** The signs on the shelf that were cast since then; none of the others is computed. */
  shelfSignsSince(scope: string, sinceMs: number): readonly SignResult[] {
    const signs = this.#castsOf(scope)
      .filter(({ instantMs }) => instantMs >= sinceMs)
      .map(({ snapshot }) => this.#signIn(snapshot, this.libraries.value));
    return newestFirst(signs.filter((sign) => sign !== undefined));
  }

  /** The newest wanted signs on the shelf; none of the older ones is computed. */
  newestShelfSigns(
    scope: string,
    count: number,
    isWanted: (signId: string) => boolean,
  ): readonly SignResult[] {
    const newest = new Map<string, SignResult>();
    for (const { snapshot } of this.#castsOf(scope)) {
      if (newest.size === count) break;
      const sign = this.#signIn(snapshot, this.libraries.value);
      if (sign && isWanted(sign.id) && !newest.has(sign.id)) newest.set(sign.id, sign);
    }
    return [...newest.values()];
  }

  /** How many wanted signs stand on the shelf, without computing one. */
  countShelfSigns(scope: string, isWanted: (signId: string) => boolean): number {
    return new Set(
      this.#castsOf(scope)
        .map(({ signId }) => signId)
        .filter(isWanted),
    ).size;
  }

  /** The numbers of the hexagrams of wanted signs on the shelf; stored results tell them. */
  shelfHexagrams(scope: string, isWanted: (signId: string) => boolean): ReadonlySet<number> {
    const { list } = this.entryIndexOf(scope);
    let numbers = this.#hexagrams.get(list);
    if (!numbers) {
      numbers = new Set(
        this.#castsOf(scope)
          .filter(({ signId }) => isWanted(signId))
          .flatMap((kept) => this.#hexagramsOf(kept)),
      );
      this.#hexagrams.set(list, numbers);
    }
    return numbers;
  }

  #hexagramsOf({ snapshot }: KeptEntry): readonly number[] {
    const stored = snapshot && objectIn(objectIn(glanceAt(snapshot).result)?.reading);
    if (typeof stored?.primary === 'number')
      return [stored.primary, stored.changed].filter((number) => typeof number === 'number');
    const reading = this.#signIn(snapshot, this.libraries.value)?.reading;
    return [reading?.primary, reading?.changed].flatMap((hexagram) => hexagram?.number ?? []);
  }

  /** How and when the wanted signs on the shelf were cast, the newest first; none is computed. */
  shelfCasts(scope: string, isWanted: (signId: string) => boolean): readonly ShownCast[] {
    return this.#castsOf(scope).filter(({ signId }) => isWanted(signId));
  }

  #castsOf(scope: string): ReturnType<typeof shownCastsOf> {
    const { list } = this.entryIndexOf(scope);
    const casts = this.#casts.get(list) ?? shownCastsOf(list);
    this.#casts.set(list, casts);
    return casts;
  }

  /**
   * Computes signs that nobody has asked for yet while there is time, and one in any case; tells
   * whether all are done. The next call goes on from there.
   */
  computeAhead(scope: string, hasTime: () => boolean): boolean {
    const { list } = this.entryIndexOf(scope);
    const { entries } = list;
    const libraries = this.libraries.value;
    const known = this.#ahead.get(list);
    let done = known && sameLibraries(known.libraries, libraries) ? known.done : 0;
    while (done < entries.length) {
      const { entry, snapshot } = entries[done]!;
      if (entry.lifecycle === 'active') this.#signIn(snapshot, libraries);
      done += 1;
      if (!hasTime()) break;
    }
    this.#ahead.set(list, { libraries, done });
    return done === entries.length;
  }

  /** Does what screens would have to do all at once when they hear of records that just came. */
  async getReady(scope: string, records: readonly RecordEntity[]): Promise<void> {
    if (records.length === 0) return;
    const snapshots = records.filter(({ kind }) => kind === 'sign_snapshot');
    await inSlices(snapshots, ({ id }) =>
      this.#signIn(this.store.loadedRecordInScope(scope, id), this.libraries.value),
    );
    this.#shelfOf(this.#latestIndexOf(scope).list);
  }

  /** Every sign with an active entry, on the shelf or not, the newest cast first. */
  storedSigns(scope: string): readonly SignResult[] {
    this.listShelfSigns(scope);
    return newestFirst(this.entryIndexOf(scope).list.signByEntryId.values());
  }

  signOfEntry(scope: string, entry: RecordEntity): SignResult | undefined {
    this.listShelfSigns(scope);
    return this.entryIndexOf(scope).list.signByEntryId.get(entry.id);
  }

  /** Nothing for a request that this version can't compute; its record stays as it is. */
  #signIn(snapshot: RecordEntity | undefined, libraries: ContentLibraries): SignResult | undefined {
    const input = snapshot && objectIn(glanceAt(snapshot).input);
    if (!input) return undefined;
    const known = this.#signs.get(input);
    if (known && sameLibraries(known.libraries, libraries)) return known.sign;
    const sign = this.#compute(input, libraries);
    this.#signs.set(input, { sign, libraries });
    return sign;
  }

  #compute(input: JsonObject, libraries: ContentLibraries): SignResult | undefined {
    try {
      return SignEngine.compute(SignEngine.fromJson(input, this.deviceZone), libraries);
    } catch {
      return undefined;
    }
  }

  /** Every change of a reading: records here, and a command that tells the server. */
  async writeRecordsWithCommand(scope: string, change: RecordChange): Promise<RecordEntity> {
    await this.store.commitRecords(scope, commitOf(change));
    return change.records[0];
  }

  async updateEntry(
    scope: string,
    entry: RecordEntity,
    changes: JsonObject,
    alongside: readonly Statement[] = [],
  ): Promise<RecordEntity> {
    const change = changedEntry(entry, changes, this.store.now());
    await this.store.commitRecords(scope, { ...change, alongside });
    return change.records[0];
  }
}
