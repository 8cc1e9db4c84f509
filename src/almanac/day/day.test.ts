/*
 * Checks the day page's logic with fixed dates, zones and places: instants and skipped dates,
 * double-hour phases, sun times, birth matches, the order of signs, festival regions and the
 * glossary. The time zone database has to be ready before any test runs, since almanacs are built
 * from bare zone ids. The helpers build a fresh almanac per call, so no test leaves state behind
 * for another.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, describe, expect, it, test } from 'vitest';
import { formatHourMinute } from '#calendar/clock-reading.ts';
import { momentSnapshotAt } from '#calendar/moment.ts';
import { ensureTimeZoneDatabase } from '#calendar/time-zones.ts';
import type { CityRecord } from '#place/location/city-index.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { computeNatalChart } from '#store/birth/natal-chart.ts';
import { natalEntry } from '#store/birth/natal-entry.ts';
import { glossaryFor } from '../glossary/glossary.ts';
import { parseAlmanacGlossary } from '../glossary/parse-glossary.ts';
import { DayAlmanac } from './day-almanac.ts';
import { clockOfPlace } from './day-place.ts';
import { memoriesOf, orderedDaySigns } from './day-signs.ts';
import { phaseAt } from './double-hour-detail.tsx';
import { natalMatches } from './natal-matches.ts';
import { observanceRegionFor } from './observance-region.ts';
import { skyDayAt } from './sky-day-at.ts';

beforeAll(ensureTimeZoneDatabase);

/**
 * The month stays 1-based here, unlike in Date.UTC, where October is 9. '2026-10-25' gives { year:
 * 2026, month: 10, day: 25 }.
 */
const dateOf = (text: string) => {
  const [year, month, day] = text.split('-').map(Number) as [number, number, number];
  return { year, month, day };
};

/**
 * The platform zone is a stub with an offset of 0, yet Berlin and Apia are expected to behave as
 * themselves, so the results must come from the zone id and the database. The default present of 0
 * lies in 1970, far from every date used, so it favours neither of two equal hours.
 */
function almanacIn(zoneId: string, nowMs = 0): DayAlmanac {
  const zone = { id: zoneId, offsetMinutesAt: () => 0, abbreviationAt: () => 'UTC' };
  return new DayAlmanac({
    platform: { clock: { now: () => nowMs }, zone },
    zoneId,
    settings: { dayPolicy: 'civil_00', apparentSolarTime: false },
  });
}

describe('the day as the user reckons it', () => {
  it('has the second of two equal hours when that is the present one', () => {
    // Clocks in Berlin go back from 03:00 to 02:00 on this day, so minute 150, which is 02:30,
    // happens at 00:30 UTC and again at 01:30 UTC. The first is expected unless the present moment
    // is the second.
    const [first, second] = [Date.UTC(2026, 9, 25, 0, 30), Date.UTC(2026, 9, 25, 1, 30)];
    const date = dateOf('2026-10-25');
    expect(almanacIn('Europe/Berlin').instantAt(date, 150)).toBe(first);
    expect(almanacIn('Europe/Berlin', second).instantAt(date, 150)).toBe(second);
  });

  it('has a sky, but no almanac, for a date that was skipped', () => {
    const almanac = almanacIn('Pacific/Apia');
    const date = dateOf('2011-12-30');
    expect(almanac.timelineOn(date)).toBeUndefined();
    // Apia left out 30 December 2011 when it crossed the date line. The sky is asked by a running
    // day number, which has no gap there, while the timeline needs a civil day that took place.
    expect(almanac.skyDays.on(2455926).date).toEqual(date);
  });
});

it('says how far a double-hour has come as the home screen does', () => {
  const date = dateOf('2026-01-01');
  const { segments } = almanacIn('Asia/Shanghai').timelineOn(date)!;
  // Midnight of 1 January in Shanghai, eight hours ahead of UTC, is 16:00 UTC on 31 December. The
  // 480 minutes given to the snapshot below are the same eight hours.
  const midnightMs = Date.UTC(2025, 11, 31, 16);
  for (let minute = 0; minute < 24 * 60; minute += 10) {
    const instantMs = midnightMs + minute * 60_000;
    // Relies on the segments being in order of time: the first one that ends later holds the
    // instant. At an exact boundary the ending segment no longer counts, and the next one is
    // taken.
    const segment = segments.find(({ endMs }) => endMs > instantMs)!;
    const { doubleHour } = momentSnapshotAt(instantMs, 480);
    // The minute stands on both sides so that a failure shows at which time of day the two phases
    // differ.
    expect([minute, phaseAt(segment, instantMs)]).toEqual([minute, doubleHour.phase]);
  }
});

describe('sunrise and sunset', () => {
  const berlin = { id: 'Europe/Berlin', offsetMinutesAt: () => 60, abbreviationAt: () => 'CET' };
  it.each([
    ['Tokyo', 'Asia/Tokyo', 3568, 13969, ['06:50', '16:37']],
    ['Ürümqi', 'Asia/Urumqi', 4380, 8760, ['09:43', '18:41']],
  ])('in %s are told by the clocks there', (_, zone, latE2, lonE2, expected) => {
    // Coordinates are hundredths of a degree: 3568 is 35.68° north. The city's zone has to win
    // over the Berlin clock passed as the second argument, or the expected times would be far off.
    const fix = { latE2, lonE2, source: 'city', sampledAtMs: 0 } as const;
    const clock = clockOfPlace({ fix, city: { zone } as CityRecord }, berlin);
    const { sunrises, sunsets } = skyDayAt(dateOf('2026-12-30'), fix, clock);
    const times = [...sunrises, ...sunsets].map((atMs) => formatHourMinute(clock.toLocal(atMs)));
    expect(times).toEqual(expected);
  });
});

describe('a birth', () => {
  // The timezone comes before the spread, so a birth that names its own would replace Shanghai.
  // The chart is computed from the same entry that is matched.
  const matchesOn = (date: string, birth: Parameters<typeof natalEntry>[0]) => {
    const entry = natalEntry({ timezone: 'Asia/Shanghai', ...birth });
    const timeline = almanacIn('Asia/Shanghai').timelineOn(dateOf(date))!;
    return natalMatches({ entry, chart: computeNatalChart(entry) }, dateOf(date), timeline);
  };

  // 1990 and 2026 are 36 years apart, three rounds of twelve, so the year matches, while 2025 does
  // not. 11 July 1990 comes 60 days after 12 May, a full round of day pillars. A lunar birth is
  // still given by its Gregorian date.
  it.each([
    ['2026-05-12', { year: 1990, month: 5, day: 12 }, ['birthday', 'year']],
    ['2026-05-13', { year: 1990 }, ['year']],
    ['2025-05-12', { year: 1990, month: 5, day: 12 }, ['birthday']],
    ['1990-07-11', { year: 1990, month: 5, day: 12 }, ['pillar', 'year']],
    // The first day of a leap month isn't that of the month before it.
    ['2025-07-25', { year: 2025, month: 6, day: 25, enteredAs: 'lunar' }, ['year']],
    ['2026-07-14', { year: 2025, month: 6, day: 25, enteredAs: 'lunar' }, ['birthday']],
  ])('on %s %o', (date, birth, matches) => expect(matchesOn(date, birth)).toEqual(matches));
});

it('remembers earlier years but not what was hidden', () => {
  const sign = (id: string) => ({ id }) as SignResult;
  const kept = new Map(
    ['2023-03-05', '2024-03-05', '2025-03-05', '2026-03-05', '2025-03-06'].map((day) => [
      day,
      [sign(day)],
    ]),
  );
  // Of the five days, 2026 is the day itself, 2024 is hidden and 6 March is another date. The two
  // left come newest first.
  const memories = memoriesOf(kept, dateOf('2026-03-05'), ['2024-03-05']);
  expect(memories.map((memory) => memory.sign.id)).toEqual(['2025-03-05', '2023-03-05']);
});

it('puts first what people came for, then what they did most of', () => {
  const signs = ['a', 'b', 'c'].map(
    (id) => ({ id, content: { actions: [{ id: 'x' }, { id: 'y' }] } }) as unknown as SignResult,
  );
  // Keys are sign and action run together, so c has done two, b one and a none. That gives c, b,
  // a, and a focus on a only lifts it to the front.
  const done = new Set(['bx', 'cx', 'cy']);
  const readings = {
    actionCompletion: (sign: string, action: string) => ({ completed: done.has(sign + action) }),
  };
  const order = (focus?: string) =>
    orderedDaySigns(signs, readings as never, focus).map(({ id }) => id);
  expect([order(), order('a')]).toEqual([
    ['c', 'b', 'a'],
    ['a', 'c', 'b'],
  ]);
});

test.each([
  ['zhHans', 'JP', 'CN'],
  ['ja', 'US', 'JP'],
  ['en', 'HK', 'CN'],
  ['en', 'JP', 'JP'],
  ['de', 'DE', undefined],
  ['en', undefined, undefined],
] as const)('who reads %s in %s keeps the festivals of %s', (language, country, region) => {
  expect(observanceRegionFor(language, country)).toBe(region);
});

describe('the glossary', () => {
  const file = new URL('../../../assets/packs/almanac/v1/notes.json', import.meta.url);
  // Runs while tests are collected, before beforeAll, so a file that is absent or can't be parsed
  // stops the whole suite and not just this group.
  const glossary = parseAlmanacGlossary(JSON.parse(readFileSync(file, 'utf8')));

  it('explains every word of the almanac', () => {
    const counts = { jianchu: 12, god: 12, lodge: 28, clash: 12 };
    // Indexes start at 0, so the twelve of jianchu run from jianchu.0 to jianchu.11. The counts
    // add up to 64 ids, each looked up in four languages.
    const ids = Object.entries(counts).flatMap(([kind, count]) =>
      Array.from({ length: count }, (_, index) => `${kind}.${index}`),
    );
    for (const language of ['en', 'zhHans', 'zhHant', 'de'] as const) {
      const find = glossaryFor(glossary, language);
      for (const id of [...ids, 'hour-0', 'night-zi', 'she-spring', 'shujiu-9'])
        expect(find(id)?.brief, `${language} ${id}`).toBeTruthy();
    }
  });

  it('leaves names that the catalogue has to the catalogue', () => {
    // Without German the lookup has to fall back to another language's entry. The undefined for
    // tensha holds both for an entry without a name and for no entry.
    const lacking = new Map([...glossary].filter(([language]) => language !== 'de'));
    const find = glossaryFor(lacking, 'de');
    expect([find('jianchu.2')?.name, find('tensha')?.name]).toEqual(['Full（满）', undefined]);
  });

  it('refuses another schema', () => {
    expect(() => parseAlmanacGlossary({ schemaVersion: 2 })).toThrow('Unsupported almanac');
  });
});
