import { onDemand } from '#base/on-demand.ts';
import { dayStamp, homeTimeZoneOf } from '#calendar/day-keys.ts';
import { dayNumberOf } from '#calendar/gregorian.ts';
import { julianDayOf } from '#calendar/julian-day.ts';
import { lunarDateIfKnown } from '#calendar/lunar-date.ts';
import { solarLongitudeDeg } from '#calendar/solar-longitude.ts';
import {
  localDateOfTerm,
  type SolarTermTime,
  shiftedTerm,
  solarTermOccurrenceAt,
  solarTermsOfYear,
} from '#calendar/solar-terms.ts';
import { ZoneClock } from '#calendar/zone-clock.ts';
import type { AppServices } from '#services/services.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { NatalChart } from '#store/birth/natal-chart.ts';
import { latestSignOfDay, signsAroundDay } from '#store/readings/sign-history.ts';
import type { ReadingServices } from './day-index.ts';
import { lunarMonthKey } from './month-groups.ts';
import { type ReadingTallies, readingTalliesOf } from './reading-tallies.ts';

/** What a day is for the user: its place in the solar year, their signs so far, and their birth. */
export interface DayContext {
  readonly instantMs: number;
  readonly clock: ZoneClock;
  readonly signs: readonly SignResult[];
  readonly tallies: ReadingTallies;
  /** Of the signs cast in the present lunar month. */
  readonly monthTallies: ReadingTallies;
  readonly latestSignOfDay: SignResult | undefined;
  /** The 24 terms of the present solar year. */
  readonly terms: readonly SolarTermTime[];
  readonly currentTerm: SolarTermTime;
  readonly nextTerm: SolarTermTime;
  /** 0 on the day on which the term began. */
  readonly daysIntoTerm: number;
  readonly sunLongitude: number;
  readonly chart: NatalChart | undefined;
  /** Only where the hour of birth is known. */
  readonly natalHexagram: number | undefined;
}

export type DayServices = ReadingServices & Pick<AppServices, 'natal'>;

export function buildDayContext(services: DayServices, instantMs: number): DayContext {
  const { settings, platform, readings, natal } = services;
  const clock = new ZoneClock(homeTimeZoneOf(settings, platform.zone), platform.zone);
  const offsetMinutes = clock.offsetMinutesAt(instantMs);
  const offsetAt = (atMs: number) => clock.offsetMinutesAt(atMs);
  // The home screen asks for the day at each start, and needs none of the signs.
  const signs = onDemand(() => readings.current.shelfSignsWithoutExamples);
  const tallies = onDemand(() => readingTalliesOf(signs()));
  const monthTallies = onDemand(() =>
    readingTalliesOf(signs().filter(({ calendar }) => lunarMonthKey(calendar.lunarDate) === month)),
  );
  const recentSigns = () => signsAroundDay(readings.current, instantMs);
  const latestSign = onDemand(() =>
    latestSignOfDay(recentSigns(), instantMs, settings, platform.zone),
  );
  const lunarDate = lunarDateIfKnown(clock.localDate(instantMs));
  const month = lunarDate && lunarMonthKey(lunarDate);
  const currentTerm = solarTermOccurrenceAt(instantMs, offsetMinutes, offsetAt);
  const daysIntoTerm =
    dayNumberOf(clock.localDate(instantMs)) - dayNumberOf(localDateOfTerm(currentTerm));
  const { chart } = natal;
  return {
    instantMs,
    clock,
    get signs() {
      return signs();
    },
    get tallies() {
      return tallies();
    },
    get monthTallies() {
      return monthTallies();
    },
    get latestSignOfDay() {
      return latestSign();
    },
    terms: solarTermsOfYear(currentTerm.year, offsetMinutes, offsetAt),
    currentTerm,
    nextTerm: shiftedTerm(currentTerm, 1, offsetMinutes, offsetAt),
    daysIntoTerm: Math.max(0, daysIntoTerm),
    sunLongitude: solarLongitudeDeg(julianDayOf(instantMs)),
    chart,
    natalHexagram: chart?.hexagram?.primary.number,
  };
}

/** Another moment of the same day. What counts signs stays shared. */
export const dayContextAt = (day: DayContext, instantMs: number): DayContext =>
  Object.create(day, {
    instantMs: { value: instantMs },
    sunLongitude: { value: solarLongitudeDeg(julianDayOf(instantMs)) },
  });

interface Known {
  readonly madeFrom: readonly unknown[];
  readonly context: DayContext;
}

let known: Known | undefined;

/**
 * The context of the present day. All pages share one, which lasts until the day, the term, the
 * user's signs, birth or home zone are different.
 */
export function presentDayContext(services: DayServices): DayContext {
  const { settings, platform, readings, natal } = services;
  const nowMs = platform.clock.now();
  const isInTerm =
    known !== undefined &&
    nowMs >= known.context.currentTerm.startMs &&
    nowMs < known.context.nextTerm.startMs;
  const madeFrom = [
    readings.repository.entryIndexOf(readings.current.scope),
    readings.repository.libraries.value,
    natal.chart,
    dayStamp(settings, nowMs, platform.zone),
  ];
  if (isInTerm && madeFrom.every((part, place) => part === known!.madeFrom[place]))
    return known!.context;
  known = { madeFrom, context: buildDayContext(services, nowMs) };
  return known.context;
}
