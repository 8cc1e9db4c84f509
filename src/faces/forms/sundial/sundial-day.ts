import { type ClockReading, readingOn } from '#calendar/clock-reading.ts';
import { hourBranchOf } from '#calendar/double-hours.ts';
import { branches } from '#calendar/sexagenary.ts';
import { sunPositionAt } from '#calendar/sun.ts';
import type { FramePlace } from '../../desk/place-of-frame.ts';
import { clockAt, instantByDay, type WallpaperSceneTime } from '../../painting/scene-time.ts';
import { sunriseSunset } from '../../painting/sun-of-day.ts';

export interface HourMark {
  readonly branch: string;
  /** Where the shadow falls then, in degrees clockwise from north. */
  readonly azimuth: number;
}

/** What the plate of a sundial has for one day at one place. */
export interface SundialDay {
  readonly sunrise: ClockReading | undefined;
  readonly sunset: ClockReading | undefined;
  /** Where the shadow is when the sun rises and sets. */
  readonly sweep: readonly [from: number, to: number] | undefined;
  readonly marks: readonly HourMark[];
}

const markedHours = [8, 10, 12, 14, 16];
/** The sun's upper edge is on the horizon. */
const horizon = -0.8;

export function sundialDay(time: WallpaperSceneTime, place: FramePlace): SundialDay {
  const sunAt = (instantMs: number) => sunPositionAt(instantMs, place.latitude, place.longitude);
  const shadowOf = (azimuth: number) => (azimuth + 180) % 360;
  const onClock = (instantMs: number | undefined) =>
    instantMs === undefined ? undefined : clockAt(time, instantMs);
  const { rise, set } = sunriseSunset(time, place);
  return {
    sunrise: onClock(rise),
    sunset: onClock(set),
    sweep:
      rise === undefined || set === undefined
        ? undefined
        : [shadowOf(sunAt(rise).azimuth), shadowOf(sunAt(set).azimuth)],
    marks: markedHours.flatMap((hour) => {
      const { altitude, azimuth } = sunAt(instantByDay(time, readingOn(time.local, hour)));
      const branch = branches[hourBranchOf(hour)]!;
      return altitude > horizon ? [{ branch, azimuth: shadowOf(azimuth) }] : [];
    }),
  };
}
