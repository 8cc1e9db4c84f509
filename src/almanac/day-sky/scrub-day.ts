import { RecentMap } from '#base/recent-map.ts';
import { readingOn } from '#calendar/clock-reading.ts';
import { type GregorianDate, gregorianFromDayNumber } from '#calendar/gregorian.ts';
import { julianDayOf } from '#calendar/julian-day.ts';
import { moonPhaseAt } from '#calendar/moon.ts';
import { solarLongitudeDeg } from '#calendar/solar-longitude.ts';
import type { ZoneClock } from '#calendar/zone-clock.ts';
import type { DayScale } from './day-scale.ts';

/** What the sky of a day is drawn from. */
export interface ScrubDay {
  readonly dayNumber: number;
  readonly date: GregorianDate;
  /** At noon, in degrees. */
  readonly solarLongitude: number;
  /** Of the moon from the sun, at noon, in degrees. */
  readonly moonElongation: number;
  readonly scale: DayScale;
}

interface DaySource {
  readonly clock: ZoneClock;
  readonly scaleOf: (date: GregorianDate) => DayScale;
}

/** The days that the sky has come by, the latest 24. */
export class ScrubDays {
  readonly #days = new RecentMap<number, ScrubDay>(24);
  readonly #source: DaySource;

  constructor(source: DaySource) {
    this.#source = source;
  }

  on(dayNumber: number): ScrubDay {
    return this.#days.get(dayNumber, () => this.#make(dayNumber));
  }

  #make(dayNumber: number): ScrubDay {
    const { clock, scaleOf } = this.#source;
    const date = gregorianFromDayNumber(dayNumber);
    const noon = readingOn(date, 12);
    const noonJd = julianDayOf(clock.fromLocal(noon));
    return {
      dayNumber,
      date,
      solarLongitude: solarLongitudeDeg(noonJd),
      moonElongation: moonPhaseAt(noonJd).elongation,
      scale: scaleOf(date),
    };
  }
}
