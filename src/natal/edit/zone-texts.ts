import { type DeviceZone, ZoneClock } from '#calendar/zone-clock.ts';
import type { Text } from '#l10n/text.ts';
import { formatUtcOffsetMinutes, timeZoneLabel } from '#l10n/words/zone-labels.ts';
import type { DialSelection } from '../natal-draft.ts';

/** Noon of the birth, or of the first day of what is known of it. */
export const birthNoonMs = ({ year, month = 1, day = 1 }: DialSelection): number =>
  Date.UTC(year, month - 1, day, 12);

/** "+8", "-5", "+05:30". */
export function utcOffsetLabel(zoneId: string, instantMs: number, device: DeviceZone): string {
  const minutes = new ZoneClock(zoneId, device).offsetMinutesAt(instantMs);
  if (minutes % 60 !== 0) return formatUtcOffsetMinutes(minutes);
  return minutes < 0 ? `${minutes / 60}` : `+${minutes / 60}`;
}

/** "Shanghai time · UTC+8", as it was on the day of the birth. */
export const birthZoneText = (
  text: Text,
  zoneId: string,
  date: DialSelection,
  device: DeviceZone,
): string =>
  text('zoneTimeUtcCaption', {
    placeName: timeZoneLabel(text, zoneId),
    utcOffset: utcOffsetLabel(zoneId, birthNoonMs(date), device),
  });
