/*
 * Checks that a day's plate doesn't depend on the moment from which it is worked out, on a day
 * when the zone's offset changes in the night.
 */
import { beforeAll, expect, test } from 'vitest';
import { formatHourMinute, readingOn } from '#calendar/clock-reading.ts';
import { ensureTimeZoneDatabase } from '#calendar/time-zones.ts';
import { ZoneClock } from '#calendar/zone-clock.ts';
import { sceneTimeFromMoment } from '../../painting/scene-time.ts';
import { sundialDay } from './sundial-day.ts';

beforeAll(ensureTimeZoneDatabase);

/**
 * A stand-still device zone with offset 0, so the results rest on the named zone alone.
 */
const noDevice = { id: '', offsetMinutesAt: () => 0, abbreviationAt: () => '' };

test('on the day on which summer time begins, the plate is the same before and after', () => {
  const clock = new ZoneClock('Europe/Berlin', noDevice);
  const offsetAt = (instantMs: number) => clock.offsetMinutesAt(instantMs);
  // One hour before the clocks go forward and one after, each with its own offset.
  const [before, after] = [1, 9].map((hour) => {
    const instantMs = clock.fromLocal(readingOn({ year: 2026, month: 3, day: 29 }, hour));
    const time = sceneTimeFromMoment({ instantMs, offsetMinutes: offsetAt(instantMs), offsetAt });
    return sundialDay(time, { latitude: 52.52, longitude: 13.41, isGuess: false });
  });
  // Even from 1 o'clock, still on winter time, sunrise is given in summer time, which holds when
  // it comes.
  expect([before!.sunrise!, before!.sunset!].map(formatHourMinute)).toEqual(['06:48', '19:35']);
  expect(formatHourMinute(after!.sunrise!)).toBe('06:48');
  expect(after!.marks).toEqual(before!.marks);
});
