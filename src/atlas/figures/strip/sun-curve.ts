import { floorMod } from '#base/numbers.ts';
import { degreesPerRadian, sinDeg } from '#calendar/angles.ts';
import type { Size } from '#ui/layout/device-layout.ts';
import type { Point } from '../paths.ts';

// The Sun's height over the equator through a year that begins at 立春.

const tilt = 23.44;
const yearStart = 315;
export const sideMargin = 16;

/** How much of the year has passed when the Sun stands at a longitude; at its end it is 1. */
const yearFraction = (longitude: number): number =>
  longitude >= yearStart && longitude <= yearStart + 360
    ? (longitude - yearStart) / 360
    : floorMod(longitude - yearStart, 360) / 360;

export const stripX = (longitude: number, width: number): number =>
  sideMargin + (width - 2 * sideMargin) * yearFraction(longitude);

export const equatorY = (height: number): number => 0.52 * height;
export const amplitude = (height: number): number => 0.3 * height;

export function declinationY(longitude: number, height: number): number {
  const declination = Math.asin(sinDeg(tilt) * sinDeg(longitude)) * degreesPerRadian;
  return equatorY(height) - (amplitude(height) * declination) / tilt;
}

/** The curve between two longitudes. */
export function sunCurve([from, to]: readonly [number, number], size: Size): readonly Point[] {
  const count = Math.floor((to - from) / 2) + 1;
  return Array.from({ length: count }, (_, step): Point => {
    const longitude = from + 2 * step;
    return [stripX(longitude, size.width), declinationY(longitude, size.height)];
  });
}

export const wholeYear = [yearStart, yearStart + 360] as const;
