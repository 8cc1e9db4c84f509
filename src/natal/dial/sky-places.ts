import { clamp } from '#base/numbers.ts';
import type { DialPoint } from './dial-gesture.ts';
import type { SkyBox } from './dial-layout.ts';

/** Room at both ends of the day. */
const margin = 12;

/** The sky from its left end to its right one: from 23:00 of the day before to the end of 亥. */
export const skyHours = { first: -1, last: 23 - 1 / 60 } as const;

export const pixelsPerHour = ({ width }: SkyBox): number => (width - 2 * margin) / 24;

/** From the left edge of the sky. */
export const xOfHour = (sky: SkyBox, hour: number): number =>
  margin + (hour - skyHours.first) * pixelsPerHour(sky);

export const hourAtX = (sky: SkyBox, x: number): number =>
  clamp(skyHours.first + (x - margin) / pixelsPerHour(sky), skyHours.first, skyHours.last);

/** How high the sun stands: 1 at noon, 0 on the horizon. */
export const sunHeightAt = (hour: number): number => Math.sin(((hour - 6) * Math.PI) / 12);

export const sunPlaceAt = (sky: SkyBox, hour: number): DialPoint => ({
  x: xOfHour(sky, hour),
  y: sky.horizon - sunHeightAt(hour) * (sky.horizon - 50),
});
