import { addDays, dateInText, gregorianDateText } from '#calendar/gregorian.ts';
import { groupSignsByDay, type ReadingServices } from './day-index.ts';

const countedDays = 30;

/** Of the last thirty days those on which the user has cast, and of all days. */
export function activeDays(services: ReadingServices, nowMs: number) {
  const signs = services.readings.current.shelfSignsWithoutExamples;
  const { todayKey, signsByDay } = groupSignsByDay(services, nowMs, { signs });
  const firstKey = gregorianDateText(addDays(dateInText(todayKey), 1 - countedDays));
  const lately = [...signsByDay.keys()].filter((key) => key >= firstKey && key <= todayKey);
  return { lately: lately.length, ever: signsByDay.size };
}
