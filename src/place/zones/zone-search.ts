import { lookupZoneNameEntry } from '#l10n/words/zone-labels.ts';
import { jaZoneNames } from '#l10n/words/zone-names.data.ts';
import { foldCityName } from '../location/fold-city-name.ts';

export interface UtcOffsetQuery {
  readonly minutes: number;
  /** Without a sign a number means both the hours before and after UTC. */
  readonly isUnsigned: boolean;
}

/** Reads "UTC+5:30", "+0530" or "8" as an offset from UTC. */
function parseUtcOffsetQuery(query: string): UtcOffsetQuery | undefined {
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

const searchTexts = new Map<string, string>();

/** All names of a zone, one a line, as they are compared with what was typed. */
function searchTextOf(zoneId: string): string {
  let searchText = searchTexts.get(zoneId);
  if (searchText === undefined) {
    searchText = foldCityName(namesOfZone(zoneId).join('\n'));
    searchTexts.set(zoneId, searchText);
  }
  return searchText;
}

function namesOfZone(zoneId: string): readonly string[] {
  const names = [zoneId, zoneId.replaceAll('_', ' ')];
  const entry = lookupZoneNameEntry(zoneId);
  if (!entry) return names;
  const japanese = jaZoneNames[entry.id as keyof typeof jaZoneNames] ?? '';
  const { simplified, traditional, hongKong, english, aliases } = entry;
  return [...names, simplified, traditional, hongKong, english, japanese, ...aliases];
}

/** Tells which zones are meant by what was typed: a name in any language, an id or an offset. */
export function zoneMatcher(query: string): (zoneId: string, offsetMinutes: number) => boolean {
  const typed = query.trim();
  const offset = parseUtcOffsetQuery(typed);
  if (offset)
    return (_, minutes) => offset.minutes === (offset.isUnsigned ? Math.abs(minutes) : minutes);
  const needle = foldCityName(typed);
  return (zoneId) => searchTextOf(zoneId).includes(needle);
}
