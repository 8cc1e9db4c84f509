/*
 * Checks how buildMeTimeline turns a small made-up activity into month groups, rows and counts.
 * Two signs cast a lunar month apart get seals, photos, a note and questions, with the lists
 * running from latest to earliest, the order the builder relies on. outline boils the result down
 * to a month key followed by one short string per row, so the order of months and rows can be
 * compared at once.
 */
import { expect, test } from 'vitest';
import { castingRequest } from '#signs/engine/casting-request.ts';
import { SignEngine } from '#signs/engine/sign-engine.ts';
import { noAskSummary } from '#store/confidant/ask-summaries.ts';
import { collectMeAskEntries, type MeActivity } from './asks.ts';
import { buildMeTimeline } from './timeline.ts';

const utc = { offsetMinutesAt: () => 0 };
const at = (clock: string) => Date.parse(`${clock}Z`);
const castAt = (clock: string) =>
  SignEngine.compute(castingRequest({ instantMs: at(clock), tzOffsetMinutes: 0 }));

// The fifth month, and the one after it.
const early = castAt('2026-06-20T08:00');
const late = castAt('2026-07-20T08:00');

/**
 * timeMs is the time of the photo, not of the cast: the photos of the June sign are from July, and
 * still belong to the month of the sign.
 */
const photo = (sign: typeof early, clock: string) => ({
  photo: { storedPath: clock },
  sign,
  timeMs: at(clock),
});
const seal = (sign: typeof early, clock: string) => ({
  sign,
  action: sign.content.actions[0]!,
  timeMs: at(clock),
});

/**
 * The early sign goes in with 0 questions, and the first test expects no ask row for it.
 */
const summaries = new Map(
  [early, late].map(({ id }) => [
    id,
    { ...noAskSummary(id), questionCount: id === late.id ? 4 : 0 },
  ]),
);

const activity: MeActivity = {
  signs: [late, early],
  photoEntries: [
    photo(early, '2026-07-22T09:00'),
    photo(early, '2026-07-21T23:59'),
    photo(early, '2026-07-21T01:00'),
  ],
  noteEntries: [{ sign: late, text: 'Rain', timeMs: late.input.instantMs }],
  dayIndex: {
    todayKey: '',
    signsByDay: new Map(),
    sealedActions: [seal(early, '2026-07-23T00:00'), seal(early, '2026-06-21T00:00')],
    sealsByDay: new Map(),
    sealsByLunarMonth: new Map([['2026-5', 2]]),
  },
  challengeProgress: undefined,
  askEntries: collectMeAskEntries(summaries, [late, early]),
};

const outline = (options?: Parameters<typeof buildMeTimeline>[2]) =>
  buildMeTimeline(activity, utc, options).map(({ key, rows }) => [
    key,
    ...rows.map((row) =>
      row.kind === 'seal'
        ? `${row.sealedActions.length} seals`
        : row.kind === 'photo'
          ? `${row.photoEntries.length} photos`
          : row.kind === 'note'
            ? row.noteEntry.text
            : `${row.askEntry.questionCount} questions`,
    ),
  ]);

test('one row has the seals of a sign, and one its photos of a day, by the month of the sign', () => {
  // The month of the June sign comes first because its newest seal, of 23 July, is later than the
  // note of 20 July. The photos of 21 July at 01:00 and 23:59 share a row, while the one of 22
  // July has its own.
  expect(outline()).toEqual([
    ['2026-5', '2 seals', '1 photos', '2 photos'],
    ['2026-6', 'Rain', '4 questions'],
  ]);
});

test('a filter and a limit leave out rows, but a month still counts all that it has', () => {
  // The three photos are of one sign, so they pass the limit on groups together, split into two
  // day rows, and the final cut leaves the newer row with its single photo.
  expect(outline({ filter: 'photo', limit: 1 })).toEqual([['2026-5', '1 photos']]);
  // With a limit of 1 just the seal row is left, yet the three photos of its month are counted.
  const [month] = buildMeTimeline(activity, utc, { limit: 1 });
  expect(month!.counts).toEqual({ seal: 2, photo: 3, note: 0, ask: 0 });
});
