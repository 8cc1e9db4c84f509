import { clamp } from '#base/numbers.ts';
import { degreesPerRadian, radiansPerDegree } from '#calendar/angles.ts';
import type { SkinScenePalette } from '#ui/skin/scene-palette.ts';
import {
  type DrawnPosition,
  horizontalAtFixedLatitude,
  phaseFraction,
} from '#ui/sky/sky-numbers.ts';
import type { ScrubDay } from './scrub-day.ts';
import type { SkyFrame } from './sky-frame.ts';

/** From the horizon down: the ground with its gnomon, then the edge with its thickness. */
export const groundHeight = 52;
export const scaleHeight = 66;
export const belowHorizon = 76;

export interface SkyScene {
  readonly width: number;
  /** Where sky and ground meet. */
  readonly horizon: number;
  readonly pixelRatio: number;
  readonly palette: SkinScenePalette;
  readonly frame: SkyFrame;
  readonly day: ScrubDay;
}

interface SkyBody extends DrawnPosition {
  readonly x: number;
  readonly y: number;
}

/** Where sun and moon stand, and how much light they give. */
export interface SkyLights {
  readonly sun: SkyBody;
  readonly moon: SkyBody & { readonly phase: number; readonly visibility: number };
  /** What of the day's light lies on the ground, from 0 to 1. */
  readonly daylight: number;
  readonly moonlight: number;
}

const share = (value: number): number => value - Math.floor(value);

/** No body climbs higher than this share of the sky. */
const apex = 112 / 240;

export function skyLightsOf({ width, horizon, frame, day }: SkyScene): SkyLights {
  const { hour, noonHour, darkness, sun } = frame;
  const heightOf = ({ altitude }: DrawnPosition): number => {
    const climbed = clamp(altitude / (80 * radiansPerDegree), -0.4, 1);
    return horizon * (1 - (1 - apex) * climbed);
  };
  const phase = phaseFraction(day.moonElongation);
  const hourAngle = 360 * share(((hour - noonHour) * 15 - 360 * phase + 180) / 360) - 180;
  const moon = horizontalAtFixedLatitude(hourAngle, 0);
  const fullness = Math.sin(Math.PI * phase);
  const visibility =
    clamp((moon.altitude * degreesPerRadian + 2) / 6, 0, 1) * clamp(3 * fullness, 0.15, 1);
  return {
    sun: { ...sun, x: share(hour / 24) * width, y: heightOf(sun) },
    moon: {
      ...moon,
      x: share((noonHour + hourAngle / 15) / 24) * width,
      y: heightOf(moon),
      phase,
      visibility,
    },
    daylight: clamp(1.4 * Math.sin(sun.altitude) + 0.1, 0, 1) * (1 - darkness),
    moonlight: visibility * fullness * clamp(2.5 * Math.sin(moon.altitude), 0, 1),
  };
}
