import { type JsonObject, textOf, textsOf } from '#base/json.ts';
import { assetRelativePath } from '../photos/asset-files.ts';
import { deleteGuestCopies } from '../readings/guest-copies.ts';
import { deleteLateWords } from '../readings/late-words.ts';
import type { Readings } from '../readings/readings.ts';
import type { RecordRepository } from '../readings/record-repository.ts';
import { bodyOf } from '../readings/sign-notes.ts';
import { assetRecordId } from '../readings/sign-photos.ts';
import type { RecordCommit } from '../records/commit-records.ts';
import {
  carriedClaims,
  carriedUnnoted,
  claimGuestRecords,
  givenOf,
  isGuestRecordClaimOpenFor,
} from '../records/guest-claims.ts';
import { glanceAt } from '../records/late-payload.ts';
import { newCommand } from '../records/record-command.ts';
import { isPurged, type RecordEntity, recordToJson } from '../records/record-entity.ts';
import { readAs } from '../records/record-kinds.ts';
import { getMeta } from '../records/record-meta.ts';
import { rejectedKey } from '../records/settle-command.ts';
import { guestScope } from '../records/user-scope.ts';
import { type GuestMarks, marksGiven, marksIn, marksOf } from './guest-marks.ts';
import { planGuestImport } from './plan-guest-import.ts';
import type { SyncPassToken } from './sync-pass-token.ts';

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
    const claim = () => claimGuestRecords(store, this.#readings.items, recordScope);
    await token.during(claim());
    // Another device may have deleted what the guest still has.
    await token.during(deleteGuestCopies(this.#readings, recordScope));
    await token.during(deleteLateWords(this.#readings, recordScope));
    await this.#readings.inTurn(async () => {
      // A card that was open before its reader signed in may have been written on meanwhile.
      await token.during(claim());
      await this.#import(token);
      this.#doneAt = this.#state;
    });
  }

  async #import(token: SyncPassToken): Promise<void> {
    const repository = this.#repository;
    const { store } = repository;
    const { recordScope: scope } = token;
    const rejected = textsOf(await token.during(getMeta(store.database, scope, rejectedKey)));
    const photosHere = await this.#photosHere();
    const typedNotes = await this.#typedNotes(scope);
    token.throwIfOver();
    const { imported, changes, handled } = planGuestImport({
      repository,
      scope,
      rejected: new Set(rejected),
      photosHere,
      typedNotes,
      isOpen: (record) => this.#isOpen(record, scope),
      givenOf: (record) => this.#givenOf(record),
    });
    const commits =
      imported.length > 0 ? [await this.#newIn(scope, imported), ...changes] : changes;
    // A claim is of the record as it is now, so what was carried before is like that.
    const unnoted = carriedUnnoted(store, this.#readings.items, scope).filter(({ id }) => {
      const own = store.loadedRecordInScope(scope, id);
      return !own || !isPurged(own);
    });
    await this.#keep(scope, commits, [...handled, ...unnoted]);
  }

  #isOpen(record: RecordEntity, scope: string): boolean {
    return isGuestRecordClaimOpenFor(this.#repository.store, this.#readings.items, record, scope);
  }

  /** Of what is new on a card that was given before, the account was given nothing. */
  #givenOf(record: RecordEntity): GuestMarks | undefined {
    const { items } = this.#readings;
    const { entryId } = glanceAt(record);
    const entry = this.#repository.store.loadedRecordInScope(guestScope, String(entryId));
    const isCardKnown = entry !== undefined && givenOf(items, entry) !== undefined;
    return marksIn(givenOf(items, record) ?? (isCardKnown ? {} : undefined));
  }

  /** Keeps all of it together with the claims, so that nothing comes twice. */
  async #keep(
    scope: string,
    [first, ...others]: readonly RecordCommit[],
    handled: readonly RecordEntity[],
  ): Promise<void> {
    const { store } = this.#repository;
    const { items } = this.#readings;
    const claims = carriedClaims(store, items, handled, (record) =>
      marksGiven(marksIn(givenOf(items, record)), marksOf(record)),
    );
    if (!first) return items.setItemValues(guestScope, claims);
    await items.setAlongside(guestScope, claims, (alongside) =>
      store.commitAll(scope, [{ ...first, alongside }, ...others]),
    );
  }

  /** Those of the guest's notes that stand as somebody has typed them on this device. */
  async #typedNotes(scope: string): Promise<ReadonlySet<string>> {
    const { store } = this.#repository;
    const notes = [...store.loadedRecords(guestScope).values()].filter(
      (record) => record.kind === 'note' && this.#isOpen(record, scope),
    );
    if (notes.length === 0) return new Set();
    const rows = await store.database.query(
      `SELECT note_id, body, MAX(revision) FROM records_v3_revisions
        WHERE scope=? AND note_id IN (SELECT value FROM json_each(?)) GROUP BY note_id`,
      [guestScope, JSON.stringify(notes.map(({ id }) => id))],
    );
    const typed = new Map(rows.map(({ note_id: id, body }) => [id, body]));
    return new Set(notes.filter((note) => typed.get(note.id) === bodyOf(note)).map(({ id }) => id));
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

  /** Records that the account hasn't got, in its own words. */
  async #newIn(scope: string, imported: readonly RecordEntity[]): Promise<RecordCommit> {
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
    return { records, command };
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
