import { julianDayOf } from '#calendar/julian-day.ts';
import {
  type OffsetAt,
  type SolarTermTime,
  shiftedTerm,
  solarTermOccurrence,
} from '#calendar/solar-terms.ts';
import type { TermChallenge } from '#services/challenge-args.ts';

/** The seals that it takes in all, and in each of the term's pentads. */
export const goal = 9;
export const perPentad = 1;

export const termChallengeSchedule: readonly TermChallenge[] = [
  { termYear: 2026, termIndex: 18 },
  { termYear: 2026, termIndex: 21 },
  { termYear: 2027, termIndex: 0 },
  { termYear: 2027, termIndex: 3 },
  { termYear: 2027, termIndex: 6 },
  { termYear: 2027, termIndex: 9 },
  { termYear: 2027, termIndex: 12 },
  { termYear: 2027, termIndex: 15 },
  { termYear: 2027, termIndex: 18 },
];

/** 2026-18 */
export const challengeIdText = ({ termYear, termIndex }: TermChallenge): string =>
  `${termYear}-${termIndex}`;

/** The challenge's term, and the one whose start ends it. */
export function challengeTermPair(
  { termYear, termIndex }: TermChallenge,
  offsetAt?: OffsetAt,
): readonly [term: SolarTermTime, next: SolarTermTime] {
  const term = solarTermOccurrence(termYear, termIndex, 0, offsetAt);
  return [term, shiftedTerm(term, 1, 0, offsetAt)];
}

export type TermChallengePhase = 'before' | 'upcoming' | 'active' | 'over';

const upcomingDays = 7;

export function termChallengePhaseFor(
  challenge: TermChallenge,
  instantMs: number,
): TermChallengePhase {
  const [term, next] = challengeTermPair(challenge);
  const julianDay = julianDayOf(instantMs);
  if (julianDay >= next.julianDay) return 'over';
  if (julianDay >= term.julianDay) return 'active';
  return julianDay >= term.julianDay - upcomingDays ? 'upcoming' : 'before';
}

export const isCurrentChallenge = (challenge: TermChallenge, instantMs: number): boolean =>
  ['upcoming', 'active'].includes(termChallengePhaseFor(challenge, instantMs));

/** The one that runs, or begins within a week. */
export const currentTermChallenge = (instantMs: number): TermChallenge | undefined =>
  termChallengeSchedule.find((challenge) => isCurrentChallenge(challenge, instantMs));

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
    return Math.max(term.julianDay - julianDay, julianDay - next.julianDay, 0);
  };
  const ofTerm = termChallengeSchedule.filter(({ termIndex }) => termIndex + 1 === termNumber);
  const current = ofTerm.find((challenge) => isCurrentChallenge(challenge, instantMs));
  return current ?? ofTerm.toSorted((a, b) => daysAway(a) - daysAway(b))[0];
}
