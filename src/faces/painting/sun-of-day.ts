import { msPerDay, msPerMinute } from '#calendar/clock-reading.ts';
import { skyDayCached } from '#calendar/sky-day.ts';
import { sunPositionAt } from '#calendar/sun.ts';
import type { WallpaperSceneTime } from './scene-time.ts';

/** In degrees, north and east positive. */
interface Coordinates {
  readonly latitude: number;
  readonly longitude: number;
}

export const midnightOf = ({ instantMs, local }: WallpaperSceneTime): number =>
  instantMs - (60 * local.hour + local.minute) * msPerMinute;

/** The instants at which the sun rises and sets; neither on polar days and nights. */
export function sunriseSunset(
  time: WallpaperSceneTime,
  { latitude, longitude }: Coordinates,
): { readonly rise: number | undefined; readonly set: number | undefined } {
  const startMs = midnightOf(time);
  const day = { startMs, endMs: startMs + msPerDay };
  const { sunrises, sunsets } = skyDayCached(day, latitude, longitude);
  return { rise: sunrises[0], set: sunsets[0] };
}

export interface SunSample {
  /** Of the day. */
  readonly share: number;
  readonly altitude: number;
}

const samples = 288;

/** The way of the sun through the day of a picture, every five minutes. */
export function sunThroughDay(
  time: WallpaperSceneTime,
  { latitude, longitude }: Coordinates,
): readonly SunSample[] {
  const midnight = midnightOf(time);
  return Array.from({ length: samples + 1 }, (_, sample) => {
    const share = sample / samples;
    const { altitude } = sunPositionAt(midnight + share * msPerDay, latitude, longitude);
    return { share, altitude };
  });
}
