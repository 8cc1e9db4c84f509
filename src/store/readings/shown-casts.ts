import { type JsonObject, objectIn } from '#base/json.ts';
import type { DeviceZone } from '#calendar/zone-clock.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import { glanceAt } from '../records/late-payload.ts';
import type { RecordEntity } from '../records/record-entity.ts';
import { readAs } from '../records/record-kinds.ts';
import { type EntryIndex, signSnapshotOf } from './entry-index.ts';

export interface ShownCast {
  readonly entry: RecordEntity;
  readonly instantMs: number;
  /** The request as it was stored. */
  readonly input: JsonObject;
}

/** What stands on the shelf, the newest cast first. A stored request tells its time uncomputed. */
export function shownCastsOf(index: EntryIndex, device: DeviceZone): readonly ShownCast[] {
  const shown = index.list.entries.filter(
    (entry) => entry.lifecycle === 'active' && !readAs('entry', entry).signShelfHidden,
  );
  const casts = shown.flatMap((entry) => {
    const snapshot = signSnapshotOf(index, entry);
    const input = snapshot && objectIn(glanceAt(snapshot).input);
    const instantMs = input && instantOfRequest(input, device);
    return input && instantMs !== undefined ? [{ entry, instantMs, input }] : [];
  });
  return casts.sort((a, b) => b.instantMs - a.instantMs);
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
