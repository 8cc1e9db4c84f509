/*
 * Checks whole almanac days against known values, then the division of days on which clocks jump,
 * the division by the Sun, and the cache. Most cases go through timelineOn, which builds a new
 * clock and timeline for each call, so they share no state but the time zone database. That has to
 * be loaded before the first of them runs.
 */
import { beforeAll, describe, expect, it } from 'vitest';
import { formatHourMinute, readingOfWallMs } from './clock-reading.ts';
import type { TimelineSettings } from './day-division.ts';
import { createDayTimelineCache, dayTimeline, dayTimelineFor } from './day-timeline.ts';
import { dayTimelineToJson } from './day-timeline-json.ts';
import { addDays, gregorianDateText } from './gregorian.ts';
import { ensureTimeZoneDatabase } from './time-zones.ts';
import { ZoneClock } from './zone-clock.ts';

/**
 * A fixed device with offset 0 at all instants, not read from the machine that runs the tests.
 */
const device = { id: '', offsetMinutesAt: () => 0, abbreviationAt: () => 'UTC' };
const byTheClock: TimelineSettings = { dayPolicy: 'civil_00', apparentSolarTime: false };

beforeAll(ensureTimeZoneDatabase);

function timelineOn(zoneId: string, date: string, settings = byTheClock) {
  const [year, month, day] = date.split('-').map(Number) as [number, number, number];
  return dayTimeline(new ZoneClock(zoneId, device), { year, month, day }, settings);
}

describe('the almanac of a day', () => {
  it('is written as a record', () => {
    // The officers can be followed by hand: day branch 辰 is 4 and month branch 寅 is 2, so the
    // officer is number 2 from 0, 满, and the spirit number 4, 金匮. The clash is six branches on, at
    // 10, 戌.
    const record = dayTimelineToJson(timelineOn('Asia/Shanghai', '2024-02-10'));
    expect(record).toMatchObject({
      rule: 'almanac/1',
      dayPillar: '甲辰',
      yearPillar: '甲辰',
      monthPillar: '丙寅',
      nayin: '覆灯火',
      lunar: { year: 2024, month: 1, day: 1, leap: false },
      term: { current: '立春', next: '雨水', daysSince: 6, daysToNext: 9, isTermDay: false },
      moon: { name: '朔月' },
      jianchu: '满',
      huangdao: '金匮',
      isHuangdao: true,
      chong: '狗',
      chongZhi: '戌',
      xiu: '氐',
      standardOffsetMinutes: 480,
      dstOffsetMinutes: 0,
      solarDeltaSeconds: 0,
    });
    // 子 lies across midnight, so half of it stands at each end of the day, with eleven
    // double-hours between: 13 parts.
    expect(record.hours).toHaveLength(13);
    expect(record.hours[0]).toEqual({
      id: 'hour-0',
      zhi: '子',
      gan: '甲',
      pillar: '甲子',
      dayPillar: '甲辰',
      nextDay: false,
      huangdao: '天牢',
      isHuangdao: false,
      startSeconds: 0,
      endSeconds: 3600,
      startUtc: '2024-02-09T16:00:00.000Z',
      endUtc: '2024-02-09T17:00:00.000Z',
      startOffsetMinutes: 480,
      endOffsetMinutes: 480,
    });
  });

  it('has the new month already on the day that the Sun begins it, and the old year till then', () => {
    // 立春 begins at 16:27. Noon still has the old year and 大寒, 15 days old, while the month is read
    // at the day's last second and is already new.
    const day = timelineOn('Asia/Shanghai', '2024-02-04');
    expect([day.yearPillar, day.monthPillar]).toEqual(['癸卯', '丙寅']);
    expect(day.term).toEqual({
      current: '大寒',
      next: '立春',
      daysSince: 15,
      daysToNext: 0,
      pentad: 2,
      isTermDay: true,
      localTime: '16:27',
    });
  });

  it('gives the hour before midnight to the next day where the user does', () => {
    const day = timelineOn('Asia/Shanghai', '2024-02-10', { ...byTheClock, dayPolicy: 'zi_23' });
    expect(day.segments.at(-1)).toMatchObject({
      pillar: '丙子',
      dayPillar: '乙巳',
      isNextDay: true,
    });
  });

  it.each([
    ['in summer time, with last night’s 子 first', 'America/New_York', '2024-07-04', 13],
    ['when clocks go back over midnight', 'America/Havana', '1991-10-13', 14],
    ['when midnight is skipped', 'America/Sao_Paulo', '2018-11-04', 12],
    ['when the last hour is skipped', 'Africa/Algiers', '1917-03-24', 12],
    ['when noon is skipped', 'Africa/Khartoum', '2000-01-15', 12],
    ['when the zone changes its standard time', 'Europe/Moscow', '2014-10-26', 14],
    ['when odd seconds were in use', 'Asia/Tehran', '1930-05-05', 13],
    ['on the first day', 'Asia/Shanghai', '1900-01-31', 13],
    ['on the last day', 'Asia/Shanghai', '2100-12-31', 13],
  ])('is full %s', (_, zoneId, date, count) => {
    const { segments } = timelineOn(zoneId, date);
    expect(segments).toHaveLength(count);
    // The slice drops the first segment but entries() counts from 0, so segments[i] is the one
    // before. Together the pairs prove that there is neither gap nor overlap.
    for (const [i, { startMs }] of segments.slice(1).entries()) {
      expect(startMs).toBe(segments[i]!.endMs);
    }
  });

  it('is divided by the Sun where the user asks for it', () => {
    // 87.60° east is 32.4° short of the 120° that match an offset of 480 minutes. At 4 minutes a
    // degree the Sun is some 130 minutes late, and mid-February adds about 14, so 午 begins near
    // 13:24 instead of 11:00.
    const settings = { ...byTheClock, apparentSolarTime: true, longitudeE2: 8760 };
    const { segments } = timelineOn('Asia/Shanghai', '2024-02-10', settings);
    expect(segments[2]!.startMs).toBe(segments[1]!.endMs);
    const noon = segments.find(({ branch }) => branch === '午')!;
    expect(formatHourMinute(readingOfWallMs(noon.startSeconds * 1000 + 30_000))).toBe('13:24');
  });

  it('keeps double-hours of two hours where the Sun is half a day away from the clock', () => {
    const settings = { ...byTheClock, apparentSolarTime: true, longitudeE2: 10385 };
    const longest = Array.from({ length: 365 }, (_, day) => {
      const date = gregorianDateText(addDays({ year: 2026, month: 1, day: 1 }, day));
      const { segments } = timelineOn('America/New_York', date, settings);
      return Math.max(...segments.map(({ startMs, endMs }) => endMs - startMs));
    });
    // One decimal place allows 0.05 hours, or 3 minutes, for the slow drift of the Sun against the
    // clock.
    expect(Math.max(...longest) / 3_600_000).toBeCloseTo(2, 1);
  });

  it('doesn’t exist for a day that a zone has skipped', () => {
    expect(() => timelineOn('Pacific/Apia', '2011-12-30')).toThrow('nonexistent local time/date');
  });

  it('is kept for the last days that were asked for', () => {
    const cache = createDayTimelineCache(new ZoneClock('UTC', device), byTheClock);
    const first = { year: 2024, month: 1, day: 1 };
    const timeline = dayTimelineFor(cache, first);
    // With the first day this makes 32 timelines, which is just the limit, so nothing has been
    // dropped yet. The copied date below finds the same object because the key is the day number.
    for (let later = 1; later < 32; later++) dayTimelineFor(cache, addDays(first, later));
    expect(dayTimelineFor(cache, { ...first })).toBe(timeline);
    // The 33rd day pushes out the first, although that was read a moment ago: a read doesn't renew
    // its place.
    dayTimelineFor(cache, addDays(first, 32));
    expect(dayTimelineFor(cache, first)).not.toBe(timeline);
  });
});
