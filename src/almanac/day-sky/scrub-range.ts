import { clamp } from '#base/numbers.ts';
import { firstDayNumber, lastDayNumber } from '#calendar/lunar-date.ts';

// The sky is pushed along one number, its position: minutes by the clock on the wall since the
// first day began, 31 January 1900.

export const minutesPerDay = 1440;
export const lastPosition = (lastDayNumber - firstDayNumber + 1) * minutesPerDay - 0.01;

export const isInRange = (position: number): boolean => position >= 0 && position <= lastPosition;
export const intoRange = (position: number): number => clamp(position, 0, lastPosition);

export const dayIntoRange = (dayNumber: number): number =>
  clamp(dayNumber, firstDayNumber, lastDayNumber);

/** Beyond the ends it is the last day there. */
export const dayAt = (position: number): number =>
  dayIntoRange(firstDayNumber + Math.floor(position / minutesPerDay));

export const positionOf = (dayNumber: number, minute = 0): number =>
  (dayNumber - firstDayNumber) * minutesPerDay + minute;

export const minuteAt = (position: number): number => position - positionOf(dayAt(position));
