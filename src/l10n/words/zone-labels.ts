import { twoDigits } from '#calendar/gregorian.ts';
import { canonicalZoneId } from '#calendar/time-zones.ts';
import type { ZoneOffset } from '#calendar/zone-clock.ts';
import type { Text } from '../text.ts';
import { placeInZoneId, type ZoneNameEntry, zoneNameTable } from './zone-name-table.ts';

const entries = new Map(zoneNameTable.map((entry) => [entry.id, entry]));

export const lookupZoneNameEntry = (zoneId: string): ZoneNameEntry | undefined =>
  entries.get(canonicalZoneId(zoneId));

/** The English name, which every language falls back to. */
export const timeZoneFallbackName = (zoneId: string): string =>
  lookupZoneNameEntry(zoneId)?.english ?? placeInZoneId(zoneId);

/** The place of a zone in the reader's language: "Shanghai", 上海, "Шанхай". */
export const timeZoneLabel = (text: Text, zoneId: string): string => {
  const id = canonicalZoneId(zoneId);
  if (id === 'UTC' && text.localeName !== 'ar') return 'UTC';
  return text.words.zones[id] ?? timeZoneFallbackName(zoneId);
};

/** 480 is +08:00, -210 is -03:30. */
export function formatUtcOffsetMinutes(offsetMinutes: number): string {
  const minutes = Math.abs(offsetMinutes);
  const sign = offsetMinutes < 0 ? '-' : '+';
  return `${sign}${twoDigits(Math.floor(minutes / 60))}:${twoDigits(minutes % 60)}`;
}

/** CST or CEST; where zones only repeat their offset, as "+08", nothing. */
function zoneAbbreviationOrNull(abbreviation: string): string | undefined {
  const letters = abbreviation.trim();
  return letters === '' || /^(GMT|UTC)?[+-]\d/.test(letters) ? undefined : letters;
}

/** These read zone labels in English, as their clocks abroad do. */
const inEnglish = new Set(['hi', 'th']);

/** A zone at an instant, as "Shanghai CST +08:00". */
export function zoneLabelForLanguage(text: Text, zone: ZoneOffset | undefined): string {
  if (!zone) return '';
  const isEnglish = inEnglish.has(text.localeName);
  return labelOf(
    text,
    zone,
    isEnglish ? timeZoneFallbackName(zone.zoneId) : timeZoneLabel(text, zone.zoneId),
  );
}

/** The same by the names of the reader's language, also where clocks go by English ones. */
export const zoneSummary = (text: Text, zone: ZoneOffset | undefined): string =>
  zone ? labelOf(text, zone, timeZoneLabel(text, zone.zoneId)) : '';

function labelOf(text: Text, zone: ZoneOffset, name: string): string {
  const offset = formatUtcOffsetMinutes(zone.offsetMinutes);
  const abbreviation = zoneAbbreviationOrNull(zone.abbreviation);
  if (text.localeName === 'ar') return arabicZoneLabel(text, zone.zoneId, abbreviation, offset);
  return [...new Set([name, abbreviation, offset])].filter(Boolean).join(' ');
}

/** Letters and digits keep their order within the Arabic line. */
function arabicZoneLabel(
  text: Text,
  zoneId: string,
  abbreviation: string | undefined,
  offset: string,
): string {
  const tail = abbreviation ? `${abbreviation} ${offset}` : offset;
  return `${timeZoneLabel(text, zoneId)} \u2066${tail}\u2069`;
}
