import { clamp } from '#base/numbers.ts';
import { radiansPerDegree } from '#calendar/angles.ts';
import { skyTextTone } from '#ui/color/rgb-triple.ts';
import { blendedSky, type SkyColors, skyAtHour, skyNearHour } from '#ui/skin/sky-colors.ts';
import type { DrawnPosition } from '#ui/sky/sky-numbers.ts';
import type { ScrubDay } from './scrub-day.ts';
import { lightHour, sunPlaceAt } from './sun-arc.ts';

/** The sky at one minute of a day. */
export interface SkyFrame {
  readonly colors: SkyColors;
  /** By the clock on the wall. */
  readonly hour: number;
  readonly noonHour: number;
  readonly lightHour: number;
  readonly sun: DrawnPosition;
  /** From 0 in daylight to 1 at night. */
  readonly darkness: number;
}

interface SkyLook {
  /** For skins with a light ground. */
  readonly light: boolean;
  /** The light changes from hour to hour and doesn't flow. */
  readonly stepwise: boolean;
}

export function skyFrameAt(
  { solarLongitude, scale: { noonHour } }: ScrubDay,
  minute: number,
  { light, stepwise }: SkyLook,
): SkyFrame {
  const hour = minute / 60;
  const ofLight = lightHour(hour, noonHour, solarLongitude);
  const sky = stepwise ? skyNearHour(ofLight) : skyAtHour(ofLight);
  const sun = sunPlaceAt(hour - noonHour, solarLongitude);
  return {
    colors: blendedSky(sky, { daylight: 1, nightStars: 0, light }),
    hour,
    noonHour,
    lightHour: ofLight,
    sun,
    darkness: clamp(0.15 - sun.altitude / (10 * radiansPerDegree), 0, 1),
  };
}

/** Whether dark letters are read better than light ones at the top of the sky. */
export const needsDarkInk = ({ colors }: SkyFrame): boolean =>
  skyTextTone(colors.zenith, colors.upper).dark;
