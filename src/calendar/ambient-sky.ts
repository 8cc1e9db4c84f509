import { floorMod, roundHalfAwayFromZero } from '#base/numbers.ts';
import { msPerMinute, readingAt } from './clock-reading.ts';
import { fallbackMoonPosition, moonPositionAt } from './moon.ts';
import { fallbackSunPosition, sunPositionAt } from './sun.ts';

export interface GeoPoint {
  readonly latitude: number;
  readonly longitude: number;
}

/** Sun and Moon in steps too small to see, so that a scene is painted anew only when it differs. */
export interface AmbientSky {
  readonly sunAltitude: number;
  /** In even degrees, as that of the Moon. */
  readonly sunAzimuth: number;
  readonly isAfternoon: boolean;
  readonly moonAltitude: number;
  readonly moonAzimuth: number;
  /** In twentieths of the disc. */
  readonly moonIllumination: number;
}

/** Quantised, the sky moves on only every quarter of an hour. */
export function ambientSkyAt(
  instantMs: number,
  offsetMinutes: number,
  place: GeoPoint | undefined,
  { quantise = false }: { readonly quantise?: boolean } = {},
): AmbientSky {
  const atMs = quantise ? instantMs - floorMod(instantMs, 15 * msPerMinute) : instantMs;
  const { hour, minute } = readingAt(atMs, offsetMinutes);
  const sun = place
    ? sunPositionAt(atMs, place.latitude, place.longitude)
    : fallbackSunPosition(hour + minute / 60);
  const moon = place ? moonPositionAt(atMs, sun, place.latitude) : fallbackMoonPosition(sun);
  return {
    sunAltitude: roundHalfAwayFromZero(sun.altitude),
    sunAzimuth: evenAzimuth(sun.azimuth),
    isAfternoon: sun.hourAngle > 0,
    moonAltitude: roundHalfAwayFromZero(moon.altitude),
    moonAzimuth: evenAzimuth(moon.azimuth),
    moonIllumination: roundHalfAwayFromZero(moon.illuminatedFraction * 20),
  };
}

function evenAzimuth(azimuth: number): number {
  return (roundHalfAwayFromZero(azimuth / 2) * 2) % 360;
}

export type Hemisphere = 'north' | 'south' | 'equatorial';

/** Near the equator the seasons of neither side are felt. */
export function hemisphereOf(latitude: number): Hemisphere {
  if (Math.abs(latitude) < 15) return 'equatorial';
  return latitude < 0 ? 'south' : 'north';
}
