/*
 * Prints the natal chart of a birth that may be known only to the year, month, day, hour or
 * minute. `birthIn` turns the text, zone and longitude into an entry, `birthText` computes the
 * chart from it, and `chartRows` lays out the chart's part of the output. Rows without a value are
 * dropped at the very end, so the functions before it can pass on `undefined` for what isn't
 * known. The time zone database is loaded before any of this.
 */
import { parseArgs } from 'node:util';
import { formatHourMinute } from '../../src/calendar/clock-reading.ts';
import { ensureTimeZoneDatabase } from '../../src/calendar/time-zones.ts';
import { textInNode } from '../../src/l10n/build/text-in-node.ts';
import { draftNote, yearBoundaryNote } from '../../src/natal/year-notes.ts';
import { computeNatalChart, type NatalChart } from '../../src/store/birth/natal-chart.ts';
import { type NatalEntry, natalEntry } from '../../src/store/birth/natal-entry.ts';
import { natalKey } from '../../src/store/birth/natal-key.ts';
import { dayPolicyNamed } from './day-policy.ts';

const usage = `npm run birth -- BIRTH [ZONE] [LONGITUDE] [--day zi_23]

BIRTH      as much as is known: 1984, 1984-02, 1984-02-04 or 1984-02-04T23:30
ZONE       whose clocks are meant, such as Asia/Shanghai; needed from the day on
LONGITUDE  of the birthplace, in degrees east; the hour then follows the Sun there
--day      civil_00 begins the day at midnight, zi_23 at 23:00`;

/**
 * The optional groups are nested, so a finer unit can only follow the coarser ones:
 * `1984-02-04T23` fits, `1984-2` doesn't. Only digits are checked here, so month 13 gets through
 * to `natalEntry`.
 */
const birthPattern =
  /^(?<year>\d{4})(-(?<month>\d\d)(-(?<day>\d\d)(T(?<hour>\d\d)(:(?<minute>\d\d))?)?)?)?$/;

function birthIn(text: string, timezone: string | undefined, longitude: string | undefined) {
  const parts = birthPattern.exec(text)?.groups;
  if (!parts) throw new Error(`Not a birth: ${text}`);
  // Groups that took no part in the match are `undefined`. Left in, they would become `NaN`
  // instead of being absent.
  const known = Object.entries(parts).filter(([, digits]) => digits !== undefined);
  const numbers = Object.fromEntries(known.map(([name, digits]) => [name, Number(digits)]));
  // In hundredths of a degree, -74.01 giving -7401. Without a longitude this is `NaN`, but the
  // next line then doesn't use it.
  const lonE2 = Math.round(Number(longitude) * 100);
  const birthplace = longitude === undefined ? undefined : { cityId: 0, lonE2 };
  // The year 0 only satisfies the type: the pattern demands a year, so `numbers` overwrites it.
  // `1984-02` arrives as year 1984 and month 2.
  return natalEntry({ year: 0, ...numbers, timezone, birthplace });
}

function chartRows(chart: NatalChart): (readonly [label: string, value: string | undefined])[] {
  const { yearPillar, monthPillar, dayPillar, hourPillar, apparentWallTime } = chart;
  const { civilDayPillar, civilHourPillar, hexagram, yearDecision } = chart;
  const names = (...pillars: (typeof dayPillar)[]) =>
    pillars.map((pillar) => pillar?.name ?? '').join(' ');
  // The last two rows appear only if the chart has an apparent solar time. They put the day and
  // hour pillars by the clock beside those in the row of pillars, for comparison.
  return [
    ['year', String(yearDecision.year)],
    ['spring begins', yearDecision.lichunTime],
    ['pillars', names(yearPillar, monthPillar, dayPillar, hourPillar)],
    ['animal', `${chart.zodiac}, ${yearDecision.lunarYearAnimal ?? 'none'} by the lunar year`],
    ['star', chart.nineStarName],
    ['nayin', chart.nayin],
    ['double-hour', chart.doubleHourName],
    ['hexagram', hexagram?.label],
    ['solar time', apparentWallTime && formatHourMinute(apparentWallTime)],
    ['by the clock', apparentWallTime && names(civilDayPillar, civilHourPillar)],
  ];
}

function birthText(entry: NatalEntry, pillarDayPolicy = dayPolicyNamed('civil_00')): string {
  const text = textInNode('en');
  const chart = computeNatalChart(entry, { pillarDayPolicy });
  const fields = { ...entry, timezone: entry.timezone ?? '' };
  const rows = [
    ['key', natalKey(entry)],
    ...chartRows(chart),
    ['note', yearBoundaryNote(text, chart, { withYearOnly: true })],
    ['on entry', draftNote({ fields, chart }, text)],
  ];
  // An empty array vanishes in `flatMap`, which is how rows with an `undefined` or empty value are
  // left out.
  return rows.flatMap(([label, value]) => (value ? `${label!.padEnd(15)}${value}` : [])).join('\n');
}

function answerTo(args: readonly string[]): string {
  // A western longitude looks like an option.
  const isWestern = (arg: string) => /^-\d/.test(arg);
  const { values, positionals } = parseArgs({
    args: args.filter((arg) => !isWestern(arg)),
    allowPositionals: true,
    options: { day: { type: 'string', default: 'civil_00' } },
  });
  // A positive longitude stays among the positionals as the third. A negative one was held back
  // from `parseArgs`, so the default fetches it from the raw arguments: `1984-02-04
  // America/New_York -74` gives `-74`.
  const [birth, timezone, longitude = args.find(isWestern)] = positionals;
  if (birth === undefined) return usage;
  return birthText(birthIn(birth, timezone, longitude), dayPolicyNamed(values.day));
}

try {
  await ensureTimeZoneDatabase();
  console.log(answerTo(process.argv.slice(2)));
} catch (error) {
  console.error(error instanceof Error ? error.message : String(error));
  process.exitCode = 1;
}
