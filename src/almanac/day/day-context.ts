import { createContext, useContext } from 'react';
import type { DayTimeline } from '#calendar/day-timeline.ts';
import type { GregorianDate } from '#calendar/gregorian.ts';
import type { TimeScrubController } from '../day-sky/time-scrub-controller.ts';
import type { DayAlmanac } from './day-almanac.ts';
import type { SoughtPlace } from './use-day-place.ts';

/** The day that the sections of the page speak of. */
export interface ShownDay {
  readonly scrub: TimeScrubController;
  readonly almanac: DayAlmanac;
  readonly place: SoughtPlace;
  readonly dayNumber: number;
  readonly date: GregorianDate;
  /** The present day's number. */
  readonly today: number;
  /** The day before or after, through the night. */
  readonly stepDay: (delta: number) => void;
  readonly focusSignId: string | undefined;
}

export const DayContext = createContext<ShownDay | undefined>(undefined);
export const useDay = (): ShownDay => useContext(DayContext)!;

/** For sections of a day that the almanac knows. */
export interface DaySectionProps {
  readonly timeline: DayTimeline;
}
