/*
 * Checks the four pillars, the cycle of sixty beneath them, and what a snapshot tells about a
 * moment between solar terms. Expected pillars are written as text in the order year, month, day,
 * hour. Most cases sit next to a boundary, such as 23:00, midnight or the start of a term, where
 * rules for the day or the year part ways.
 */
import { describe, expect, it } from 'vitest';
import { doubleHourPhase } from './double-hours.ts';
import { gregorianDateText } from './gregorian.ts';
import { instantText } from './instant-text.ts';
import { momentSnapshotAt } from './moment.ts';
import { computePillars, type PillarDayPolicy, type PillarOptions } from './pillars.ts';
import { sexagenaryIndexOf, sexagenaryPairOf } from './sexagenary.ts';
import { solarTermOccurrence } from './solar-terms.ts';

function pillarsText(instantMs: number, offsetMinutes: number, options?: PillarOptions): string {
  const { yearPair, monthPair, dayPair, hourPair } = computePillars(
    instantMs,
    offsetMinutes,
    options,
  );
  return [yearPair, monthPair, dayPair, hourPair].map(({ name }) => name).join(' ');
}

describe('pillars', () => {
  // Months count from 0 here, so this is 15:00 UTC on 10 February 2024, or 23:00 at offset 480.
  const elevenAtNight = Date.UTC(2024, 1, 10, 15);

  it.each([
    [Date.UTC(2000, 0, 1), 0, '己卯 丙子 戊午 壬子'],
    [Date.UTC(2024, 2, 1, 4), 480, '甲辰 丙寅 甲子 庚午'],
  ])('of %i', (instantMs, offsetMinutes, expected) => {
    expect(pillarsText(instantMs, offsetMinutes)).toBe(expected);
  });

  // At 23:00 civil_00 stays with day 甲辰, while the other two go on to 乙巳, and the stem of the hour
  // follows the day's. Only the legacy policy takes the lunar date along to the 11th.
  it.each<[PillarDayPolicy, string, string]>([
    ['civil_00', '甲辰 丙寅 甲辰 甲子', '2024-02-10'],
    ['zi_23', '甲辰 丙寅 乙巳 丙子', '2024-02-10'],
    ['legacy_zi_coupled', '甲辰 丙寅 乙巳 丙子', '2024-02-11'],
  ])('begin the day by %s, with the lunar date of its own day', (pillarDayPolicy, names, date) => {
    const options = { pillarDayPolicy };
    expect(pillarsText(elevenAtNight, 480, options)).toBe(names);
    const { lunarBasisDate } = computePillars(elevenAtNight, 480, options);
    expect(gregorianDateText(lunarBasisDate)).toBe(date);
  });

  it('follow the Sun where the user does', () => {
    // Half an hour less makes it 22:30 by the Sun: still the 亥 hour, and too early for zi_23 to
    // begin the next day.
    const options = { pillarDayPolicy: 'zi_23', solarDeltaSeconds: -1800 } as const;
    expect(pillarsText(elevenAtNight, 480, options)).toBe('甲辰 丙寅 甲辰 乙亥');
    // The clock reading itself stays as it was.
    expect(computePillars(elevenAtNight, 480, options).civil.hour).toBe(23);
  });

  it.each([480, -300])('begin the year with the Sun, at offset %i', (offsetMinutes) => {
    // The instant at which the Sun reaches 立春. It is the same for both offsets, so the pillars
    // must change there whatever the local clock shows.
    const { startMs } = solarTermOccurrence(2024, 0, 0);
    // Two names of two characters with a space between them.
    const yearAndMonth = (instantMs: number) => pillarsText(instantMs, offsetMinutes).slice(0, 5);
    expect(yearAndMonth(startMs - 60_000)).toBe('癸卯 乙丑');
    expect(yearAndMonth(startMs + 60_000)).toBe('甲辰 丙寅');
  });

  it('refuse rules that contradict each other or that nobody knows', () => {
    // The legacy policy is the default, and a correction of 0 is still a correction: only
    // undefined counts as none.
    expect(() => computePillars(0, 0, { solarDeltaSeconds: 0 })).toThrow('不能同时使用');
    // The cast gets an unknown name past the type checker, so that the check at run time is what
    // refuses it.
    const pillarDayPolicy = 'civil' as PillarDayPolicy;
    expect(() => computePillars(0, 0, { pillarDayPolicy })).toThrow('未知日界政策');
  });
});

describe('the cycle of sixty', () => {
  it('goes on in both directions', () => {
    // -1 goes round to the last pair, 59, and 60 to the first.
    expect(sexagenaryPairOf(-1)).toMatchObject({ name: '癸亥', nayin: '大海水', animal: '猪' });
    expect(sexagenaryPairOf(60)).toMatchObject({ name: '甲子', nayin: '海中金', animal: '鼠' });
  });

  it('has no pair of an even stem and an odd branch', () => {
    // Stem and branch advance together and both cycles have even lengths, so the two numbers are
    // always both even or both odd.
    expect(() => sexagenaryIndexOf(0, 1)).toThrow('干支不配对: gan=0 zhi=1');
  });
});

describe('a moment', () => {
  // The 子 hour begins at 23:00, so 0:30 is 90 minutes into it. The last two rows pin the minute at
  // which the phase turns.
  it.each([
    [11, 22, 59, 119, 'ending'],
    [0, 23, 0, 0, 'early'],
    [0, 0, 30, 90, 'past'],
    [0, 0, 31, 91, 'ending'],
  ])('in double-hour %i at %i:%i is %i minutes in', (branch, hour, minute, minutesInto, phase) => {
    expect(doubleHourPhase(branch, hour, minute)).toMatchObject({ minutesInto, phase });
  });

  it('knows its place between the terms', () => {
    // 11:00 in China on the day of 立春, which came that afternoon; the second snapshot is from
    // 17:00, after it.
    const before = momentSnapshotAt(Date.UTC(2024, 1, 4, 3), 480).termStatus;
    expect(before).toMatchObject({ current: '大寒', next: '立春', previous: '小寒' });
    expect(before).toMatchObject({ afterNext: '雨水', daysSince: 15, nextTermToday: true });
    const after = momentSnapshotAt(Date.UTC(2024, 1, 4, 9), 480).termStatus;
    expect(after).toMatchObject({ current: '立春', daysSince: 0, nextTermToday: false });
  });

  it('tells when terms begin by the clocks of their own day', () => {
    // New York puts its clocks forward on 10 March.
    const march = Date.UTC(2024, 2, 10, 7);
    const offsetAt = (instantMs: number) => (instantMs < march ? -300 : -240);
    // The offset of the moment is -300, but the next term comes after the change and must be told
    // at -240: 23:06, not 22:06.
    const { termStatus } = momentSnapshotAt(Date.UTC(2024, 2, 8, 17), -300, { offsetAt });
    expect(termStatus.currentStart).toMatchObject({ day: 4, hour: 21, minute: 23 });
    expect(termStatus.nextStart).toMatchObject({ day: 19, hour: 23, minute: 6 });
  });

  it('is written as text to the microsecond', () => {
    // Whole milliseconds get three decimals, and a fraction gets six: 0.25 ms is 250 microseconds.
    expect(instantText(-1)).toBe('1969-12-31T23:59:59.999Z');
    expect(instantText(0.25)).toBe('1970-01-01T00:00:00.000250Z');
  });
});
