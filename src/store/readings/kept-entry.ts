import { type JsonObject, objectIn } from '#base/json.ts';
import type { DeviceZone } from '#calendar/zone-clock.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import { glanceAt } from '../records/late-payload.ts';
import { isPurged, type RecordEntity } from '../records/record-entity.ts';
import { readAs } from '../records/record-kinds.ts';
import type { EarlierRecords, RecordMap } from '../records/scope-records.ts';
import type { ChildrenByEntry } from './entry-children.ts';

export interface EntryGround {
  readonly records: RecordMap;
  readonly children: ChildrenByEntry;
  readonly device: DeviceZone;
}

export const isKept = (record: RecordEntity): boolean =>
  record.kind === 'entry' && readAs('entry', record).signId !== undefined && !isPurged(record);

/** Every kept entry has one. */
export const signIdOf = (entry: RecordEntity): string => readAs('entry', entry).signId!;

/** What an entry tells, read once: thousands are asked for the same with each change of one. */
export class KeptEntry {
  readonly entry: RecordEntity;
  readonly signId: string;
  /** Of several entries of a sign, the one with the highest is meant. */
  readonly rank: number;
  readonly isOnShelf: boolean;
  readonly #ground: EntryGround;
  readonly #snapshotId: string | undefined;
  #snapshot: { readonly record: RecordEntity | undefined } | undefined;
  #instant: { readonly ms: number | undefined } | undefined;

  constructor(entry: RecordEntity, ground: EntryGround) {
    const { signId, signSnapshotId, signShelfHidden, legacyIdentityAmbiguous } = readAs(
      'entry',
      entry,
    );
    const isActive = entry.lifecycle === 'active';
    this.entry = entry;
    this.signId = signId!;
    this.rank =
      (isActive ? 4 : 0) +
      (signSnapshotId === undefined ? 0 : 2) +
      (legacyIdentityAmbiguous ? 0 : 1);
    this.isOnShelf = isActive && !signShelfHidden;
    this.#ground = ground;
    this.#snapshotId = signSnapshotId;
  }

  /** The frozen sign. */
  get snapshot(): RecordEntity | undefined {
    this.#snapshot ??= { record: signSnapshotOf(this.#ground, this.entry) };
    return this.#snapshot.record;
  }

  /** The request as it was stored. */
  get input(): JsonObject | undefined {
    return this.snapshot && objectIn(glanceAt(this.snapshot).input);
  }

  /** When it was cast. A stored request tells its time uncomputed. */
  get instantMs(): number | undefined {
    this.#instant ??= { ms: this.input && instantOfRequest(this.input, this.#ground.device) };
    return this.#instant.ms;
  }

  /** Whether it tells the same after these records have changed. */
  outlives(earlier: EarlierRecords): boolean {
    if (earlier.has(this.entry.id)) return false;
    if (!this.#snapshot) return true;
    const id = this.#snapshot.record?.id;
    return id !== undefined && id === this.#snapshotId && !earlier.has(id);
  }
}

export const bestFirst = (a: KeptEntry, b: KeptEntry): number =>
  b.rank - a.rank || b.entry.createdAt - a.entry.createdAt;

const hasInput = (record: RecordEntity | undefined) =>
  record !== undefined && objectIn(glanceAt(record).input) !== undefined;

/** The frozen sign of an entry. */
export function signSnapshotOf(
  { records, children }: Pick<EntryGround, 'records' | 'children'>,
  entry: RecordEntity,
): RecordEntity | undefined {
  const named = records.get(readAs('entry', entry).signSnapshotId ?? '');
  if (hasInput(named)) return named;
  return children.of(entry.id).find((child) => child.kind === 'sign_snapshot' && hasInput(child));
}

function instantOfRequest(input: JsonObject, device: DeviceZone): number | undefined {
  const { instant } = input;
  // Such texts are read here some fifty times faster than the whole request.
  if (typeof instant === 'string' && instant.endsWith('Z')) {
    const instantMs = Date.parse(instant);
    if (!Number.isNaN(instantMs)) return instantMs;
  }
  try {
    return SignEngine.fromJson(input, device).instantMs;
  } catch {
    return undefined;
  }
}
