/*
 * Gathers the signs on the shelf with their photos, notes and day index into one snapshot, and
 * reuses it while neither the readings' fingerprint nor the current day has changed. The cache
 * derives a key from both and calls the builder only when that key differs from the last.
 */
import { homeTimeZoneOf, localDayKey } from '#calendar/day-keys.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { groupSignsByDay, type ReadingServices, type SignDayIndex } from './day-index.ts';
import { readingsFingerprint } from './readings-fingerprint.ts';
import {
  type ShelfNoteEntry,
  type ShelfPhotoEntry,
  shelfNoteEntries,
  shelfPhotoEntries,
} from './shelf-entries.ts';

/** Everything that the user's own signs hold, without the examples. */
export interface ShelfSnapshot {
  readonly signs: readonly SignResult[];
  readonly photoEntries: readonly ShelfPhotoEntry[];
  readonly noteEntries: readonly ShelfNoteEntry[];
  readonly dayIndex: SignDayIndex;
}

export function buildShelfSnapshot(services: ReadingServices, nowMs: number): ShelfSnapshot {
  const { current } = services.readings;
  // This one list feeds the entries and the day index alike, so all parts of a snapshot cover the
  // same signs.
  const signs = current.shelfSignsWithoutExamples;
  return {
    signs,
    photoEntries: shelfPhotoEntries(current, signs),
    noteEntries: shelfNoteEntries(current, signs),
    dayIndex: groupSignsByDay(services, nowMs, { signs }),
  };
}

function todayKeyOf({ settings, platform: { zone } }: ReadingServices, nowMs: number): string {
  return localDayKey(nowMs, settings.dayPolicy, homeTimeZoneOf(settings, zone), zone);
}

/** Keeps the last snapshot for as long as it is still true. */
export class ShelfSnapshotCache {
  #known: { readonly key: string; readonly snapshot: ShelfSnapshot } | undefined;

  snapshotFor(services: ReadingServices, nowMs: number): ShelfSnapshot {
    // The time counts only by its day: two calls on one day with equal fingerprints share a key,
    // while the first call after the day turns builds anew.
    const key = `${readingsFingerprint(services.readings)}@${todayKeyOf(services, nowMs)}`;
    if (this.#known?.key !== key)
      this.#known = { key, snapshot: buildShelfSnapshot(services, nowMs) };
    // Callers get the identical object while the key holds, so they can compare by reference. Only
    // one snapshot is kept; returning to an earlier key builds it again.
    return this.#known.snapshot;
  }
}
