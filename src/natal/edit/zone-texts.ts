import { type DeviceZone, ZoneClock } from '#calendar/zone-clock.ts';
import type { Text } from '#l10n/text.ts';
import { formatUtcOffsetMinutes, timeZoneLabel } from '#l10n/words/zone-labels.ts';
import type { CityIndex } from '#place/location/city-index.ts';
import { ownCityOfZone } from '#place/location/zone-city.ts';
import { cityDisplayName } from '../birth-summary.ts';
import type { DialSelection } from '../natal-draft.ts';

interface ZonePeople {
  readonly cities?: CityIndex | undefined;
  readonly country?: string | undefined;
}

/** Noon of the birth, or of the first day of what is known of it. */
export const birthNoonMs = ({ year, month = 1, day = 1 }: DialSelection): number =>
  Date.UTC(year, month - 1, day, 12);

/** "+8", "-5", "+05:30". */
export function utcOffsetLabel(zoneId: string, instantMs: number, device: DeviceZone): string {
  const minutes = new ZoneClock(zoneId, device).offsetMinutesAt(instantMs);
  if (minutes % 60 !== 0) return formatUtcOffsetMinutes(minutes);
  return minutes < 0 ? `${minutes / 60}` : `+${minutes / 60}`;
}

/** By which place its people name a zone: in Hanoi not by Bangkok, whose clocks it has. */
export function zonePlaceName(
  text: Text,
  zoneId: string,
  { cities, country = '' }: ZonePeople = {},
): string {
  const own = cities && ownCityOfZone(cities, zoneId, country);
  return own ? cityDisplayName(text, own) : timeZoneLabel(text, zoneId);
}

/** "Shanghai time" */
export const zoneTimeText = (text: Text, zoneId: string, people: ZonePeople): string =>
  text('placeTimeLabel', { place: zonePlaceName(text, zoneId, people) });

/** "Shanghai time · UTC+8", as it was on the day of the birth. */
export const birthZoneText = (
  text: Text,
  zoneId: string,
  date: DialSelection,
  { device, ...people }: ZonePeople & { readonly device: DeviceZone },
): string =>
  text('zoneTimeUtcCaption', {
    placeName: zonePlaceName(text, zoneId, people),
    utcOffset: utcOffsetLabel(zoneId, birthNoonMs(date), device),
  });
