/*
 * Places the scheduled challenges in time. A challenge lasts from the start of its solar term to
 * the start of the next one, both as Julian days, and its phase is read off that span. The two
 * lookups search the schedule's active list as it is at the call, so nothing is kept between
 * calls.
 */
import { challengeSchedule, type TermChallenge } from '#backend/manifest/challenge-schedule.ts';
import { julianDayOf } from '#calendar/julian-day.ts';
import {
  type OffsetAt,
  type SolarTermTime,
  shiftedTerm,
  solarTermOccurrence,
} from '#calendar/solar-terms.ts';
export function challengeTermPair(
  { termYear, termIndex }: TermChallenge,
  offsetAt?: OffsetAt,
): readonly [term: SolarTermTime, next: SolarTermTime] {
  const term = solarTermOccurrence(termYear, termIndex, 0, offsetAt);
  return [term, shiftedTerm(term, 1, 0, offsetAt)];
}

export type TermChallengePhase = 'before' | 'upcoming' | 'active' | 'over';

/**
 * In Julian days, fractions included: a term that begins at 100.5 is upcoming from 93.5 on.
 */
const upcomingDays = 7;

export function termChallengePhaseFor(
  challenge: TermChallenge,
  instantMs: number,
): TermChallengePhase {
  const [term, next] = challengeTermPair(challenge);
  const julianDay = julianDayOf(instantMs);
  // The later phase is tested first and owns the boundary, so at the very start of the next term
  // the challenge is already over.
  if (julianDay >= next.julianDay) return 'over';
  if (julianDay >= term.julianDay) return 'active';
  return julianDay >= term.julianDay - upcomingDays ? 'upcoming' : 'before';
}

const isCurrentChallenge = (challenge: TermChallenge, instantMs: number): boolean =>
  ['upcoming', 'active'].includes(termChallengePhaseFor(challenge, instantMs));

/** The one that runs, or begins within a week. */
export const currentTermChallenge = (instantMs: number): TermChallenge | undefined =>
  challengeSchedule.value.active.find((challenge) => isCurrentChallenge(challenge, instantMs));

/**
 * The challenge that a link to a term means, whose number counts from 1; of several the current
 * one, else the nearest.
 */
export function challengeForTermLink(
  termNumber: number,
  instantMs: number,
): TermChallenge | undefined {
  const julianDay = julianDayOf(instantMs);
  const daysAway = (challenge: TermChallenge): number => {
    const [term, next] = challengeTermPair(challenge);
    // Zero while the challenge runs. On day 97, a term from 100 to 115 gives max(3, -18, 0) = 3.
    return Math.max(term.julianDay - julianDay, julianDay - next.julianDay, 0);
  };
  // The index counts from 0, so link number 1 finds index 0. A number without a challenge leaves
  // the list empty and the result undefined.
  const ofTerm = challengeSchedule.value.active.filter(
    ({ termIndex }) => termIndex + 1 === termNumber,
  );
  const current = ofTerm.find((challenge) => isCurrentChallenge(challenge, instantMs));
  return current ?? ofTerm.toSorted((a, b) => daysAway(a) - daysAway(b))[0];
}
