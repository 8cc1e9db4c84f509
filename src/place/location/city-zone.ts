import { canonicalZoneId } from '#calendar/time-zones.ts';
import type { CityRecord } from './city-index.ts';

/** These keep a time of their own, but their people and birth records go by that of Beijing. */
const zonesOnBeijingTime = new Set(['Asia/Urumqi', 'Asia/Kashgar']);

export const hasXinjiangTime = (cityZone: string): boolean => zonesOnBeijingTime.has(cityZone);

/** The time zone that a clock or a birth record in a city probably goes by. */
export const birthZoneForCity = ({ zone }: Pick<CityRecord, 'zone'>): string =>
  hasXinjiangTime(zone) ? 'Asia/Shanghai' : canonicalZoneId(zone);

/** Browsers still say these; the cities have the present names. */
const presentNames: Readonly<Record<string, string>> = {
  'Africa/Asmera': 'Africa/Asmara',
  'America/Catamarca': 'America/Argentina/Catamarca',
  'America/Cordoba': 'America/Argentina/Cordoba',
  'America/Godthab': 'America/Nuuk',
  'America/Indianapolis': 'America/Indiana/Indianapolis',
  'America/Jujuy': 'America/Argentina/Jujuy',
  'America/Louisville': 'America/Kentucky/Louisville',
  'America/Mendoza': 'America/Argentina/Mendoza',
  'Atlantic/Faeroe': 'Atlantic/Faroe',
  'Pacific/Ponape': 'Pacific/Pohnpei',
  'Pacific/Truk': 'Pacific/Chuuk',
};

/** The name under which cities have a zone, whichever of its names is given. */
export function cityZoneId(zoneId: string): string {
  const id = canonicalZoneId(zoneId);
  return Object.hasOwn(presentNames, id) ? presentNames[id]! : id;
}
