/*
 * Words the time of the daily reminder from a minute of the day, and finds the preset that fits
 * it. A label names the double-hour only at a preset's exact minute; other times show the clock
 * alone.
 */
import { twoDigits } from '#calendar/gregorian.ts';
import { joinTexts } from '#l10n/join-texts.ts';
import { withOwnClockMark } from '#l10n/names/date-words.ts';
import type { Text } from '#l10n/text.ts';
import { localizedDoubleHourName } from '#l10n/words/calendar-names.ts';

/** The double-hours at which the day's card is offered, by the full hour in each. */
export const reminderHourPresets = [
  { hour: 6, doubleHour: '卯时' },
  { hour: 8, doubleHour: '辰时' },
  { hour: 10, doubleHour: '巳时' },
  { hour: 12, doubleHour: '午时' },
  { hour: 18, doubleHour: '酉时' },
  { hour: 20, doubleHour: '戌时' },
] as const;

type ReminderHourPreset = (typeof reminderHourPresets)[number];

/**
 * Only the full hour matches: 480 finds the preset of hour 8, 485 finds none. The array's own
 * object is returned, so callers may compare by identity.
 */
export const presetAt = (minutes: number): ReminderHourPreset | undefined =>
  reminderHourPresets.find(({ hour }) => hour * 60 === minutes);

/** 8:00 */
export const clockMinutesText = (text: Text, minutes: number): string =>
  withOwnClockMark(text, `${Math.floor(minutes / 60)}:${twoDigits(minutes % 60)}`);

export const presetLabel = (text: Text, { hour, doubleHour }: ReminderHourPreset): string =>
  joinTexts(text, [localizedDoubleHourName(text, doubleHour), clockMinutesText(text, 60 * hour)]);

export function dailyReminderTimeLabel(text: Text, minutes: number): string {
  const preset = presetAt(minutes);
  return preset ? presetLabel(text, preset) : clockMinutesText(text, minutes);
}
