import { lookupZoneNameEntry } from '#l10n/words/zone-labels.ts';
import { jaZoneNames } from '#l10n/words/zone-names.data.ts';
import { simplifyPlaceName } from '../location/fold-city-name.ts';

export interface UtcOffsetQuery {
  readonly minutes: number;
  /** Without a sign a number means both the hours before and after UTC. */
  readonly isUnsigned: boolean;
}

/** Reads "UTC+5:30", "+0530" or "8" as an offset from UTC. */
export function parseUtcOffsetQuery(query: string): UtcOffsetQuery | undefined {
  const plain = query
    .toLowerCase()
    .replace(/\s/g, '')
    .replaceAll('\u2212', '-')
    .replaceAll('：', ':')
    .replace(/^(utc|gmt)/, '');
  const match = plain.match(/^([+-]?)(\d{1,2})(?::?(\d{2}))?$/);
  if (!match) return undefined;
  const [, sign, hoursText, minutesText = '0'] = match;
  const hours = Number(hoursText);
  const minutes = Number(minutesText);
  if (hours > 14 || minutes >= 60) return undefined;
  const total = hours * 60 + minutes;
  return { minutes: sign === '-' ? -total : total, isUnsigned: sign === '' };
}

const plain = (text: string): string => simplifyPlaceName(text).toLowerCase();

function namesOfZone(zoneId: string): readonly string[] {
  const names = [zoneId, zoneId.replaceAll('_', ' ')];
  const entry = lookupZoneNameEntry(zoneId);
  if (!entry) return names;
  const japanese = jaZoneNames[entry.id as keyof typeof jaZoneNames] ?? '';
  const { simplified, traditional, hongKong, english, aliases } = entry;
  return [...names, simplified, traditional, hongKong, english, japanese, ...aliases];
}

/** Whether a zone is meant by what was typed: a name in any language, its id or its offset. */
export function zoneMatchesQuery(zoneId: string, offsetMinutes: number, query: string): boolean {
  const typed = query.trim();
  const offset = parseUtcOffsetQuery(typed);
  if (offset) {
    return offset.minutes === (offset.isUnsigned ? Math.abs(offsetMinutes) : offsetMinutes);
  }
  const needle = plain(typed);
  return namesOfZone(zoneId).some((name) => plain(name).includes(needle));
}
