/*
 * Plays whole days on a simulated device and checks which reminders are shown, and at what local
 * time. A helper sets the clock to a place and hour, stores the wishes and returns functions that
 * open the app, which runs the planner, or add a cast. Most tests then let hours pass, close the
 * app, change zones or settings and compare the shown times. The last two skip the simulation and
 * work on the browser's notice table directly.
 */
import { beforeEach, expect, test } from 'vitest';
import { readingOn } from '#calendar/clock-reading.ts';
import { ensureTimeZoneDatabase } from '#calendar/time-zones.ts';
import { ZoneClock } from '#calendar/zone-clock.ts';
import { appLanguageNotifier } from '#l10n/app-language.ts';
import { memorySettings } from '#place/stand-ins.ts';
import { browserLocale } from '#platform/device-locale.ts';
import { browserNoticeTable, type PlannedNotice, takeDue } from '#platform/planned-notices.ts';
import type { InboxMessage } from '#store/inbox/inbox-message.ts';
import type { ShownCast } from '#store/readings/shown-casts.ts';
import { keepPlan } from './keep-plan.ts';
import { noticeOf } from './notice-of.ts';
import { type NoticeWay, noticeWays, type OpenedLook, PlayedDevice } from './played-device.ts';
import { markNotifyOptedIn, setDailyReminderMinutes, turnReminder } from './reminder-prefs.ts';

const hourMs = 3_600_000;
const dayMs = 24 * hourMs;

// The zone data must be there before a clock is set up, and the language goes back to English
// because one test below changes it.
beforeEach(async () => {
  await ensureTimeZoneDatabase();
  appLanguageNotifier.value = 'en';
});

interface Situation {
  readonly zoneId?: string;
  /** Of 2026. */
  readonly month?: number;
  readonly day?: number;
  /** The minute of the day that people chose. */
  readonly chosen?: number;
  readonly isNightQuiet?: boolean;
}

/** With people who want to be reminded. */
async function openDevice(way: NoticeWay, hour: number, situation: Situation = {}) {
  const { zoneId = 'Asia/Shanghai', month = 3, day = 16 } = situation;
  const { chosen = 480, isNightQuiet = true } = situation;
  const clock = new ZoneClock(zoneId, {
    id: '',
    offsetMinutesAt: () => 0,
    abbreviationAt: () => '',
  });
  const nowMs = clock.fromLocal(readingOn({ year: 2026, month, day }, hour));
  const device = new PlayedDevice({ way, zoneId, nowMs });
  const settings = memorySettings();
  // Without this mark the planner hands the device an empty plan, whatever the permission.
  await markNotifyOptedIn(settings.preferences);
  await setDailyReminderMinutes(settings.preferences, chosen);
  await turnReminder(settings.preferences, 'nightQuiet', isNightQuiet);
  const ownCasts: ShownCast[] = [];
  const letters: InboxMessage[] = [];
  const services = {
    platform: { ...device, zone: device.zone, locale: browserLocale },
    settings,
    readings: { current: { ownCasts } },
    inbox: { post: async (letter: InboxMessage) => void letters.push(letter) },
    touchpoints: undefined,
  };
  return {
    device,
    settings,
    letters,
    // New casts go in front, as the planner's search for recent ones expects the newest first.
    // Only the instant is filled in, which is all that the search reads.
    cast: () => ownCasts.unshift({ instantMs: device.clock.now() } as ShownCast),
    open: (look?: OpenedLook) => device.open(() => keepPlan(services), look),
    shown: () => device.shown.map(({ shownAt }) => shownAt),
  };
}

test.each(noticeWays)('a browser that %s shows each reminder once', async (way) => {
  const { device, open, shown } = await openDevice(way, 7);
  await open();
  // From 7:00 the run lasts 26 hours, to 9:00 the next day, and so passes 8:00 twice.
  await device.run(dayMs + 2 * hourMs);
  expect(shown()).toEqual(['2026-03-16T08:00', '2026-03-17T08:00']);
});

test.each<[NoticeWay, readonly string[]]>([
  ['keeps time', ['2026-03-16T08:00']],
  ['wakes the app', ['2026-03-16T18:00']],
  // The app that is opened invites to the card by itself.
  ['while open', []],
])('closed over the time, a browser that %s shows it at %s', async (way, times) => {
  const { device, open, shown } = await openDevice(way, 7);
  await open();
  device.close();
  // It is 20:00 when the app opens again. A reminder that was already shown must not come a second
  // time then.
  await device.run(13 * hourMs);
  await open();
  expect(shown()).toEqual(times);
});

test('a solar term is told of late, too, and a card when the app is open behind others', async () => {
  const term = await openDevice('while open', 6, { day: 20 });
  await term.open();
  term.device.close();
  await term.device.run(6 * hourMs);
  await term.open();
  expect(term.shown()).toEqual(['2026-03-20T12:00']);

  const { device, open, shown } = await openDevice('while open', 7);
  await open();
  device.close();
  await device.run(5 * hourMs);
  await open({ isInFront: false });
  expect(shown()).toEqual(['2026-03-16T12:00']);
});

test('after a flight a reminder comes once, at its hour there', async () => {
  const situation = { zoneId: 'America/Los_Angeles', month: 4, day: 3 };
  const { device, open, shown } = await openDevice('while open', 10, situation);
  await open();
  device.close();
  // 10:00 in Los Angeles is 19:00 in Berlin, so 17 hours later it is noon there on the next day.
  await device.run(17 * hourMs);
  device.fly('Europe/Berlin');
  expect(device.clockText).toBe('2026-04-04T12:00');
  await open();
  await device.run(8 * hourMs);
  expect(shown()).toEqual([]);
  await device.run(hourMs);
  expect(shown()).toEqual(['2026-04-04T20:40']);
  // There it is still the morning before.
  device.fly('America/Los_Angeles');
  await open();
  await device.run(8 * hourMs);
  // Planning anew under the former zone must not bring the same reminder again.
  expect(shown()).toHaveLength(1);
});

test('who chooses a later hour after the day’s reminder is reminded then, too', async () => {
  const { device, settings, open, shown } = await openDevice('while open', 7);
  await open();
  await device.run(2 * hourMs);
  // The occasion of a daily notice includes its time, so 10:00 counts as a new one although 8:00
  // was shown.
  await setDailyReminderMinutes(settings.preferences, 10 * 60);
  await open();
  await device.run(2 * hourMs);
  expect(shown()).toEqual(['2026-03-16T08:00', '2026-03-16T10:00']);
});

test.each<[NoticeWay, boolean, readonly string[]]>([
  ['wakes the app', true, []],
  ['wakes the app', false, ['2026-03-16T23:00']],
  ['while open', true, []],
  ['while open', false, ['2026-03-16T23:30']],
])('a late one keeps the quiet hours (%s, quiet: %s)', async (way, isNightQuiet, times) => {
  const situation = { zoneId: 'Europe/Berlin', chosen: 18 * 60, isNightQuiet };
  const { device, open, shown } = await openDevice(way, 17, situation);
  await open();
  device.close();
  // 17:00 plus six and a half hours is 23:30. The notice of 18:00 is late by then, and with the
  // night quiet on it is dropped rather than shown.
  await device.run(6.5 * hourMs);
  await open({ isInFront: false });
  expect(shown()).toEqual(times);
});

test('on the day of a solar term, the card is asked for if that was planned after the term', async () => {
  const situation = { day: 20, chosen: 12 * 60 + 30 };
  for (const isCast of [false, true]) {
    const { device, open, shown, cast } = await openDevice('while open', 12, situation);
    await open();
    // The cast comes after the plan was made, so the notice of 12:30 has to be held back
    // afterwards.
    if (isCast) cast();
    await device.run(hourMs);
    expect(shown()).toEqual(isCast ? [] : ['2026-03-20T12:30']);
  }
});

test('what was missed on another day is not made up for', async () => {
  const { device, open, shown } = await openDevice('while open', 7);
  await open();
  device.close();
  // 71 hours after 7:00 on the 16th it is 6:00 on the 19th: three reminders were missed, and that
  // day's own is still to come.
  await device.run(3 * dayMs - hourMs);
  await open();
  expect(shown()).toEqual([]);
  await device.run(2 * hourMs);
  expect(shown()).toEqual(['2026-03-19T08:00']);
});

test('nobody is asked for a card that is there, in time or late', async () => {
  const { device, open, shown, cast } = await openDevice('while open', 7);
  await open();
  device.close();
  await device.run(2 * hourMs);
  cast();
  await open();
  await device.run(20 * hourMs);
  expect(shown()).toEqual([]);
  // The clock stands at 5:00 on the 17th, so the next notice is the one for that morning.
  expect(device.planned[0]?.when).toBe('2026-03-17T08:00');
});

test('refused or unwanted, nothing is planned; the letter of a solar term comes all the same', async () => {
  const { device, open, settings, letters } = await openDevice('keeps time', 7);
  device.permission = 'denied';
  // Four days on it is the 20th, the day of the term. The planner posts the letter before it looks
  // at the permission, so exactly one arrives.
  await device.run(4 * dayMs);
  await open();
  expect(device.planned).toEqual([]);
  expect(letters).toMatchObject([
    { id: 'term:2026-4', title: expect.stringContaining('Spring Equinox today') },
  ]);
  device.permission = 'granted';
  for (const name of ['daily', 'term', 'event'] as const)
    await turnReminder(settings.preferences, name, false);
  await open();
  expect(device.planned).toEqual([]);
});

test('plans speak the language of the app', async () => {
  appLanguageNotifier.value = 'zhHans';
  const { device, open } = await openDevice('keeps time', 9);
  await open();
  // At 9:00 the first day's time is past, so the plan starts on the 17th; the third and fourth
  // entries are for the 19th and the 20th, the day of the term.
  expect(device.planned.slice(2, 4)).toMatchObject([
    { title: '霁川', body: '转动心盘，起今天的签。' },
    { title: '霁川\u00a0· 春分', body: '今日春分，玄鸟至。书阁里有这一候的来历。' },
  ]);
});

test('of a page and a worker that both wake up, one shows the reminder', async () => {
  const text = '2026-03-16T08:00';
  const planned = { id: 1, when: text, title: '', body: '', deepLink: 'tessavel://dial' };
  const plan = { planned: [noticeOf({ ...planned, kind: 'daily' })], shown: [] };
  await browserNoticeTable.change(() => [plan, undefined]);
  // Both calls start before either has finished. Which of them gets the notice doesn't matter, but
  // the two results together must hold it once.
  const taken = await Promise.all([
    takeDue(browserNoticeTable, text),
    takeDue(browserNoticeTable, text),
  ]);
  expect(taken.flat()).toMatchObject([{ id: 1 }]);
});

test('of what an earlier version has planned, one reminder takes no other away', async () => {
  // These entries have an id and a time but no occasion. Two that both lack it must not pass for
  // the same reminder, or taking the first would remove the second.
  const former = ['2026-03-16T08:00', '2026-03-17T08:00'].map((when, id) => ({ id, when }));
  const plan = { planned: former as unknown as readonly PlannedNotice[], shown: [] };
  await browserNoticeTable.change(() => [plan, undefined]);
  for (const notice of former)
    expect(await takeDue(browserNoticeTable, notice.when)).toEqual([notice]);
});
