/*
 * Writes Gregorian dates through the reader's messages, handing over the month as a string, the
 * day and year unchanged.
 */
import type { GregorianDate } from '#calendar/gregorian.ts';
import type { Text } from '#l10n/text.ts';

export const monthDayText = (text: Text, { month, day }: GregorianDate): string =>
  text('dateDayMonth', { month: String(month), day });

export const fullDateText = (text: Text, { year, month, day }: GregorianDate): string =>
  text('dateDayMonthYear', { year, month: String(month), day });
