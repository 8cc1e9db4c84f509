/*
 * Gathers the notes and photos of many signs into flat lists, the latest first. Entries keep their
 * sign beside them, and a time that serves as the sort key.
 */
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { SignPhotoRef } from '#store/photos/photo-ref.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';

export interface ShelfNoteEntry {
  readonly text: string;
  readonly sign: SignResult;
  readonly timeMs: number;
}

export interface ShelfPhotoEntry {
  readonly photo: SignPhotoRef;
  readonly sign: SignResult;
  readonly timeMs: number;
}

/**
 * Sorts a copy; entries with equal times keep the order of their signs.
 */
const latestFirst = <Entry extends { readonly timeMs: number }>(entries: readonly Entry[]) =>
  entries.toSorted((a, b) => b.timeMs - a.timeMs);

/** All notes, by the time of the cast that they stand with. */
export function shelfNoteEntries(
  readings: ScopeReadings,
  signs: readonly SignResult[] = readings.shelfSignsOrSamples,
): readonly ShelfNoteEntry[] {
  const entries = signs.map((sign) => {
    const text = readings.entryNoteBody(sign.id).trim();
    return { text, sign, timeMs: sign.input.instantMs };
  });
  // Texts are already trimmed here, so a note of mere spaces drops out as well.
  return latestFirst(entries.filter(({ text }) => text !== ''));
}

/** All photos, by the time when they were taken in. */
export function shelfPhotoEntries(
  readings: ScopeReadings,
  signs: readonly SignResult[] = readings.shelfSignsOrSamples,
): readonly ShelfPhotoEntry[] {
  const entries = signs.flatMap((sign) =>
    readings.signPhotoRefs(sign.id).map((photo) => {
      // A photo without a time of its own stands at the instant of its sign's cast.
      return { photo, sign, timeMs: photo.createdAt ?? sign.input.instantMs };
    }),
  );
  return latestFirst(entries);
}
