import { type JsonObject, textOf, textsOf } from '#base/json.ts';
import { assetRelativePath } from '../photos/asset-files.ts';
import type { Readings } from '../readings/readings.ts';
import type { RecordRepository } from '../readings/record-repository.ts';
import {
  customEntryTitle,
  setEntryTitle,
  setSignFavorite,
  setSignHeading,
} from '../readings/sign-entries.ts';
import { assetRecordId } from '../readings/sign-photos.ts';
import {
  claimGuestRecords,
  isGuestRecordClaimOpenFor,
  markGuestClaimsCarried,
} from '../records/guest-claims.ts';
import { glanceAt } from '../records/late-payload.ts';
import { newCommand } from '../records/record-command.ts';
import { type RecordEntity, recordToJson } from '../records/record-entity.ts';
import { importableKinds, readAs } from '../records/record-kinds.ts';
import { getMeta } from '../records/record-meta.ts';
import { isRecordAiEligible } from '../records/record-search.ts';
import type { RecordMap } from '../records/scope-records.ts';
import { rejectedKey } from '../records/settle-command.ts';
import { guestScope } from '../records/user-scope.ts';
import type { SyncPassToken } from './sync-pass-token.ts';

const owners = ['entryId', 'conversationId', 'noteId'] as const;
const references = [...owners, 'actionId', 'parentId'] as const;

/** The given records, then all that names one of them in such a member, near and far. */
function withReferring(
  ids: Iterable<string>,
  records: readonly RecordEntity[],
  members: readonly (typeof references)[number][],
): ReadonlySet<string> {
  const referring = new Map<unknown, string[]>();
  for (const record of records) {
    const { id } = record;
    const named = glanceAt(record);
    for (const member of members) {
      const target = named[member];
      if (target === undefined) continue;
      const others = referring.get(target);
      if (others) others.push(id);
      else referring.set(target, [id]);
    }
  }
  const found = new Set(ids);
  // A set hands out what is added while it is walked.
  for (const id of found) for (const other of referring.get(id) ?? []) found.add(other);
  return found;
}

function isPlainNote(record: RecordEntity): boolean {
  if (record.kind !== 'note') return false;
  const { type, conversationId } = readAs('note', record);
  return type === 'note' && conversationId === undefined;
}

/** The entries of the account that have a note of their own. */
function entriesWithNote(records: RecordMap): ReadonlySet<unknown> {
  const notes = [...records.values()].filter(
    (record) => isPlainNote(record) && isRecordAiEligible(records, record),
  );
  return new Set(notes.map(({ payload }) => payload.entryId));
}

interface ImportPlan {
  readonly imported: readonly RecordEntity[];
  /** Those that no later pass has to look at. */
  readonly handled: readonly RecordEntity[];
  /** Readings that the account has as well. */
  readonly shared: readonly { readonly own: RecordEntity; readonly guest: RecordEntity }[];
}

/** Brings what a guest had kept into the account that it was promised to. */
export class GuestImporter {
  readonly #readings: Readings;
  readonly #deviceId: string;
  /** When nothing was left to bring. */
  #doneAt: string | undefined;

  constructor(readings: Readings, deviceId: string) {
    this.#readings = readings;
    this.#deviceId = deviceId;
  }

  get #repository(): RecordRepository {
    return this.#readings.repository;
  }

  /** Changes whenever a record or a claim of the guest does. */
  get #state(): string {
    const { writeVersion } = this.#readings.items.itemTableOf(guestScope);
    return `${this.#repository.store.revision.value} ${writeVersion}`;
  }

  async importIfNeeded(token: SyncPassToken): Promise<void> {
    const { recordScope } = token;
    const { store } = this.#repository;
    if (recordScope === guestScope || !store.isScopeWritable(recordScope)) return;
    if (this.#doneAt === this.#state) return;
    // A card that was open before its reader signed in goes on writing to the guest's readings.
    await token.during(claimGuestRecords(store, this.#readings.items, recordScope));
    await this.#readings.inTurn(() => this.#import(token));
    this.#doneAt = this.#state;
  }

  async #import(token: SyncPassToken): Promise<void> {
    const { store } = this.#repository;
    const { recordScope } = token;
    const rejected = textsOf(await token.during(getMeta(store.database, recordScope, rejectedKey)));
    const present = await this.#photosHere();
    token.throwIfOver();
    const { imported, handled, shared } = this.#plan(recordScope, new Set(rejected), present);
    for (const { own, guest } of shared) await token.during(this.#merge(recordScope, own, guest));
    if (imported.length > 0) await token.during(this.#commit(recordScope, imported));
    await markGuestClaimsCarried(store, this.#readings.items, handled, recordScope);
  }

  /** The ids of the guest's assets whose files are on this device. */
  async #photosHere(): Promise<ReadonlySet<string>> {
    const assets = [...this.#repository.store.loadedRecords(guestScope).values()].filter(
      ({ kind }) => kind === 'asset',
    );
    await this.#readings.photos.ensureReady();
    const isHere = (asset: RecordEntity) =>
      this.#readings.photos.hasPhoto({ storedPath: assetRelativePath(guestScope, asset) });
    return new Set(assets.filter(isHere).map(({ id }) => id));
  }

  #plan(scope: string, rejected: ReadonlySet<string>, photosHere: ReadonlySet<string>): ImportPlan {
    const { store } = this.#repository;
    const own = store.loadedRecords(scope);
    const active = [...store.loadedRecords(guestScope).values()].filter(
      ({ lifecycle }) => lifecycle === 'active',
    );
    const entries = active.filter(({ kind }) => kind === 'entry').map(({ id }) => id);
    const wanted = withReferring(entries, active, owners);
    const noted = entriesWithNote(own);
    const isOpen = (record: RecordEntity) =>
      isGuestRecordClaimOpenFor(store, this.#readings.items, record, scope);

    const imported: RecordEntity[] = [];
    const handled: RecordEntity[] = [];
    const shared: { own: RecordEntity; guest: RecordEntity }[] = [];
    const blocked = new Set(rejected);
    for (const record of active) {
      const { id, kind } = record;
      if (!wanted.has(id) || rejected.has(id) || !importableKinds.has(kind)) continue;
      const copy = own.get(id);
      const isShared = copy?.lifecycle === 'active';
      if (!isOpen(record)) {
        if (!isShared) blocked.add(id);
        continue;
      }
      if (!copy && kind === 'attachment' && !photosHere.has(textOf(record.payload.assetId) ?? ''))
        continue;
      handled.push(record);
      if (isShared) shared.push({ own: copy, guest: record });
      else if (copy) blocked.add(id);
      else if (!isPlainNote(record) || !noted.has(record.payload.entryId)) imported.push(record);
    }
    const left = withReferring(blocked, imported, references);
    const isFree = ({ id }: RecordEntity) => !left.has(id);
    return { imported: imported.filter(isFree), handled: handled.filter(isFree), shared };
  }

  /** What the guest put to a reading that the account has put nothing to. */
  async #merge(scope: string, own: RecordEntity, guest: RecordEntity): Promise<void> {
    const { signId } = readAs('entry', own);
    if (own.kind !== 'entry' || signId === undefined) return;
    const repository = this.#repository;
    const { favorite, heading } = guest.payload;
    if (favorite === true && own.payload.favorite === undefined)
      await setSignFavorite(repository, scope, signId, true);
    if (typeof heading === 'number' && own.payload.heading === undefined)
      await setSignHeading(repository, scope, signId, heading);
    const title = customEntryTitle(repository, guestScope, signId);
    if (title !== undefined && customEntryTitle(repository, scope, signId) === undefined)
      await setEntryTitle(repository, scope, signId, title);
  }

  async #commit(scope: string, imported: readonly RecordEntity[]): Promise<void> {
    const { store } = this.#repository;
    const assets = new Map<string, RecordEntity>();
    const records = imported.map((record) => ({
      ...record,
      revision: 0,
      payload: this.#importedPayload(scope, record, assets),
    }));
    const missing = [...assets.values()].filter(({ id }) => !store.loadedRecordInScope(scope, id));
    if (missing.length > 0) await store.writeRecords(scope, ({ put }) => put(missing));
    // It gets its digest when it is sealed: megabytes take their time.
    const command = newCommand('import_guest', {
      deviceId: this.#deviceId,
      records: records.map(recordToJson),
    });
    await store.commitRecords(scope, { records, command });
  }

  /** The payload in the account's words; the assets that it names are noted. */
  #importedPayload(
    scope: string,
    { kind, payload }: RecordEntity,
    assets: Map<string, RecordEntity>,
  ): JsonObject {
    const { insightSignVerified, jobId, reading, ...kept } = payload;
    const guestRecords = this.#repository.store.loadedRecords(guestScope);
    const inAccount = (guestId: string): string => {
      const asset = guestRecords.get(guestId)!;
      const copy = accountAsset(scope, asset);
      assets.set(copy.id, copy);
      return copy.id;
    };
    const hasFile = (id: string) => textOf(guestRecords.get(id)?.payload.localPath) !== undefined;
    const assetId = textOf(payload.assetId);
    return {
      ...kept,
      ...(kind === 'attachment' && assetId !== undefined && { assetId: inAccount(assetId) }),
      ...(Array.isArray(payload.assetIds) && {
        assetIds: textsOf(payload.assetIds).filter(hasFile).map(inAccount),
      }),
      ...(reading !== undefined && { legacyReading: reading }),
      imported: true,
      provenance: 'imported_guest',
    };
  }
}

/** A guest's asset as the account keeps it: a file that it has yet to be told of. */
function accountAsset(scope: string, asset: RecordEntity): RecordEntity {
  const { remoteAssetId, ...payload } = asset.payload;
  const { sha256 = '' } = readAs('asset', asset);
  return {
    ...asset,
    id: assetRecordId(scope, sha256),
    revision: 0,
    payload: {
      ...payload,
      localPath: assetRelativePath(guestScope, asset),
      uploadState: 'local',
    },
  };
}
