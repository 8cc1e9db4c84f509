/*
 * Works out whether the sun or the moon throws a dial's shadow at an instant and place, and where
 * it falls. The coordinates are checked first, then the sun is placed, and the moon with its help.
 * Both positions go into the result, whichever body is chosen.
 */
import { ArgumentError } from '#base/argument-error.ts';
import { type MoonPosition, moonPositionAt } from './moon.ts';
import { type SunPosition, sunPositionAt } from './sun.ts';

export type DialShadowSource = 'sun' | 'moon' | 'none';

/** Which body throws the shadow on a sundial, and where to. */
export interface DialShadowResult {
  readonly source: DialShadowSource;
  readonly altitude: number | undefined;
  readonly azimuth: number | undefined;
  readonly shadowAzimuth: number | undefined;
  readonly isNight: boolean;
  readonly sun: SunPosition;
  readonly moon: MoonPosition;
}

export function dialShadowAt(
  instantMs: number,
  latitude: number,
  longitude: number,
): DialShadowResult {
  // Written as a negation so that NaN is refused too; `> 90` would let it through.
  if (!(Math.abs(latitude) <= 90)) {
    throw new ArgumentError('纬度须在 -90 到 90 之间', { name: 'latitude', value: latitude });
  }
  if (!(Math.abs(longitude) <= 180)) {
    throw new ArgumentError('经度须在 -180 到 180 之间', { name: 'longitude', value: longitude });
  }
  const sun = sunPositionAt(instantMs, latitude, longitude);
  const moon = moonPositionAt(instantMs, sun, latitude);
  const isNight = sun.altitude < -0.8;
  const moonIsBright = moon.altitude > 3 && moon.illuminatedFraction > 0.2;
  const source = !isNight ? 'sun' : moonIsBright ? 'moon' : 'none';
  // With 'none' there is no light, so the three angles stay undefined. Otherwise a light at 270
  // throws its shadow to (270 + 180) % 360 = 90.
  const light = { sun, moon, none: undefined }[source];
  return {
    source,
    altitude: light?.altitude,
    azimuth: light?.azimuth,
    shadowAzimuth: light && (light.azimuth + 180) % 360,
    isNight,
    sun,
    moon,
  };
}
