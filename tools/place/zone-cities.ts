/** What CLDR calls the cities that time zones are named after, language by language. */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { sourcePackage } from '../source-package.ts';

interface ZoneTexts {
  readonly exemplarCity?: string;
  readonly [place: string]: ZoneTexts | string | undefined;
}

const folder = sourcePackage('cldr-dates-full', '48.2.0');

function citiesIn(texts: ZoneTexts, path: string): [string, string][] {
  return Object.entries(texts).flatMap(([name, inner]): [string, string][] => {
    if (typeof inner !== 'object') return [];
    const zone = path === '' ? name : `${path}/${name}`;
    const own: [string, string][] = inner.exemplarCity ? [[zone, inner.exemplarCity]] : [];
    return [...own, ...citiesIn(inner, zone)];
  });
}

/** By the zone's id, as CLDR has it: "Asia/Calcutta". */
export function zoneCities(language: string): ReadonlyMap<string, string> {
  const file = join(folder, `main/${language}/timeZoneNames.json`);
  const { main } = JSON.parse(readFileSync(file, 'utf8'));
  return new Map(citiesIn(main[language].dates.timeZoneNames.zone, ''));
}

const ids = new Map<string, string>();

/** The id under which CLDR knows a zone. */
export function cldrZoneId(zone: string): string {
  let id = ids.get(zone);
  if (id === undefined) {
    id = new Intl.DateTimeFormat('en', { timeZone: zone }).resolvedOptions().timeZone;
    ids.set(zone, id);
  }
  return id;
}

interface ZonedTown {
  readonly id: string;
  readonly localName: string;
  readonly otherNames: readonly string[];
  readonly population: number;
  readonly zone: string;
}

const letters = (name: string) =>
  name
    .normalize('NFD')
    .replace(/[^\p{Letter}]/gu, '')
    .toLowerCase();

/** The zones that are named after a town, by the town's id. Others bear the name of an island. */
export function citiesOfZones(towns: readonly ZonedTown[]): ReadonlyMap<string, string> {
  const english = zoneCities('en');
  const found = new Map<string, ZonedTown>();
  for (const town of towns) {
    const zone = cldrZoneId(town.zone);
    const name = letters(english.get(zone) ?? zone.split('/').at(-1)!);
    const isNamesake = [town.localName, ...town.otherNames].some((own) => letters(own) === name);
    if (isNamesake && town.population >= (found.get(zone)?.population ?? 0)) found.set(zone, town);
  }
  return new Map([...found].map(([zone, { id }]) => [id, zone]));
}
