/*
 * Gathers the zones that can be chosen, gives them their offsets, sorts them and searches them.
 * Ids come from two sources that don't overlap, the table of names and the list of zones in use;
 * both are turned into choices for one moment, put in order and then filtered by what is typed.
 */
import { plainText } from '#base/plain-text.ts';
import { canonicalZoneId, isKnownTimeZone } from '#calendar/time-zones.ts';
import { type DeviceZone, resolveZoneOffset } from '#calendar/zone-clock.ts';
import type { Text } from '#l10n/text.ts';
import {
  lookupZoneNameEntry,
  timeZoneFallbackName,
  timeZoneLabel,
} from '#l10n/words/zone-labels.ts';
import { zoneNameTable } from '#l10n/words/zone-name-table.ts';
import { zoneMatcher } from '#place/zones/zone-search.ts';
import zonesInUse from '#place/zones/zones-in-use.data.ts';

export interface ZoneChoice {
  readonly id: string;
  readonly offsetMinutes: number;
  /** It has names in the app's languages, and is shown before anything is typed. */
  readonly isNamed: boolean;
}

/**
 * Keeps ids that begin with one of these regions; one like Etc/GMT+5 falls out.
 */
const regions = /^(Africa|America|Antarctica|Asia|Atlantic|Australia|Europe|Indian|Pacific)\//;

export const namedZoneIds = (): readonly string[] =>
  zoneNameTable.map(({ id }) => id).filter(isKnownTimeZone);

/** Those that are only found by typing. */
export function otherZoneIds(): readonly string[] {
  // Leaves out what the named zones already hold, so that joining both lists gives no zone twice.
  const named = new Set(namedZoneIds());
  return zonesInUse
    .trim()
    .split('\n')
    .filter((id) => regions.test(id) && canonicalZoneId(id) === id && !named.has(id));
}

export function zoneChoicesOf(
  ids: readonly string[],
  instantMs: number,
  device: DeviceZone,
): readonly ZoneChoice[] {
  // A zone whose offset can't be resolved gives an empty list and so drops out without a gap.
  return ids.flatMap((id) => {
    const offset = resolveZoneOffset(id, instantMs, device);
    const isNamed = lookupZoneNameEntry(id) !== undefined;
    return offset ? { id, offsetMinutes: offset.offsetMinutes, isNamed } : [];
  });
}

/** From west to east; of one offset first those with names, then by the alphabet. */
export const inOrder = (zones: readonly ZoneChoice[]): readonly ZoneChoice[] =>
  zones.toSorted(
    (a, b) =>
      a.offsetMinutes - b.offsetMinutes ||
      Number(b.isNamed) - Number(a.isNamed) ||
      (timeZoneFallbackName(a.id) < timeZoneFallbackName(b.id) ? -1 : 1),
  );

export function findZones(
  text: Text,
  zones: readonly ZoneChoice[],
  query: string,
): readonly ZoneChoice[] {
  const typed = query.trim();
  // Blank input shows the named zones alone; the rest take part once something is typed.
  if (typed === '') return zones.filter(({ isNamed }) => isNamed);
  const isMeant = zoneMatcher(typed);
  const plain = plainText(typed);
  // A zone is found by the matcher or by a part of its label in the app's language, with label and
  // input both made plain first.
  return zones.filter(
    ({ id, offsetMinutes }) =>
      isMeant(id, offsetMinutes) || plainText(timeZoneLabel(text, id)).includes(plain),
  );
}
