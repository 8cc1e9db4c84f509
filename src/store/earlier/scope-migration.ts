import { canonicalJson } from '#base/canonical-json.ts';
import { canonicalJsonSha256 } from '#base/digests.ts';
import type { JsonObject } from '#base/json.ts';
import { uuidV5 } from '#base/uuid.ts';
import { instantText } from '#calendar/instant-text.ts';
import type { Files } from '#platform/files.ts';
import { StoreError } from '#platform/store-error.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { type PhotoStore, PhotoStoreException } from '../photos/photo-store.ts';
import type { RecordRepository } from '../readings/record-repository.ts';
import type { RecordCommit } from '../records/commit-records.ts';
import type { ItemRecord } from '../records/item-record.ts';
import { newRecordEntity, type RecordEntity } from '../records/record-entity.ts';
import type { CommandName } from '../records/record-kinds.ts';
import { guestScope } from '../records/user-scope.ts';
import { migrationId } from './legacy-marks.ts';

export interface MigrationParts {
  readonly repository: RecordRepository;
  readonly photos: PhotoStore;
  readonly files: Files;
  readonly deviceId: string;
}

/** One step: records, and what the server has to hear of them. */
interface MigrationStep {
  /** Names the step among all of its scope. */
  readonly step: string;
  readonly command: CommandName;
  readonly records: readonly RecordEntity[];
  readonly payload: JsonObject;
  readonly baseRevision?: number;
  readonly followUp?: Omit<MigrationStep, 'records' | 'followUp'> | undefined;
}

interface ScopeItems {
  readonly scope: string;
  /** All that earlier versions kept of the scope, by kind and id. */
  readonly items: ReadonlyMap<string, ItemRecord>;
  /** What has to be brought over now. */
  readonly waiting: readonly ItemRecord[];
  /** Steps that an earlier version of the app had finished. */
  readonly done: ReadonlySet<string>;
}

/** How much is written as one. */
const batchLength = 100;

/** Brings over what one scope kept in earlier versions: the steps of it, and how far they are. */
export class ScopeMigration implements ScopeItems {
  readonly scope: string;
  readonly items: ReadonlyMap<string, ItemRecord>;
  readonly waiting: readonly ItemRecord[];
  readonly done: ReadonlySet<string>;
  readonly parts: MigrationParts;
  /** What couldn't be brought over, and why. */
  readonly quarantine: JsonObject[] = [];
  readonly entries = new Map<string, RecordEntity>();
  /** Signs that were computed on the way, by the ids of their entries. */
  readonly signs = new Map<string, SignResult>();
  /** Not written yet, by their ids. */
  #made = new Map<string, RecordEntity>();
  #commits: RecordCommit[] = [];
  #quiet: RecordEntity[] = [];

  constructor(parts: MigrationParts, { scope, items, waiting, done }: ScopeItems) {
    this.parts = parts;
    this.scope = scope;
    this.items = items;
    this.waiting = waiting;
    this.done = done;
  }

  /** Whether only this device has the item; the rest of an account is at the server. */
  isOwn = ({ dirty }: Pick<ItemRecord, 'dirty'>): boolean => this.scope === guestScope || dirty;

  record(id: string): RecordEntity | undefined {
    const { store } = this.parts.repository;
    return this.#made.get(id) ?? store.loadedRecordInScope(this.scope, id);
  }

  /** Keeps records that the server is told of. */
  commit({ step, followUp, ...change }: MigrationStep): void {
    const commandOf = ({ command, payload, baseRevision }: Omit<MigrationStep, 'records'>) => ({
      command,
      payload,
      baseRevision,
    });
    this.#commits.push({
      records: change.records,
      command: {
        ...commandOf({ step, ...change }),
        operationId: migrationId(this.scope, step),
      },
      followUps: followUp && [
        { ...commandOf(followUp), operationId: migrationId(this.scope, followUp.step) },
      ],
    });
    this.#note(change.records);
  }

  /** Keeps records that the server has, or that are of no use to it. */
  keep(records: readonly RecordEntity[]): void {
    this.#quiet.push(...records);
    this.#note(records);
  }

  #note(records: readonly RecordEntity[]): void {
    for (const record of records) {
      this.#made.set(record.id, record);
      const { signId } = record.payload;
      if (record.kind !== 'entry' || typeof signId !== 'string') continue;
      // A conversation may have an entry of its own for the same sign.
      const known = this.entries.get(signId);
      if (!known || known.id === record.id) this.entries.set(signId, record);
    }
  }

  /** Writes what has come together. */
  async flush(): Promise<void> {
    const { store } = this.parts.repository;
    const [quiet, commits] = [this.#quiet, this.#commits];
    this.#quiet = [];
    this.#commits = [];
    if (quiet.length > 0) await store.writeRecords(this.scope, ({ put }) => put(quiet));
    if (commits.length > 0) await store.commitAll(this.scope, commits);
    this.#made = new Map();
  }

  /** An item that makes no sense is put aside. Where nothing can be kept, the scope has to wait. */
  async step(kind: string, id: unknown, work: () => void | Promise<void>): Promise<void> {
    try {
      await work();
    } catch (error) {
      if (error instanceof StoreError) throw error;
      if (error instanceof PhotoStoreException && error.message !== 'unsupported image')
        throw error;
      this.setAside(kind, id, String(error));
    }
    if (this.#commits.length + this.#quiet.length >= batchLength) await this.flush();
  }

  setAside(kind: string, id: unknown, error: string): void {
    this.quarantine.push({ kind, id, error });
  }

  /** The entry of a sign; one that nothing else is known of gets an empty one. */
  entryFor(signId: string, item: Pick<ItemRecord, 'dirty' | 'updatedAt'>): RecordEntity {
    const inputFingerprint = canonicalJsonSha256({ legacyId: signId, unresolved: true });
    const id = uuidV5(canonicalJson([signId, inputFingerprint]));
    const known = this.entries.get(signId) ?? this.record(id);
    if (known) return known;
    const payload = {
      readingRecordId: signId,
      inputFingerprint,
      signId,
      title: '',
      displayDate: instantText(item.updatedAt).slice(0, 10),
      timezone: 'UTC',
      aiPolicy: 'conversation_only',
      memoryEnabled: false,
      signShelfHidden: false,
    };
    const entry = newRecordEntity({ id, kind: 'entry', payload }, item.updatedAt);
    if (!this.isOwn(item)) this.keep([entry]);
    else
      this.commit({
        step: `orphan:${signId}`,
        command: 'create_entry',
        records: [entry],
        payload: { id, ...payload },
      });
    return entry;
  }
}
