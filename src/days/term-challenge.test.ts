/*
 * Checks how seals count towards a term challenge, how its phase and remaining days move with the
 * clock, and which challenge a link or a moment finds. The progress tests write Shanghai clock
 * times; `progressAt` turns them into instants and into plain objects that stand in for the
 * services. The counting itself is the real `termChallengeProgress`.
 */
import { beforeAll, expect, test } from 'vitest';
import type { DayPolicy } from '#calendar/pillars.ts';
import { ensureTimeZoneDatabase } from '#calendar/time-zones.ts';
import type { ReadingServices } from './day-index.ts';
import { challengeForTermLink, currentTermChallenge } from './term-challenge.ts';
import {
  type TermChallengeProgress,
  termChallengeProgress,
  totalSeals,
} from './term-challenge-progress.ts';

// The tests count days in Asia/Shanghai while the device says UTC, so this runs before them.
beforeAll(ensureTimeZoneDatabase);

interface Cast {
  readonly cast: string;
  /** When each of its actions was sealed. */
  readonly sealed: readonly string[];
}

interface Given {
  readonly casts?: readonly Cast[];
  readonly zone?: string;
  readonly dayPolicy?: DayPolicy;
  readonly without?: string;
}

/**
 * With its offset fixed at 0, the days of Shanghai can only come from the stored home zone.
 */
const device = { id: 'UTC', offsetMinutesAt: () => 0, abbreviationAt: () => 'UTC' };

/** In Shanghai, where 立冬 of 2026 runs from 7 November, 17:52, to 22 November, 15:23. */
function progressAt(now: string, given: Given = {}): TermChallengeProgress {
  const { casts = [], zone = 'Asia/Shanghai', dayPolicy = 'civil_00', without } = given;
  // The offset stays +08:00 even if `zone` is given as another.
  const timeOf = (clock: string) => Date.parse(`${clock}+08:00`);
  // Ids hold places: action 2 of `sign-1` finds its time at `casts[1].sealed[2]`, once `slice(5)`
  // has cut off the prefix.
  const signs = casts.map(({ cast, sealed }, place) => ({
    id: `sign-${place}`,
    input: { instantMs: timeOf(cast) },
    content: { actions: sealed.map((_, action) => ({ id: `${action}` })) },
  }));
  // Just the two methods that the progress calls on the readings, hence the cast through `unknown`
  // below.
  const current = {
    ownSignsSince: (sinceMs: number) => signs.filter(({ input }) => input.instantMs >= sinceMs),
    completedActions: ({ id, content }: (typeof signs)[number]) =>
      content.actions.map((action) => ({
        action,
        completedAtMs: timeOf(casts[Number(id.slice(5))]!.sealed[Number(action.id)]!),
      })),
  };
  const services = {
    readings: { current },
    settings: { dayPolicy, storedHomeTimezone: zone },
    platform: { zone: device },
  } as unknown as ReadingServices;
  const challenge = { termYear: 2026, termIndex: 18 };
  return termChallengeProgress(services, challenge, timeOf(now), without ? { without } : {});
}

const threeOn = (day: number): Cast => {
  const date = `2026-11-${String(day).padStart(2, '0')}`;
  return { cast: `${date}T08:00`, sealed: ['09', '10', '11'].map((hour) => `${date}T${hour}:00`) };
};

// The first nine seals all fall in the first pentad, so the total is reached but nothing is
// complete. The pentads then go from 9, 1, 0 to 9, 1, 1, and the seal that fills the last one
// gives the time.
test('nine seals complete a term only with one in each pentad', () => {
  const early = [8, 9, 10].map(threeOn);
  const middle = { cast: '2026-11-13T08:00', sealed: ['2026-11-13T09:00'] };
  const late = { cast: '2026-11-22T08:00', sealed: ['2026-11-22T09:00'] };
  const at = (casts: readonly Cast[]) => progressAt('2026-11-22T12:00', { casts });
  expect(totalSeals(at(early))).toBe(9);
  expect(at([...early, middle]).completedAtMs).toBeUndefined();
  expect(at([...early, middle, late]).completedAtMs).toBe(Date.parse('2026-11-22T09:00+08:00'));
});

// The term starts at 17:52 and the next at 15:23, so the first sign is 12 minutes early and the
// third seal 37 minutes late. In the last case two signs share a day that takes three seals of
// their six.
test.each<[string, Cast[], number]>([
  ['cast before the term began', [{ cast: '2026-11-07T17:40', sealed: ['2026-11-08T09:00'] }], 0],
  ['cast on the day of its start', [{ cast: '2026-11-07T18:00', sealed: ['2026-11-08T09:00'] }], 1],
  ['sealed after the next began', [{ cast: '2026-11-22T08:00', sealed: ['2026-11-22T16:00'] }], 0],
  ['six on one day', [threeOn(8), threeOn(8)], 3],
])('%s', (_, casts, total) => {
  expect(totalSeals(progressAt('2026-11-23T12:00', { casts }))).toBe(total);
});

test('the seal that is one too many for its day is the last that was set', () => {
  // Set on the 15th, this seal still belongs to the 8th, the day of its sign, which already has
  // three. At 09:00 on the 18th the pentads stand at 6, 3, 1, which completes the term.
  const late = { cast: '2026-11-08T07:00', sealed: ['2026-11-15T09:00'] };
  const casts = [late, threeOn(8), ...[9, 13, 18].map(threeOn)];
  const { completedAtMs } = progressAt('2026-11-20T12:00', { casts });
  expect(completedAtMs).toBe(Date.parse('2026-11-18T09:00+08:00'));
});

test('what an action added is told by counting without it', () => {
  const casts = [threeOn(8), threeOn(8)];
  const without = (key: string) =>
    totalSeals(progressAt('2026-11-09T12:00', { casts, without: key }));
  // Five seals remain on that day and three still count, so the action had added nothing; with a
  // single sign the total falls to two.
  expect(without('sign-0:0')).toBe(3);
  expect(
    totalSeals(progressAt('2026-11-09T12:00', { casts: [threeOn(8)], without: 'sign-0:0' })),
  ).toBe(2);
});

// The last pentad has six days here, as it also takes 22 November, when the next term begins at
// 15:23.
test('each day of the term belongs to one pentad, also where the term ends late', () => {
  const keysOf = ({ days }: TermChallengeProgress) =>
    days.map((ofPentad) => [ofPentad[0]!.key.slice(5), ofPentad.at(-1)!.key.slice(5)]);
  expect(keysOf(progressAt('2026-11-09T12:00'))).toEqual([
    ['11-07', '11-11'],
    ['11-12', '11-16'],
    ['11-17', '11-22'],
  ]);
  // Where days begin at 23:00, a cast at 23:30 on the 8th counts for the 9th.
  const late = { casts: [{ cast: '2026-11-08T23:30', sealed: ['2026-11-09T09:00'] }] };
  const { days } = progressAt('2026-11-09T12:00', { ...late, dayPolicy: 'zi_23' });
  expect(days[0]!.filter(({ seals }) => seals > 0).map(({ key }) => key)).toEqual(['2026-11-09']);
});

// 31 October at 17:00 is still 52 minutes more than a week ahead, hence not yet upcoming. The days
// left compare dates and stop at 0, so they are 0 from the morning of the 7th, before the term
// starts.
test.each([
  ['2026-10-31T17:00', 'before', 7],
  ['2026-11-03T09:00', 'upcoming', 4],
  ['2026-11-07T12:00', 'upcoming', 0],
  ['2026-11-07T17:53', 'active', 0],
  ['2026-11-22T15:24', 'over', 0],
])('at %s the term is %s', (now, phase, dayIndex) => {
  expect(progressAt(now)).toMatchObject({ phase, dayIndex });
});

// On 30 December the 2026 run of term 19 is over but nearer than that of 2027. Term 2 finds no
// challenge and gives undefined.
test('a link to a term means its current challenge, else the nearest', () => {
  const yearFor = (term: number, date: string) =>
    challengeForTermLink(term, Date.parse(date))?.termYear;
  expect(yearFor(19, '2026-12-30')).toBe(2026);
  expect(yearFor(19, '2027-09-01')).toBe(2027);
  expect(yearFor(2, '2027-09-01')).toBeUndefined();
  expect(currentTermChallenge(Date.parse('2026-12-25'))).toEqual({ termYear: 2026, termIndex: 21 });
});
