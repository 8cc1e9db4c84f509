import { bisect } from './bisect.ts';
import { arcsinDeg } from './equatorial.ts';
import { dayNumberOf } from './gregorian.ts';
import { altitudeDeg } from './horizontal.ts';
import { moonAgeDays, moonEquatorialAt, moonPhaseAt, moonPhaseName } from './moon.ts';
import { sunEquatorialAt } from './sun.ts';

/** A body passes its horizon, that many minutes after local midnight. */
export interface HorizonEvent {
  readonly minute: number;
  readonly isRise: boolean;
}

export type HorizonStatus =
  'rise_set' | 'rise_only' | 'set_only' | 'always_up' | 'always_down' | 'none';

export interface HorizonScan {
  readonly events: readonly HorizonEvent[];
  readonly rises: readonly number[];
  readonly sets: readonly number[];
  readonly status: HorizonStatus;
  readonly isUpAtStart: boolean;
}

/** Sun and Moon on one day at one place. Times are minutes since local midnight. */
export interface SkyDay {
  readonly sunStatus: HorizonStatus;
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

export function computeSkyDay(
  year: number,
  month: number,
  day: number,
  latitude: number,
  longitude: number,
  offsetMinutes: number,
): SkyDay {
  const midnight = localMidnightJd(year, month, day, offsetMinutes);
  const noon = midnight + 0.5;
  const sunAltitudeAt = remembering((julianDay) => {
    const { rightAscension, declination } = sunEquatorialAt(julianDay);
    return altitudeDeg(julianDay, latitude, longitude, rightAscension, declination);
  });
  const sun = scanHorizonCrossings((jd) => sunAltitudeAt(jd) - sunriseAltitude, midnight);
  const civil = scanHorizonCrossings((jd) => sunAltitudeAt(jd) - civilTwilightAltitude, midnight);
  const moon = scanHorizonCrossings((julianDay) => {
    const { rightAscension, declination, distanceKm } = moonEquatorialAt(julianDay);
    const parallax = arcsinDeg(earthRadiusKm / distanceKm);
    const altitude = altitudeDeg(julianDay, latitude, longitude, rightAscension, declination);
    return altitude - (0.7275 * parallax - 0.5666);
  }, midnight);
  return {
    sunStatus: sun.status,
    sunrises: sun.rises,
    sunsets: sun.sets,
    daylightMinutes: daylightMinutes(sun),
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

export function localMidnightJd(
  year: number,
  month: number,
  day: number,
  offsetMinutes: number,
): number {
  return dayNumberOf({ year, month, day }) - 0.5 - offsetMinutes / 1440;
}

const samplesPerDay = 288;

/** Finds when the height passes zero in the 24 hours from the start. */
export function scanHorizonCrossings(
  heightAt: (julianDay: number) => number,
  startJd: number,
): HorizonScan {
  const samples = Array.from({ length: samplesPerDay + 1 }, (_, i) =>
    heightAt(startJd + i / samplesPerDay),
  );
  const events: HorizonEvent[] = [];
  const add = (julianDay: number, isRise: boolean) => {
    const minute = Math.floor((julianDay - startJd) * 1440 + 0.5);
    // The last half minute of the day belongs to it: the next day doesn't look back.
    events.push({ minute: Math.min(minute, 1439), isRise });
  };
  for (let i = 0; i < samplesPerDay; i++) {
    const from = startJd + i / samplesPerDay;
    const height = samples[i]!;
    const next = samples[i + 1]!;
    if (height === 0) {
      const previous = samples[i === 0 ? 1 : i - 1]!;
      if (previous < 0) add(from, true);
      if (next < 0) add(from, false);
    } else if (height * next < 0) {
      const isRise = height < 0;
      const isPast = (julianDay: number) =>
        isRise ? heightAt(julianDay) > 0 : heightAt(julianDay) <= 0;
      add(bisect(isPast, from, startJd + (i + 1) / samplesPerDay), isRise);
    }
  }
  const rises = events.filter(({ isRise }) => isRise).map(({ minute }) => minute);
  const sets = events.filter(({ isRise }) => !isRise).map(({ minute }) => minute);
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
  return 'none';
}

export function daylightMinutes({ status, events, isUpAtStart }: HorizonScan): number {
  if (status === 'always_up') return 1440;
  if (status === 'always_down') return 0;
  let total = 0;
  let since = 0;
  let isUp = isUpAtStart;
  for (const { minute, isRise } of [...events, { minute: 1440, isRise: false }]) {
    if (isUp) total += minute - since;
    since = minute;
    isUp = isRise;
  }
  return total;
}

const cacheLimit = 64;
const cache = new Map<string, SkyDay>();

/** A worker that computes days ahead hands them over under this key. */
export function skyDayKey(
  year: number,
  month: number,
  day: number,
  latitude: number,
  longitude: number,
  offsetMinutes: number,
): string {
  const place = [latitude, longitude].map((angle) =>
    Number.isInteger(angle) ? angle.toFixed(1) : String(angle),
  );
  return `${year}-${month}-${day}/${place.join('/')}/${offsetMinutes}`;
}

export const isSkyDayCached = (key: string): boolean => cache.has(key);

export function skyDayCachePut(key: string, skyDay: SkyDay): void {
  const [oldest] = cache.keys();
  if (cache.size >= cacheLimit && oldest !== undefined) cache.delete(oldest);
  cache.set(key, skyDay);
}

export function skyDayCached(...where: Parameters<typeof computeSkyDay>): SkyDay {
  const key = skyDayKey(...where);
  const known = cache.get(key);
  if (known) return known;
  const skyDay = computeSkyDay(...where);
  skyDayCachePut(key, skyDay);
  return skyDay;
}
