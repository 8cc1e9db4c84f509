/*
 * Checks which month names and day numbers find room on the plate at several sizes. A helper gives
 * plateMarks a real year's calendar and words of fixed widths, then turns the result into strings
 * to compare.
 */
import { expect, it } from 'vitest';
import type { DialScene } from './birth-dial-frame.ts';
import { pageDialLayout } from './dial-layout.ts';
import { plateMarks } from './plate-marks.ts';
import { yearCalendarOf } from './year-calendar.ts';

const widths = { german: { month: 45, leap: 85 }, chinese: { month: 24, leap: 36 } } as const;

/** 1984 has a leap tenth month, and its end cuts the eleventh. */
function namesOn(radius: number, scale: number, language: keyof typeof widths, year = 1984) {
  const { month, leap } = widths[language];
  const widthOf = (name: string) =>
    name.startsWith('lunar') ? (name.endsWith('true') ? leap : month) : name === 'tenth' ? 20 : 11;
  // Only widths are read here, so stamp does nothing. They grow with the scale, as the gaps
  // between marks do.
  const words = { get: (name: string) => ({ width: scale * widthOf(name), stamp() {} }) };
  const calendar = yearCalendarOf(year);
  const layout = { ...pageDialLayout.plate, radiusX: radius, scale };
  const scene = { layout, calendar, spans: calendar.lunarSpans } as unknown as DialScene;
  const { lunarNames, solarDays, lunarDays } = plateMarks(scene, words);
  // Month names come out in the order of the spans, but days in the order they were placed, so 5
  // stands after 20.
  const names = calendar.lunarSpans.filter((span) => lunarNames.has(span)).map(({ key }) => key);
  return [names.join(' '), [...solarDays].join(' '), [...lunarDays].join(' ')];
}

it.each([
  ['a phone', 300, 1, 'chinese', '0:01 0:02 0:03 0:04 0:05 0:06 0:07 0:08 0:09 0:10 0:10L 0:11'],
  ['a phone', 300, 1, 'german', '0:01 0:02 0:03 0:04 0:05 0:06 0:07 0:08 0:09 0:10 0:10L'],
  ['a phone on its side', 97, 0.6, 'german', '0:01 0:03 0:05 0:07 0:09 0:10L'],
] as const)('on %s %i wide at %f, %s months have names as far as they fit', (...given) => {
  const [, radius, scale, language, expected] = given;
  const [names] = namesOn(radius, scale, language);
  expect(names!.replace(/^-1:\d+ /, '')).toBe(expected);
});

it('where two pieces of eleventh months meet, the longer one is named', () => {
  const [names] = namesOn(300, 1, 'chinese', 2010);
  expect(names!.split(' ').filter((key) => key.endsWith(':11'))).toEqual(['0:11']);
});

it('a small plate leaves out the same days in each month', () => {
  expect(namesOn(300, 1, 'chinese').slice(1)).toEqual(['1 10 20 5 15 25', '1 15 10 20']);
  expect(namesOn(97, 0.6, 'chinese').slice(1)).toEqual(['1 10 20', '1 15']);
});
