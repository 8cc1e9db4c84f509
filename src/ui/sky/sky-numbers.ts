import { clamp, floorMod } from '#base/numbers.ts';
import { radiansPerDegree } from '#calendar/angles.ts';

/** All drawn skies are seen from here: 34.4 degrees north, the old capitals on the Yellow River. */
const latitude = 34.4 * radiansPerDegree;

export interface DrawnPosition {
  /** In radians; the azimuth is counted from the south. */
  readonly altitude: number;
  readonly azimuth: number;
}

export function horizontalAtFixedLatitude(
  hourAngleDegrees: number,
  declination: number,
): DrawnPosition {
  const hourAngle = hourAngleDegrees * radiansPerDegree;
  const [sine, cosine] = [Math.sin(latitude), Math.cos(latitude)];
  const height =
    sine * Math.sin(declination) + cosine * Math.cos(declination) * Math.cos(hourAngle);
  return {
    altitude: Math.asin(clamp(height, -1, 1)),
    azimuth: Math.atan2(
      Math.sin(hourAngle),
      Math.cos(hourAngle) * sine - Math.tan(declination) * cosine,
    ),
  };
}

/** An angle in degrees as a share of the circle. */
export const phaseFraction = (degrees: number): number => floorMod(degrees, 360) / 360;

/** The last of the rising values that isn't above the given one; the first when all are. */
export const lastIndexAtMost = (values: readonly number[], most: number): number =>
  Math.max(
    0,
    values.findLastIndex((value) => value <= most),
  );
