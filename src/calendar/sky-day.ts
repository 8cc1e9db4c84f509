/*
 * Works out when the Sun and the Moon rise and set during one day at one place, with twilight,
 * daylight and the Moon's phase. Each body is turned into a height above its own threshold, and
 * one scan samples that height through the day and narrows down each change of sign. Daylight is
 * then added up from the Sun's events. Results go into a small cache, which other code can also
 * fill under the same key.
 */
import { bisect } from './bisect.ts';
import { msPerDay, msPerMinute } from './clock-reading.ts';
import { arcsinDeg } from './equatorial.ts';
import { altitudeDeg } from './horizontal.ts';
import { julianDayOf } from './julian-day.ts';
import { moonAgeDays, moonEquatorialAt, moonPhaseAt, moonPhaseName } from './moon.ts';
import { sunEquatorialAt } from './sun.ts';

/** From one midnight to the next, which are 23 or 25 hours apart where clocks change. */
export interface DaySpan {
  /**
   * Instants in milliseconds; endMs is the next day's startMs, and events are kept at least a
   * minute before it.
   */
  readonly startMs: number;
  readonly endMs: number;
}

/** A body passes its horizon. */
export interface HorizonEvent {
  readonly instantMs: number;
  readonly isRise: boolean;
}

/**
 * Tells which kinds of event the day has or, if it has none, on which side of the horizon the body
 * stays.
 */
export type HorizonStatus =
  'rise_set' | 'rise_only' | 'set_only' | 'always_up' | 'always_down' | 'none';

export interface HorizonScan {
  readonly events: readonly HorizonEvent[];
  readonly rises: readonly number[];
  readonly sets: readonly number[];
  readonly status: HorizonStatus;
  /**
   * Events only tell changes, so daylightMinutes needs this to know how the day begins.
   */
  readonly isUpAtStart: boolean;
}

/** Sun and Moon on one day at one place. What rises and sets does so at instants. */
export interface SkyDay {
  readonly sunStatus: HorizonStatus;
  /**
   * Empty on a day without a sunrise, as near the poles; the other lists work the same way.
   */
  readonly sunrises: readonly number[];
  readonly sunsets: readonly number[];
  readonly daylightMinutes: number;
  readonly civilDawns: readonly number[];
  readonly civilDusks: readonly number[];
  readonly moonStatus: HorizonStatus;
  readonly moonrises: readonly number[];
  readonly moonsets: readonly number[];
  readonly moonAgeDays: number;
  readonly moonPhaseName: string;
}

/** Refraction and the half width of the disc lift the Sun's edge over the horizon. */
const sunriseAltitude = -0.8333333333333334;
const civilTwilightAltitude = -6;
const earthRadiusKm = 6378.14;

export function computeSkyDay(day: DaySpan, latitude: number, longitude: number): SkyDay {
  // Clocks that change do so in the night.
  const noon = julianDayOf(day.endMs - msPerDay / 2);
  // Both scans sample the same day at the same places, so the second finds the values of the
  // first.
  const sunAltitudeAt = remembering((julianDay) => {
    const { rightAscension, declination } = sunEquatorialAt(julianDay);
    return altitudeDeg(julianDay, latitude, longitude, rightAscension, declination);
  });
  // Subtracting the threshold moves the wanted altitude to zero, which is what the scan looks for.
  const sun = scanHorizonCrossings((jd) => sunAltitudeAt(jd) - sunriseAltitude, day);
  const civil = scanHorizonCrossings((jd) => sunAltitudeAt(jd) - civilTwilightAltitude, day);
  const moon = scanHorizonCrossings((julianDay) => {
    const { rightAscension, declination, distanceKm } = moonEquatorialAt(julianDay);
    const parallax = arcsinDeg(earthRadiusKm / distanceKm);
    const altitude = altitudeDeg(julianDay, latitude, longitude, rightAscension, declination);
    // The Moon is near enough for parallax to matter, and it changes with distance. At 384,400 km
    // it is about 0.95°, so the Moon rises at about 0.69 - 0.57 = 0.12°, above the horizon rather
    // than below it like the Sun.
    return altitude - (0.7275 * parallax - 0.5666);
  }, day);
  return {
    sunStatus: sun.status,
    sunrises: sun.rises,
    sunsets: sun.sets,
    daylightMinutes: daylightMinutes(sun, day),
    civilDawns: civil.rises,
    civilDusks: civil.sets,
    moonStatus: moon.status,
    moonrises: moon.rises,
    moonsets: moon.sets,
    moonAgeDays: moonAgeDays(noon),
    moonPhaseName: moonPhaseName(moonPhaseAt(noon).elongation),
  };
}

/** Both scans of the Sun ask for the same moments. */
function remembering(compute: (key: number) => number): (key: number) => number {
  const known = new Map<number, number>();
  return (key) => {
    const value = known.get(key) ?? compute(key);
    known.set(key, value);
    return value;
  };
}

/**
 * A body that crosses and comes back between two samples goes unnoticed.
 */
const sampleMs = 5 * msPerMinute;

/** Finds when the height passes zero during the day, to the minute. */
export function scanHorizonCrossings(
  heightAt: (julianDay: number) => number,
  { startMs, endMs }: DaySpan,
): HorizonScan {
  const startJd = julianDayOf(startMs);
  // Rounded up, so the last step may be shorter and the last place is exactly the end of the day.
  // A day of 24 hours has 288 steps and 289 samples.
  const count = Math.ceil((endMs - startMs) / sampleMs);
  const places = Array.from({ length: count + 1 }, (_, i) =>
    i === count ? julianDayOf(endMs) : startJd + (i * sampleMs) / msPerDay,
  );
  const samples = places.map(heightAt);
  const events: HorizonEvent[] = [];
  const add = (julianDay: number, isRise: boolean) => {
    // Rounds to the nearest minute, counted from the start of the day.
    const minute = Math.floor(((julianDay - startJd) * msPerDay) / msPerMinute + 0.5);
    // The last half minute of the day belongs to it: the next day doesn't look back.
    const instantMs = Math.min(startMs + minute * msPerMinute, endMs - msPerMinute);
    events.push({ instantMs, isRise });
  };
  for (let i = 0; i < count; i++) {
    const from = places[i]!;
    const height = samples[i]!;
    const next = samples[i + 1]!;
    if (height === 0) {
      // Within the day, a sample of exactly zero is a rise if the height came from below and a set
      // if it goes below next. Touching zero from below is both, from above neither.
      const previous = samples[i === 0 ? 1 : i - 1]!;
      if (previous < 0) add(from, true);
      if (next < 0) add(from, false);
    } else if (height * next < 0) {
      // The product is negative only for opposite signs. A zero at the far end of the step doesn't
      // count here, so the next step handles it and no event comes twice.
      const isRise = height < 0;
      // False at the start of the step and true at its end, so bisect closes in on the place where
      // it turns.
      const isPast = (julianDay: number) =>
        isRise ? heightAt(julianDay) > 0 : heightAt(julianDay) <= 0;
      add(bisect(isPast, from, places[i + 1]!), isRise);
    }
  }
  const rises = events.filter(({ isRise }) => isRise).map(({ instantMs }) => instantMs);
  const sets = events.filter(({ isRise }) => !isRise).map(({ instantMs }) => instantMs);
  return {
    events,
    rises,
    sets,
    status: statusOf(rises, sets, samples),
    isUpAtStart: samples[0]! > 0,
  };
}

function statusOf(
  rises: readonly number[],
  sets: readonly number[],
  samples: readonly number[],
): HorizonStatus {
  if (rises.length > 0) return sets.length > 0 ? 'rise_set' : 'rise_only';
  if (sets.length > 0) return 'set_only';
  if (samples.every((height) => height > 0)) return 'always_up';
  if (samples.every((height) => height < 0)) return 'always_down';
  // Left for a day without events on which some sample is exactly zero, as when the height touches
  // zero from above.
  return 'none';
}

function daylightMinutes(
  { events, isUpAtStart }: HorizonScan,
  { startMs, endMs }: DaySpan,
): number {
  let totalMs = 0;
  let sinceMs = startMs;
  let isUp = isUpAtStart;
  // The end of the day is added as a last event, so that a Sun still up is counted until then.
  // With no events and the Sun up at the start, this gives the whole day, 1440 minutes for 24
  // hours.
  for (const { instantMs, isRise } of [...events, { instantMs: endMs, isRise: false }]) {
    if (isUp) totalMs += instantMs - sinceMs;
    sinceMs = instantMs;
    isUp = isRise;
  }
  return totalMs / msPerMinute;
}

const cacheLimit = 64;
/**
 * A Map keeps the order of insertion, so its first key is the oldest entry. Reading doesn't move
 * an entry, so even one in constant use is dropped in its turn.
 */
const cache = new Map<string, SkyDay>();

/** A worker that computes days ahead hands them over under this key. */
export const skyDayKey = ({ startMs, endMs }: DaySpan, latitude: number, longitude: number) =>
  [startMs, endMs, latitude, longitude].join('/');

export const isSkyDayCached = (key: string): boolean => cache.has(key);

export function skyDayCachePut(key: string, skyDay: SkyDay): void {
  const [oldest] = cache.keys();
  if (cache.size >= cacheLimit && oldest !== undefined) cache.delete(oldest);
  cache.set(key, skyDay);
}

/**
 * Takes the same arguments as computeSkyDay. Calls for the same day and place share one object
 * until it drops out of the cache.
 */
export function skyDayCached(...where: Parameters<typeof computeSkyDay>): SkyDay {
  const key = skyDayKey(...where);
  const known = cache.get(key);
  if (known) return known;
  const skyDay = computeSkyDay(...where);
  skyDayCachePut(key, skyDay);
  return skyDay;
}
