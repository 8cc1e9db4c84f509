/*
 * Runs planReminders at fixed moments of 2026 and compares the times, texts and ids that it plans.
 * planIn2026 turns a local time in a named zone into an instant and fills in defaults, so each
 * case states only what matters to it; timesOf reduces the result to its times. The time zone
 * database is loaded before the first case, since local times and offsets are worked out by zone.
 */
import { beforeAll, expect, test } from 'vitest';
import type { ManifestNotice } from '#backend/manifest/notices.ts';
import { readingOn } from '#calendar/clock-reading.ts';
import { ensureTimeZoneDatabase } from '#calendar/time-zones.ts';
import { ZoneClock } from '#calendar/zone-clock.ts';
import { textInNode } from '#l10n/build/text-in-node.ts';
import { type PlanRequest, planReminders } from './plan-reminders.ts';
import type { ReminderPrefs } from './reminder-prefs.ts';
import { eventEndingBody } from './reminder-texts.ts';

beforeAll(ensureTimeZoneDatabase);

/**
 * ZoneClock asks for a device zone as well; one with a constant offset keeps the zone of the
 * machine that runs the tests out of the results.
 */
const noDevice = { id: '', offsetMinutesAt: () => 0, abbreviationAt: () => '' };

interface Situation extends Partial<Pick<PlanRequest, 'text' | 'notices'>> {
  readonly zoneId?: string;
  readonly at: readonly [month: number, day: number, hour: number, minute?: number];
  /**
   * Real hours added to the instant. They reach the second pass of an hour that the clock shows
   * twice: in Berlin on 25 October, 2:10 plus one hour is 2:10 again. The first 2:30 is past by
   * then, so the next card is that of the 26th.
   */
  readonly hoursLater?: number;
  readonly prefs?: Partial<ReminderPrefs>;
  /** The day's card is there. */
  readonly hasCast?: boolean;
}

/**
 * `more` is spread before `prefs`, so given texts or notices replace the defaults, whereas
 * preferences are merged one by one over theirs.
 */
function planIn2026({ zoneId = 'Asia/Shanghai', at, hoursLater = 0, hasCast, ...more }: Situation) {
  const clock = new ZoneClock(zoneId, noDevice);
  const [month, day, hour, minute] = at;
  const then = clock.fromLocal(readingOn({ year: 2026, month, day }, hour, minute));
  const nowMs = then + hoursLater * 3_600_000;
  return planReminders({
    text: textInNode('en'),
    nowMs,
    device: {
      id: zoneId,
      offsetMinutesAt: (instantMs) => clock.offsetMinutesAt(instantMs),
      abbreviationAt: () => '',
    },
    notices: [],
    // Comparing the day of the month is enough, since the cards of one plan span 15 days and no
    // number comes twice.
    skipDay: (instantMs) => hasCast === true && clock.localDate(instantMs).day === day,
    ...more,
    prefs: {
      daily: true,
      dailyMinutes: 480,
      term: true,
      event: true,
      nightQuiet: true,
      ...more.prefs,
    },
  });
}

const timesOf = (situation: Situation) => planIn2026(situation).planned.map(({ when }) => when);

/**
 * The id defaults to the first day, which is why a case can expect '2026-03-18' as an inboxId.
 */
const event = (from: string, to: string, id = from): ManifestNotice => ({
  ...{ id, kind: 'event', from, to },
  ...{ title: 'Spring walk', body: 'Come along', important: false },
});

test('two weeks of cards, and the solar terms among them', () => {
  const { planned, termToday } = planIn2026({ at: [3, 16, 9] });
  expect(termToday).toBeUndefined();
  // Cards are drawn up for 15 to 29 March. At 9:00 on the 16th the first two are past, which
  // leaves 13.
  const days = Array.from({ length: 13 }, (_, place) => `2026-03-${17 + place}T08:00`);
  // The equinox begins at 22:46, within the quiet hours, so it moves to 07:30 of its own day and
  // takes the place of that day’s card.
  days[3] = '2026-03-20T07:30';
  expect(planned.map(({ when }) => when)).toEqual([...days, '2026-04-05T07:30']);
  // Ids are sums: 1_000_000_000 + 2026 * 10_000 + 3 * 100 + 19 for the card, and 1_100_000_001 +
  // 2026 * 100 + 3 for the term, whose index is 3.
  expect(planned.slice(2, 4)).toEqual([
    {
      id: 1_020_260_319,
      kind: 'daily',
      when: '2026-03-19T08:00',
      until: '2026-03-19T21:00',
      title: 'Tessavel',
      body: 'Turn the dial and cast today’s card.',
      deepLink: 'tessavel://dial',
    },
    {
      id: 1_100_202_604,
      kind: 'term',
      when: '2026-03-20T07:30',
      until: '2026-03-20T21:00',
      title: 'Tessavel\u00a0· Spring Equinox',
      body: expect.stringMatching(/^Today is Spring Equinox: .+\. The Library/),
      deepLink: 'tessavel://atlas/term/4?section=pentads',
      inboxId: 'term:2026-4',
    },
  ]);
});

const daily: Partial<ReminderPrefs> = { term: false, event: false };

// A dailyMinutes of 1290 is 21:30, which the quiet hours move to 07:30 on the next day. At 6:00 on
// the 16th the card of the 15th is therefore still ahead, while at 9:00 it is gone and the list
// starts with the 17th.
test.each<[string, Situation, readonly string[]]>([
  ['today’s card is still to come', { at: [3, 16, 7], prefs: daily }, ['03-16T08:00', '03-17T08']],
  ['today’s card is there', { at: [3, 16, 7], prefs: daily, hasCast: true }, ['03-17T08:00']],
  [
    'an evening reminder comes after the night',
    { at: [3, 16, 9], prefs: { ...daily, dailyMinutes: 1290 } },
    ['03-17T07:30', '03-18T07:30'],
  ],
  [
    'yesterday’s is not lost in the morning',
    { at: [3, 16, 6], prefs: { ...daily, dailyMinutes: 1290 } },
    ['03-16T07:30', '03-17T07:30'],
  ],
  [
    'without quiet hours it comes in the evening',
    { at: [3, 16, 9], prefs: { ...daily, dailyMinutes: 1290, nightQuiet: false } },
    ['03-16T21:30', '03-17T21:30'],
  ],
  [
    'a term that begins at night comes in the morning before',
    { at: [3, 20, 7], prefs: { daily: false } },
    ['03-20T07:30', '04-05T07:30'],
  ],
  [
    'or when it begins',
    { at: [3, 20, 8], prefs: { daily: false, nightQuiet: false } },
    ['03-20T22:46', '04-05T02:'],
  ],
  [
    'clocks going forward change nothing',
    { zoneId: 'Europe/Berlin', at: [3, 28, 12], prefs: daily },
    ['03-29T08:00', '03-30T08:00'],
  ],
  [
    'what has come is not planned again when the clock goes back before it',
    {
      ...{ zoneId: 'Europe/Berlin', at: [10, 25, 2, 10], hoursLater: 1 },
      prefs: { ...daily, dailyMinutes: 150, nightQuiet: false },
    },
    ['10-26T02:30'],
  ],
])('%s', (_, situation, times) => {
  // Only as many times as a case names are compared, and each as a part of the whole, so
  // '03-17T08' matches 08:00.
  expect(timesOf(situation).slice(0, times.length)).toEqual(
    times.map((time) => expect.stringContaining(`2026-${time}`)),
  );
});

// An end on 26 March gives a second reminder on the 23rd. From the 18th to the 21st, that day
// would be the first day itself, so one remains. 16 May lies 61 days after 16 March, beyond the 60
// that are looked at. Of two events on one day, the one listed first wins.
test.each<[string, readonly ManifestNotice[], readonly string[]]>([
  [
    'on its first day and three days before its last',
    [event('2026-03-18', '2026-03-26')],
    ['2026-03-18T09:00', '2026-03-23T09:00'],
  ],
  ['once if it is short', [event('2026-03-18', '2026-03-21')], ['2026-03-18T09:00']],
  ['before its end if it runs', [event('2026-03-09', '2026-03-26')], ['2026-03-23T09:00']],
  ['not if it is far off', [event('2026-05-16', '2026-06-30')], []],
  [
    'the first of two',
    [event('2026-03-18', '2026-03-19', 'a'), event('2026-03-18', '2026-03-18', 'b')],
    ['2026-03-18T09:00'],
  ],
])('an event comes %s', (_, notices, times) => {
  // Terms and cards are off, or their times would stand among those of the events.
  const prefs = { daily: false, term: false };
  const { planned } = planIn2026({ at: [3, 16, 9], notices, prefs });
  expect(planned.map(({ when }) => when)).toEqual(times);
  // Only the first case plans both reminders of one event: the first carries the notice’s own
  // body, the second counts the days that are left.
  if (times.length === 2)
    expect(planned).toMatchObject([
      { title: 'Tessavel\u00a0· Spring walk', body: 'Come along', inboxId: '2026-03-18' },
      { body: '3 days left. Ends Mar\u00a026.', deepLink: 'tessavel://dial' },
    ]);
});

test.each([
  ['de', 'Noch 3 Tage. Ende am 22.\u00a0Jan.'],
  ['fr', 'Encore 3 jours. Fin le 22\u00a0janv.'],
  ['ja', 'あと3日。1月22日まで。'],
] as const)('in %s, the end of an event is told with one full stop', (language, body) => {
  // German and French shorten January with a full stop of its own, to which the sentence must not
  // add another.
  const lastDay = { year: 2027, month: 1, day: 22 };
  expect(eventEndingBody(textInNode(language), lastDay)).toBe(body);
});

test('one a day: a term before an event, an event before the card', () => {
  // Both events last two days, too short for a reminder of their end. The one on the 20th yields
  // to the equinox, the one on the 19th displaces the card, and the 21st keeps its card.
  const notices = [event('2026-03-20', '2026-03-21'), event('2026-03-19', '2026-03-20')];
  const { planned } = planIn2026({ at: [3, 18, 9], notices });
  expect(planned.slice(0, 3).map(({ kind }) => kind)).toEqual(['event', 'term', 'daily']);
});

test('the day of a term is known with all reminders off', () => {
  const prefs = { daily: false, term: false, event: false };
  // At 9:00 the equinox has not begun yet, so it is found as the term after the current one.
  // termToday goes by the date and does not depend on the preferences.
  const { planned, termToday } = planIn2026({ at: [3, 20, 9], prefs });
  expect(planned).toEqual([]);
  expect(termToday?.name).toBe('春分');
});
