/*
 * Checks when the solar terms begin, how they are numbered across years, and how their local times
 * are read. The current rule is measured against the full theory in astronomia, while the old rule
 * is held to an exact stored number. Dates around 立春 matter most, because the solar year changes
 * there and not in January.
 */
import { planetposition, solar } from 'astronomia';
import data from 'astronomia/data';
import { describe, expect, it } from 'vitest';
import { degreesPerRadian, signedAngleDiff } from './angles.ts';
import { formatHourMinute } from './clock-reading.ts';
import { terrestrialJd } from './delta-t.ts';
import { gregorianDateText } from './gregorian.ts';
import { julianDayOf } from './julian-day.ts';
import { type SolarRule, solarLongitudeDeg } from './solar-longitude.ts';
import {
  lichunYearOf,
  shiftedTerm,
  solarTermAt,
  solarTermCrossingJd,
  solarTermOccurrence,
  solarTermOccurrenceAt,
  solarTermsOfYear,
} from './solar-terms.ts';

describe('solar terms', () => {
  it('begin within two seconds of the full planetary theory', () => {
    const earth = new planetposition.Planet(data.vsop87Dearth as never);
    // Seven years of 24 terms, spread from 1900 to 2100.
    const secondsOff = [1900, 1933, 1968, 2000, 2024, 2060, 2100].flatMap((year) =>
      solarTermsOfYear(year, 0).map(({ julianDay, longitude }) => {
        const { lon } = solar.apparentVSOP87(earth, terrestrialJd(julianDay));
        // Turns an error in degrees into seconds of time: the Sun needs 365.2422 × 86400 / 360
        // seconds for a degree, hence the 240. Two seconds are about 0.08 arc seconds.
        return Math.abs(signedAngleDiff(lon * degreesPerRadian, longitude)) * 365.2422 * 240;
      }),
    );
    expect(Math.max(...secondsOff)).toBeLessThan(2);
  });

  // The first row is a minute short of midnight, where a wrong rounding would change the date.
  // Term 24 of 2024 is term 0 of 2025, and term -1 of 2025 is 大寒 of solar year 2024.
  it.each([
    [2021, 21, '2021-12-21 23:59'],
    [2025, 0, '2025-02-03 22:10'],
    [2024, 24, '2025-02-03 22:10'],
    [2025, -1, '2025-01-20 04:00'],
  ])('gives term %i/%i its time in China', (year, n, expected) => {
    const { localStart } = solarTermOccurrence(year, n, 480);
    expect(`${gregorianDateText(localStart)} ${formatHourMinute(localStart)}`).toBe(expected);
  });

  it('finds the term and the solar year of an instant', () => {
    const january = solarTermOccurrenceAt(Date.UTC(2026, 0, 10), 0);
    expect([january.name, january.year]).toEqual(['小寒', 2025]);
    // 小寒 has index 22, so two further make 24: index 0 of the next year.
    const lichun = shiftedTerm(january, 2, 0);
    expect([lichun.name, lichun.year]).toEqual(['立春', 2026]);
    expect(lichunYearOf(lichun.startMs - 1000)).toBe(2025);
    // The start itself belongs to the new year, so going to milliseconds and back must not lose
    // even the last digit.
    expect(lichunYearOf(lichun.startMs)).toBe(2026);
    expect(solarTermAt(lichun.julianDay - 0.1)).toMatchObject({
      current: '大寒',
      next: '立春',
      endJd: lichun.julianDay,
    });
  });

  it('takes the offset of each term where clocks change', () => {
    // Undefined before June makes the fixed 60 minutes apply: 立春 at 08:27 UTC reads 09:27, the
    // solstice at 20:51 reads 22:51.
    const offsetAt = (instantMs: number) => (instantMs > Date.UTC(2024, 5, 1) ? 120 : undefined);
    const [lichun, , , , , , , , , solstice] = solarTermsOfYear(2024, 60, offsetAt);
    expect(formatHourMinute(lichun!.localStart)).toBe('09:27');
    expect(formatHourMinute(solstice!.localStart)).toBe('22:51');
  });

  it('reaches the same second from every start day, but not under the old rule', () => {
    // The start days lie on both sides of the crossing, near 2460344.85.
    const crossings = (solarRule: SolarRule) =>
      [0, 3.3, 9.7].map((later) => solarTermCrossingJd(315, 2460340 + later, { solarRule }));
    expect(new Set(crossings('solar-vsop87d-189/2')).size).toBe(1);
    const old = solarTermAt(julianDayOf(Date.UTC(2024, 1, 10)), { solarRule: 'solar-meeus-lp/1' });
    // Compared to the last digit, since stored signs depend on it.
    expect(old.startJd).toBe(2460344.847359471);
  });

  it('refuses a rule that nobody knows', () => {
    // The cast gets an unknown rule past the compiler, to reach the check at run time.
    const solarRule = 'solar-vsop87d-189/3' as SolarRule;
    expect(() => solarLongitudeDeg(2451545, { solarRule })).toThrow('未知太阳黄经规则');
  });
});
