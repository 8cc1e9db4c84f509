import { challengeIdText } from '#backend/manifest/challenge-schedule.ts';
import { dayStamp } from '#calendar/day-keys.ts';
import { readingsFingerprint } from '#services/readings-fingerprint.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { groupSignsByDay, type ReadingServices, type SignDayIndex } from './day-index.ts';
import {
  type ShelfNoteEntry,
  type ShelfPhotoEntry,
  shelfNoteEntries,
  shelfPhotoEntries,
} from './shelf-entries.ts';
import { currentTermChallenge, termChallengePhaseFor } from './term-challenge.ts';
import { type TermChallengeProgress, termChallengeProgress } from './term-challenge-progress.ts';

/** Everything that the user's own signs hold, without the examples. */
export interface ShelfSnapshot {
  readonly signs: readonly SignResult[];
  readonly photoEntries: readonly ShelfPhotoEntry[];
  readonly noteEntries: readonly ShelfNoteEntry[];
  readonly dayIndex: SignDayIndex;
  /** Of the challenge that runs, or begins within a week. */
  readonly challengeProgress: TermChallengeProgress | undefined;
}

function buildShelfSnapshot(services: ReadingServices, nowMs: number): ShelfSnapshot {
  const { current } = services.readings;
  const signs = current.shelfSignsWithoutExamples;
  const challenge = currentTermChallenge(nowMs);
  return {
    signs,
    photoEntries: shelfPhotoEntries(current, signs),
    noteEntries: shelfNoteEntries(current, signs),
    dayIndex: groupSignsByDay(services, nowMs, { signs }),
    challengeProgress: challenge && termChallengeProgress(services, challenge, nowMs),
  };
}

/** While it stays the same, the clock alone changes nothing in a snapshot. */
export function snapshotMoment(
  { settings, platform: { zone } }: ReadingServices,
  nowMs: number,
): string {
  const challenge = currentTermChallenge(nowMs);
  const phase =
    challenge && `${challengeIdText(challenge)} ${termChallengePhaseFor(challenge, nowMs)}`;
  return `${dayStamp(settings, nowMs, zone)} ${phase}`;
}

/** Keeps the last snapshot for as long as it is still true. */
export class ShelfSnapshotCache {
  #known: { readonly key: string; readonly snapshot: ShelfSnapshot } | undefined;

  snapshotFor(services: ReadingServices, nowMs: number): ShelfSnapshot {
    const key = `${readingsFingerprint(services.readings)}@${snapshotMoment(services, nowMs)}`;
    if (this.#known?.key !== key)
      this.#known = { key, snapshot: buildShelfSnapshot(services, nowMs) };
    return this.#known.snapshot;
  }
}
