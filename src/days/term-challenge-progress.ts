import {
  challengeSchedule,
  goal,
  perPentad,
  type TermChallenge,
} from '#backend/manifest/challenge-schedule.ts';
import { dayKeysInZone, homeTimeZoneOf } from '#calendar/day-keys.ts';
import {
  addDays,
  dayNumberOf,
  type GregorianDate,
  gregorianDateText,
} from '#calendar/gregorian.ts';
import { type PentadRange, splitTermIntoPentads } from '#calendar/pentads.ts';
import { localDateOfTerm, type SolarTermTime } from '#calendar/solar-terms.ts';
import { ZoneClock } from '#calendar/zone-clock.ts';
import {
  mostSealsADay,
  type ReadingServices,
  type SealedAction,
  sealedActionsOf,
} from './day-index.ts';
import {
  challengeTermPair,
  type TermChallengePhase,
  termChallengePhaseFor,
} from './term-challenge.ts';

export interface ChallengeDay {
  /** 2026-11-08 */
  readonly key: string;
  readonly date: GregorianDate;
  /** Those that count, three at most. */
  readonly seals: number;
}

/** How far the user has come with a challenge at some moment. */
export interface TermChallengeProgress {
  readonly challenge: TermChallenge;
  readonly phase: TermChallengePhase;
  readonly term: SolarTermTime;
  readonly pentads: readonly PentadRange[];
  /** The days of each pentad. The last one also has the day on which the next term begins. */
  readonly days: readonly (readonly ChallengeDay[])[];
  readonly todayKey: string;
  /** How many days are left before the one on which the term begins. */
  readonly dayIndex: number;
  /** When the seal was set that completed it. */
  readonly completedAtMs: number | undefined;
}

const sum = (numbers: readonly number[]): number =>
  numbers.reduce((total, each) => total + each, 0);

export const pentadSeals = ({ days }: TermChallengeProgress, pentad: number): number =>
  sum((days[pentad] ?? []).map(({ seals }) => seals));

export const totalSeals = ({ days }: TermChallengeProgress): number =>
  sum(days.flat().map(({ seals }) => seals));

export const pentadHasSeal = (progress: TermChallengeProgress, pentad: number): boolean =>
  pentadSeals(progress, pentad) >= perPentad;

/** An action of a sign, as one text. */
const actionKeyOf = ({ sign, action }: Pick<SealedAction, 'sign' | 'action'>): string =>
  `${sign.id}:${action.id}`;

/** With the days on which it begins and ends, and one more where days begin at 23:00. */
const longestTermDays = 18;

interface ProgressOptions {
  /** Counts as if this action had not been done. */
  readonly without?: string;
}

/** Days of the home time zone, which begin when the user says. */
export function termChallengeProgress(
  { readings, settings, platform: { zone } }: ReadingServices,
  challenge: TermChallenge,
  nowMs: number,
  { without }: ProgressOptions = {},
): TermChallengeProgress {
  const clock = new ZoneClock(homeTimeZoneOf(settings, zone), zone);
  const offsetAt = (instantMs: number) => clock.offsetMinutesAt(instantMs);
  const dayKeyAt = dayKeysInZone(clock.zoneId, settings.dayPolicy, zone);
  const [term, next] = challengeTermPair(challenge, offsetAt);
  const pentads = splitTermIntoPentads(term, next, offsetAt);

  const seals = readings.current
    .ownSignsSince(term.startMs)
    .filter(({ input }) => input.instantMs < next.startMs)
    .flatMap((sign) => sealedActionsOf(readings.current, sign))
    .filter((seal) => seal.timeMs < next.startMs && actionKeyOf(seal) !== without);
  const pentadOfDay = (key: string): number =>
    [2, 1].find((place) => key >= gregorianDateText(pentads[place]!.firstDate)) ?? 0;
  const { sealsByDay, completedAtMs } = countSeals(seals, { dayKeyAt, pentadOfDay });

  const [firstKey, lastKey] = [dayKeyAt(term.startMs), dayKeyAt(next.startMs - 1000)];
  const days = Array.from({ length: longestTermDays }, (_, index) => {
    const date = addDays(pentads[0]!.firstDate, index);
    const key = gregorianDateText(date);
    return { key, date, seals: sealsByDay.get(key) ?? 0 };
  }).filter(({ key }) => key >= firstKey && key <= lastKey);
  const termDay = dayNumberOf(localDateOfTerm(term));
  return {
    challenge,
    phase: termChallengePhaseFor(challenge, nowMs),
    term,
    pentads,
    days: pentads.map((_, place) => days.filter(({ key }) => pentadOfDay(key) === place)),
    todayKey: dayKeyAt(nowMs),
    dayIndex: Math.max(0, termDay - dayNumberOf(clock.localDate(nowMs))),
    completedAtMs,
  };
}

interface CountOptions {
  readonly dayKeyAt: (instantMs: number) => string;
  readonly pentadOfDay: (key: string) => number;
}

/** A seal belongs to the day of its sign, but seals count in the order in which they were set. */
function countSeals(seals: readonly SealedAction[], { dayKeyAt, pentadOfDay }: CountOptions) {
  const sealsByDay = new Map<string, number>();
  const byPentad = [0, 0, 0];
  let completedAtMs: number | undefined;
  const inOrder = seals.toSorted(
    (a, b) => a.timeMs - b.timeMs || (actionKeyOf(a) < actionKeyOf(b) ? -1 : 1),
  );
  for (const { sign, timeMs } of inOrder) {
    const day = dayKeyAt(sign.input.instantMs);
    const count = sealsByDay.get(day) ?? 0;
    if (count === mostSealsADay) continue;
    sealsByDay.set(day, count + 1);
    byPentad[pentadOfDay(day)]! += 1;
    if (sum(byPentad) >= goal && byPentad.every((ofPentad) => ofPentad >= perPentad))
      completedAtMs ??= timeMs;
  }
  return { sealsByDay, completedAtMs };
}

/** Of the challenges that run at the moment. */
export const activeTermChallengeProgress = (
  services: ReadingServices,
  nowMs: number,
  options?: ProgressOptions,
): readonly TermChallengeProgress[] =>
  challengeSchedule.value.active
    .filter((challenge) => termChallengePhaseFor(challenge, nowMs) === 'active')
    .map((challenge) => termChallengeProgress(services, challenge, nowMs, options));

/** Whatever was completed by now, in the order of its terms; also what is no longer offered. */
export const sealedTermChallenges = (
  services: ReadingServices,
  nowMs: number,
): readonly TermChallengeProgress[] =>
  challengeSchedule.value.all
    .filter((challenge) => ['active', 'over'].includes(termChallengePhaseFor(challenge, nowMs)))
    .map((challenge) => termChallengeProgress(services, challenge, nowMs))
    .filter(({ completedAtMs }) => completedAtMs !== undefined)
    .sort((a, b) => a.term.julianDay - b.term.julianDay);
