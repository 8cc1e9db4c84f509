/*
 * Checks which page an instant belongs to and how many leaves lie below it. Times are written as
 * local ones at a fixed offset, so the time zone of the machine has no say.
 */
import { expect, test } from 'vitest';
import { solarTermOccurrence } from '#calendar/solar-terms.ts';
import { buildTearPage, padSheetCount } from './tear-page.ts';

const offset = 480;
/**
 * The suffix must match the offset above: 8 hours are 480 minutes.
 */
const at = (local: string) => Date.parse(`${local}+08:00`);
const pageAt = (local: string) => buildTearPage(at(local), offset);

test('a page lasts until 23:00 and takes day, pillar and lunar date along', () => {
  const before = pageAt('2026-03-25T22:59:59');
  const after = pageAt('2026-03-25T23:00');
  expect([before.ymd, before.pillars.dayPair.name, before.lunarDate?.day]).toEqual([
    '2026-03-25',
    '戊戌',
    7,
  ]);
  expect([after.ymd, after.pillars.dayPair.name, after.lunarDate?.day]).toEqual([
    '2026-03-26',
    '己亥',
    8,
  ]);
  expect(before.endsAtMs).toBe(at('2026-03-25T23:00'));
});

test('year and month are those of the page’s noon', () => {
  // 立春 is at 04:02 that day.
  const names = (local: string) => {
    const { yearPair, monthPair } = pageAt(local).pillars;
    return [yearPair.name, monthPair.name];
  };
  // At 23:30 the page is already that of the 4th, whose noon comes after the term; at 22:30 it is
  // still that of the 3rd.
  expect(names('2026-02-03T23:30')).toEqual(['丙午', '庚寅']);
  expect(names('2026-02-03T22:30')).toEqual(['乙巳', '己丑']);
});

test('a term stands on the page of the day on which it begins, from its first minute', () => {
  const { startMs, name } = solarTermOccurrence(2026, 3, offset);
  const page = buildTearPage(startMs - 60_000, offset);
  expect([page.term.name, page.pentad]).toEqual([name, 0]);
  expect(pageAt('2026-03-25T15:40').term.name).toBe('春分');
  const pentads = ['2026-03-24', '2026-03-25', '2026-03-26'].map(
    (d) => pageAt(`${d}T12:00`).pentad,
  );
  expect(pentads).toEqual([0, 0, 1]);
});

// On January 1, 364 of 365 leaves remain: 20 * 364 / 365 = 19.95, rounded up to 20. A single leaf
// gives 0.05 and still shows as 1.
test.each([
  ['2026-01-01', 20],
  ['2026-12-30', 1],
  ['2026-12-31', 0],
])('the pad on %s shows %i leaves below', (day, count) => {
  expect(padSheetCount(pageAt(`${day}T12:00`))).toBe(count);
});
