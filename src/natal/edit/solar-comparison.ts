import { floorMod } from '#base/numbers.ts';
import { formatHourMinute } from '#calendar/clock-reading.ts';
import { hourBranchOf } from '#calendar/double-hours.ts';
import type { SexagenaryPair } from '#calendar/sexagenary.ts';
import type { NatalChart } from '#store/birth/natal-chart.ts';
import type { DraftFields } from '../natal-draft.ts';

interface PillarPair {
  readonly day: SexagenaryPair;
  readonly hour: SexagenaryPair;
}

/** A birth by the Sun at its place, beside the same birth by the clock. */
export interface SolarTimeComparison {
  /** "09:05" */
  readonly time: string;
  readonly dayShift: -1 | 0 | 1;
  /** Only the double-hour of the birth is known. */
  readonly isEstimate: boolean;
  readonly bySun: PillarPair;
  readonly byClock: PillarPair;
  /** The double-hours that meet less than half an hour away from an estimate. */
  readonly boundary: readonly [ending: number, beginning: number] | undefined;
}

const nearMinutes = 30;

function boundaryNear(minuteOfDay: number): SolarTimeComparison['boundary'] {
  const into = floorMod(minuteOfDay - 60, 120);
  if (into >= nearMinutes && into <= 120 - nearMinutes) return undefined;
  const boundary = into < nearMinutes ? minuteOfDay - into : minuteOfDay + 120 - into;
  const beginning = hourBranchOf(floorMod(boundary / 60, 24));
  return [floorMod(beginning - 1, 12), beginning];
}

/** Nothing unless the pillars follow the Sun. */
export function compareSolarTime(
  { year, month, day, minute }: DraftFields,
  chart: NatalChart,
): SolarTimeComparison | undefined {
  const { apparentWallTime: wall, dayPillar, hourPillar, civilDayPillar, civilHourPillar } = chart;
  if (!wall || !dayPillar || !hourPillar || !civilDayPillar || !civilHourPillar) return undefined;
  const days = Date.UTC(wall.year, wall.month - 1, wall.day) - Date.UTC(year!, month! - 1, day);
  const isEstimate = minute === undefined;
  return {
    time: formatHourMinute(wall),
    dayShift: Math.sign(days) as -1 | 0 | 1,
    isEstimate,
    bySun: { day: dayPillar, hour: hourPillar },
    byClock: { day: civilDayPillar, hour: civilHourPillar },
    boundary: isEstimate ? boundaryNear(60 * wall.hour + wall.minute) : undefined,
  };
}
