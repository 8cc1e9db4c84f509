/*
 * Checks in a browser that `wordsOnCurve` keeps its words inside the chart and apart from one
 * another, at high latitudes, in several languages and at hours that crowd the words.
 */
import { expect, test } from 'vitest';
import { readingOn } from '#calendar/clock-reading.ts';
import { loadText } from '#l10n/load-text.ts';
import { skinNamed } from '#ui/skin/skins.ts';
import { sceneTimeOf } from '../painting/scene-time.ts';
import { wordsOnCurve } from './sun-chart.ts';

const plot = { left: 24, width: 327, horizon: 486, unit: 1.25 };

test.each([
  ['before a short day', 'de', 66.7, [12, 22, 5]],
  ['after a short day', 'fr', 66.7, [12, 22, 19]],
  ['at noon of a low sun', 'pt', -70, [4, 2, 12]],
  ['between two events of a short night', 'en', 66, [7, 2, 6]],
] as const)('words on the way of the sun stand apart %s', async (_, locale, latitude, at) => {
  const [month, day, hour] = at;
  const words = wordsOnCurve(plot, {
    time: sceneTimeOf(readingOn({ year: 1990, month, day }, hour, 7), 120),
    text: await loadText(locale),
    ...{ skin: skinNamed('ink'), isHome: false, showsYear: true, isHourKnown: true },
    place: { name: '', latitude, longitude: 27.4, offsetMinutes: 120 },
  });
  // With a single word the comparison of pairs below would pass without testing anything.
  expect(words.length).toBeGreaterThan(1);
  for (const one of words) {
    expect(one.start).toBeGreaterThanOrEqual(plot.left);
    expect(one.start + one.width).toBeLessThanOrEqual(plot.left + plot.width);
    // Words less than 12 apart in height count as sharing a row; there the one further right must
    // start beyond the end of the other.
    for (const other of words)
      if (other !== one && Math.abs(other.y - one.y) < 12 && other.start >= one.start)
        expect(other.start).toBeGreaterThan(one.start + one.width);
  }
});
