/*
 * Prints what the calendar modules say about one moment in one time zone and, where coordinates
 * are given, about the sky there. `questionIn` turns the arguments into a `Question`, and
 * `answerTo` turns its local reading into an instant, which most of the text functions then share
 * together with the `ZoneClock`. Those functions return titled blocks laid out by `section`, and
 * `answerTo` joins them with blank lines. The time zone database is awaited before the arguments
 * are looked at. Errors thrown on the way end in the `catch` at the bottom.
 */
import { parseArgs } from 'node:util';
import { roundHalfAwayFromZero } from '../../src/base/numbers.ts';
import type { GeoPoint } from '../../src/calendar/ambient-sky.ts';
import { formatHourMinute, readingOfWallMs, readingOn } from '../../src/calendar/clock-reading.ts';
import { culminationPhrase } from '../../src/calendar/culminations.ts';
import { daySpanOf } from '../../src/calendar/day-division.ts';
import { type DayTimeline, dayTimeline } from '../../src/calendar/day-timeline.ts';
import { gregorianDateText } from '../../src/calendar/gregorian.ts';
import { parseInstantText } from '../../src/calendar/instant-text.ts';
import { lodgeStars } from '../../src/calendar/lodge-stars.ts';
import { meridianLodgeAt } from '../../src/calendar/meridian-lodge.ts';
import { type MomentSnapshot, momentSnapshotAt } from '../../src/calendar/moment.ts';
import { nineStarName, nineStarOfYear } from '../../src/calendar/nine-stars.ts';
import type { DayPolicy } from '../../src/calendar/pillars.ts';
import { yearGanzhi } from '../../src/calendar/sexagenary.ts';
import { computeSkyDay, type HorizonStatus } from '../../src/calendar/sky-day.ts';
import {
  lichunYearOf,
  solarTermOccurrenceAt,
  solarTermsOfYear,
} from '../../src/calendar/solar-terms.ts';
import { solarTimeOffsetSeconds } from '../../src/calendar/solar-time.ts';
import { dialShadowAt } from '../../src/calendar/sundial.ts';
import { ensureTimeZoneDatabase, isKnownTimeZone } from '../../src/calendar/time-zones.ts';
import { ZoneClock } from '../../src/calendar/zone-clock.ts';
import { browserZone } from '../../src/platform/device-zone.ts';
import { dayPolicyNamed } from './day-policy.ts';

const usage = `npm run almanac -- READING [ZONE] [LATITUDE LONGITUDE] [--day zi_23] [--solar]

READING  what the clock shows there: 2024-02-10T12:00, or a date alone for its noon
ZONE     such as Asia/Shanghai; UTC where none is given
--day    civil_00 begins the day at midnight, zi_23 at 23:00
--solar  divides the day by the Sun at the place`;

type Rows = readonly (readonly [label: string, value: string])[];

/**
 * Pads labels to 14 characters so that the values line up. A longer label isn't cut but pushes its
 * value to the right, and one of 14 or more would touch it.
 */
function section(title: string, rows: Rows): string {
  return [title, ...rows.map(([label, value]) => `  ${label.padEnd(14)}${value}`)].join('\n');
}

/**
 * Rounds to the nearest minute before the reading is made, as the output has no seconds: 45,030
 * seconds are 750.5 minutes, which become 751 and print as 12:31.
 */
function clockTime(seconds: number): string {
  return formatHourMinute(readingOfWallMs(roundHalfAwayFromZero(seconds / 60) * 60_000));
}

/**
 * Compares with `undefined` rather than testing for truth, since an angle of 0 is a real one and
 * has to print as `0.0°`.
 */
function degrees(angle: number | undefined): string {
  return angle === undefined ? 'none' : `${angle.toFixed(1)}°`;
}

function dayText(day: DayTimeline): string {
  const { lunar, term, officers } = day;
  // One row for each segment of the day, labelled with its span. The segment brings its own day
  // pillar, so a change of pillar within the day shows in the list; a star marks the segments with
  // `isHuangdao`.
  const hours = day.segments.map((segment): [string, string] => [
    `${clockTime(segment.startSeconds)}–${clockTime(segment.endSeconds)}`,
    [segment.pillar, segment.huangdao, segment.isHuangdao ? '*' : ' ', segment.dayPillar].join(' '),
  ]);
  // An observance of several days shows its place among them, so `dayIndex` 2 with `length` 3
  // gives `2/3`, while one of a single day shows its id alone. An empty list joins to an empty
  // text, which `||` turns into `none`.
  return section('Day', [
    ['pillars', `${day.yearPillar} ${day.monthPillar} ${day.dayPillar}  ${day.nayin}`],
    ['lunar date', `${lunar.year} ${lunar.monthLabel}${lunar.dayLabel}`],
    ['term', `${term.current} since ${term.daysSince} days, ${term.next} in ${term.daysToNext}`],
    ['begins today', term.localTime ?? 'none'],
    ['officer', officers.jianchu],
    ['spirit', `${officers.huangdao}${officers.isHuangdao ? ' *' : ''}`],
    ['clash', `${officers.chong} ${officers.chongZhi}`],
    ['mansion', officers.xiu],
    ['moon', `${day.moonPhaseName} ${degrees(day.moonElongation)}`],
    [
      'observances',
      day.observances
        .map(({ id, dayIndex, length }) => (length > 1 ? `${id} ${dayIndex}/${length}` : id))
        .join(', ') || 'none',
    ],
    ['standard', `${day.standardOffsetMinutes} minutes ahead of UTC`],
    ['summer time', `${day.summerOffsetMinutes} minutes`],
    ['solar time', `${day.solarDeltaSeconds} seconds ahead of standard time`],
    ...hours,
  ]);
}

function momentText({ pillars, ...moment }: MomentSnapshot): string {
  const { yearPair, monthPair, dayPair, hourPair, doubleHour, apparent } = pillars;
  const { lunarDate, termStatus, moonPhase } = moment;
  const { minutesInto, phase } = moment.doubleHour;
  // The clock printed here is `apparent`, the reading that comes with the pillars, so with
  // `--solar` it can differ from the time that was typed. The lunar date may be missing and then
  // has its own wording. A lit fraction of 0.456 prints as 46 %.
  return section('Moment', [
    ['pillars', [yearPair, monthPair, dayPair, hourPair].map(({ name }) => name).join(' ')],
    [
      'lunar date',
      lunarDate ? `${lunarDate.year} ${lunarDate.monthLabel}${lunarDate.dayLabel}` : 'not known',
    ],
    ['double-hour', `${doubleHour.name} ${doubleHour.alias}, ${minutesInto} minutes in, ${phase}`],
    ['clock used', formatHourMinute(apparent)],
    ['sun', degrees(pillars.solarLongitude)],
    ['term', `${termStatus.current}, ${termStatus.next} in ${termStatus.daysToNext} whole days`],
    ['moon', `${moment.moonPhaseName}, ${Math.round(moonPhase.illuminatedFraction * 100)} % lit`],
  ]);
}

/**
 * Serves the Sun and the Moon alike, so the texts name neither. The `Record` type makes the
 * compiler ask for a text as soon as `HorizonStatus` gains a value.
 */
const statusTexts: Readonly<Record<HorizonStatus, string>> = {
  rise_set: 'rises and sets',
  rise_only: 'rises',
  set_only: 'sets',
  always_up: 'never sets',
  always_down: 'never rises',
  none: 'touches the horizon',
};

/**
 * Mixes two scales of time: `shadow` holds for the instant alone, `sky` for the whole local day
 * around it. Rows on rising, setting and twilight come from `sky`, those on where the bodies stand
 * from `shadow`.
 */
function skyText(clock: ZoneClock, instantMs: number, { latitude, longitude }: GeoPoint): string {
  const shadow = dialShadowAt(instantMs, latitude, longitude);
  // The date is that of the zone's clock, not of UTC: 20:00 UTC already belongs to the next day in
  // Shanghai.
  const day = daySpanOf(clock, clock.localDate(instantMs));
  const sky = computeSkyDay(day, latitude, longitude);
  // Takes a list, because a body may not rise or set at all on a given day. The instants are
  // turned into the zone's clock time one by one, so a clock change within the day is respected.
  const times = (instantsMs: readonly number[]) =>
    instantsMs.map((atMs) => formatHourMinute(clock.toLocal(atMs))).join(' ') || 'none';
  const { sun, moon } = shadow;
  return section('Sun and Moon', [
    ['sun', `${statusTexts[sky.sunStatus]}, ${sky.daylightMinutes} minutes of daylight`],
    ['sunrise, set', `${times(sky.sunrises)}, ${times(sky.sunsets)}`],
    ['dawn, dusk', `${times(sky.civilDawns)}, ${times(sky.civilDusks)}`],
    ['moon', `${statusTexts[sky.moonStatus]}, ${sky.moonAgeDays} days old, ${sky.moonPhaseName}`],
    ['moonrise, set', `${times(sky.moonrises)}, ${times(sky.moonsets)}`],
    ['sun stands', `${degrees(sun.altitude)} high, azimuth ${degrees(sun.azimuth)}`],
    ['moon stands', `${degrees(moon.altitude)} high, azimuth ${degrees(moon.azimuth)}`],
    ['dial shadow', `${degrees(shadow.shadowAzimuth)}, light: ${shadow.source}`],
  ]);
}

function meridianText(clock: ZoneClock, instantMs: number, place: GeoPoint): string {
  const { index, siderealAngle } = meridianLodgeAt(instantMs, place.latitude, place.longitude);
  const { hour } = clock.toLocal(instantMs);
  // Unlike the mansion above, which follows from instant and place, the phrase depends on the hour
  // of the zone's clock and the index of the solar term.
  const phrase = culminationPhrase(hour, solarTermOccurrenceAt(instantMs, 0).index);
  return section('Meridian', [
    ['mansion', `${lodgeStars[index]!.lodge}, sidereal angle ${degrees(siderealAngle)}`],
    ['old calendar', phrase.simplified],
  ]);
}

function yearText(clock: ZoneClock, year: number): string {
  // The offset is asked for at the start of a term, not once for the year, so that terms in summer
  // time and in winter can both show the local clock.
  const terms = solarTermsOfYear(year, 0, (startMs) => clock.offsetMinutesAt(startMs));
  return section(
    `Year ${year} ${yearGanzhi(year)} ${nineStarName(nineStarOfYear(year))}`,
    terms.map(({ name, localStart }) => [
      name,
      `${gregorianDateText(localStart)} ${formatHourMinute(localStart)}`,
    ]),
  );
}

/**
 * The arguments after checking. Where `apparentSolarTime` is true, `place` is set, because
 * `questionIn` refuses the one without the other. `readingText` is still unparsed.
 */
interface Question {
  readonly readingText: string;
  readonly zoneId: string;
  readonly place: GeoPoint | undefined;
  readonly dayPolicy: DayPolicy;
  readonly apparentSolarTime: boolean;
}

/**
 * Gives `undefined` when there is no reading, which the caller answers with the usage text; an
 * unknown zone or option throws instead.
 */
function questionIn(args: readonly string[]): Question | undefined {
  // A southern latitude looks like an option, so the numbers are taken out first.
  const isNumber = (arg: string) => /^[-+]?\d+(\.\d+)?$/.test(arg);
  // The order decides: the first number is the latitude, the second the longitude. The pattern
  // must fit the whole argument, so `-33.9` is a number while `2024-02-10` stays a reading.
  const [latitude, longitude] = args.filter(isNumber).map(Number);
  const { values, positionals } = parseArgs({
    args: args.filter((arg) => !isNumber(arg)),
    allowPositionals: true,
    options: {
      day: { type: 'string', default: 'civil_00' },
      solar: { type: 'boolean', default: false },
    },
  });
  const [readingText, zoneId = 'UTC'] = positionals;
  if (readingText === undefined) return undefined;
  if (!isKnownTimeZone(zoneId)) throw new Error(`There is no time zone ${zoneId}.`);
  // A single number makes no place, and zero is a valid coordinate, hence the comparison with
  // `undefined`.
  const hasPlace = latitude !== undefined && longitude !== undefined;
  if (values.solar && !hasPlace) throw new Error('Apparent solar time needs a place.');
  return {
    readingText,
    zoneId,
    place: hasPlace ? { latitude, longitude } : undefined,
    dayPolicy: dayPolicyNamed(values.day),
    apparentSolarTime: values.solar,
  };
}

function answerTo({ readingText, zoneId, place, dayPolicy, apparentSolarTime }: Question): string {
  const clock = new ZoneClock(zoneId, browserZone);
  const written = parseInstantText(readingText).reading;
  // A date without a `T` gets hour 12, so `2024-02-10` is read as noon of that day.
  const reading = readingText.includes('T') ? written : readingOn(written, 12);
  const instantMs = clock.fromLocal(reading);
  // Taken at the instant itself, so it includes summer time if that is in force then.
  const offsetMinutes = clock.offsetMinutesAt(instantMs);
  // Hundredths of a degree: 121.47 becomes 12147. Without a place it stays `undefined`.
  const longitudeE2 = place && Math.round(place.longitude * 100);
  // `questionIn` has already made sure of a place; the second condition is there for the type
  // checker.
  const solarDeltaSeconds =
    apparentSolarTime && longitudeE2 !== undefined
      ? solarTimeOffsetSeconds(instantMs, longitudeE2, offsetMinutes)
      : undefined;
  // The two blocks that need coordinates are left out without a place. The year listed comes from
  // `lichunYearOf`, not from the reading, so early in January it needn't be the calendar year.
  return [
    `${gregorianDateText(reading)} ${formatHourMinute(reading)} ${zoneId}`,
    dayText(dayTimeline(clock, reading, { dayPolicy, apparentSolarTime, longitudeE2 })),
    momentText(momentSnapshotAt(instantMs, offsetMinutes, { dayPolicy, solarDeltaSeconds })),
    ...(place ? [skyText(clock, instantMs, place), meridianText(clock, instantMs, place)] : []),
    yearText(clock, lichunYearOf(instantMs)),
  ].join('\n\n');
}

try {
  // Has to come first, as `questionIn` looks up the zone and `answerTo` builds a clock on it.
  await ensureTimeZoneDatabase();
  const question = questionIn(process.argv.slice(2));
  console.log(question ? answerTo(question) : usage);
} catch (error) {
  console.error(error instanceof Error ? error.message : String(error));
  // Sets the code instead of calling `process.exit`, which could cut off output that is still
  // being written.
  process.exitCode = 1;
}
