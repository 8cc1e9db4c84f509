/*
 * Derives the region, hemisphere, season and part of the day from a zone name, a solar longitude
 * and a minute. The functions are pure lookups and arithmetic over fixed tables, and callers chain
 * them by passing the hemisphere on to the season. What the tables don't cover comes back as
 * undefined instead of a default.
 */
import { floorMod } from '#base/numbers.ts';
import type { Hemisphere } from '#calendar/ambient-sky.ts';

export type Season = 'spring' | 'summer' | 'autumn' | 'winter';
export type GuidanceBucket = 'dawn' | 'day' | 'dusk' | 'night';

const regions: readonly (readonly [region: string, zones: readonly string[]])[] = [
  ['CN', ['Asia/Shanghai', 'Asia/Urumqi', 'Asia/Harbin', 'Asia/Chongqing', 'PRC']],
  ['JP', ['Asia/Tokyo', 'Japan']],
  ['TW', ['Asia/Taipei', 'ROC']],
  ['HK', ['Asia/Hong_Kong', 'Hongkong']],
  ['MO', ['Asia/Macau']],
  ['KR', ['Asia/Seoul', 'ROK']],
  ['GB', ['Europe/London', 'Europe/Belfast']],
];

/**
 * There is no end anchor, and `.*` allows a further level between `America/` and the city.
 */
const americanZone = /^America\/.*(New_York|Chicago|Los_Angeles|Denver|Phoenix)/;

export function regionForZone(zoneName: string): string | undefined {
  const zone = zoneName.trim();
  const region = regions.find(([, zones]) => zones.includes(zone))?.[0];
  return region ?? (americanZone.test(zone) ? 'US' : undefined);
}

const zonesOf = (area: string, names: string): string[] =>
  names.split(' ').map((name) => `${area}/${name}`);

const equatorialZones = new Set([
  ...zonesOf(
    'Asia',
    'Singapore Kuala_Lumpur Manila Bangkok Ho_Chi_Minh Phnom_Penh Jakarta Makassar Colombo',
  ),
  ...zonesOf('Africa', 'Lagos Nairobi'),
  ...zonesOf('America', 'Bogota Lima'),
  'Pacific/Guam',
  'Australia/Darwin',
]);

const southernZones = new Set([
  'Africa/Johannesburg',
  ...zonesOf('America', 'Santiago Sao_Paulo Montevideo'),
  ...zonesOf('Pacific', 'Auckland Chatham Fiji'),
]);

const northernZones = new Set([
  ...zonesOf('Asia', 'Tokyo Shanghai Hong_Kong Macau Taipei Urumqi Seoul Pyongyang Ulaanbaatar'),
  ...zonesOf('Asia', 'Vladivostok Yangon Dhaka Kathmandu Kolkata Karachi Tashkent Almaty Dubai'),
  ...zonesOf('Asia', 'Tehran Riyadh Jerusalem'),
  ...zonesOf('Africa', 'Cairo Casablanca'),
  ...zonesOf('America', 'St_Johns Halifax New_York Toronto Chicago Mexico_City Denver Phoenix'),
  ...zonesOf('America', 'Los_Angeles Vancouver Anchorage'),
  'Pacific/Honolulu',
]);

export function hemisphereForZone(zone: string): Hemisphere | undefined {
  // The order matters: Darwin would match the `Australia/` prefix on the next line. Names must
  // come without blanks, as nothing is trimmed here.
  if (equatorialZones.has(zone)) return 'equatorial';
  if (southernZones.has(zone) || /^(America\/Argentina|Australia)\//.test(zone)) return 'south';
  return northernZones.has(zone) || zone.startsWith('Europe/') ? 'north' : undefined;
}

const seasons: readonly Season[] = ['spring', 'summer', 'autumn', 'winter'];

/** Seasons begin as the Chinese calendar has them, with 立春 at 315 degrees. */
export function seasonFor(
  hemisphere: Hemisphere | undefined,
  solarLongitudeDegrees: number,
): Season | undefined {
  if (!hemisphere || hemisphere === 'equatorial') return undefined;
  // Counts quarters of the circle from 315 degrees. A longitude of 10 wraps from -305 to 55 and
  // gives 0, spring; 280 wraps from -35 to 325 and gives 3, winter. The south is two quarters
  // ahead: 3 + 2 is 5, which leaves 1, summer.
  const northern = Math.floor(floorMod(solarLongitudeDegrees - 315, 360) / 90);
  return seasons[(northern + (hemisphere === 'south' ? 2 : 0)) % 4];
}

/** When the parts of a day begin, in minutes after midnight. */
export interface BucketStarts {
  readonly dawnStart: number;
  readonly dayStart: number;
  readonly duskStart: number;
  readonly nightStart: number;
}

const builtinBucketStarts: BucketStarts = {
  dawnStart: 5 * 60,
  dayStart: 9 * 60,
  duskStart: 17 * 60,
  nightStart: 19 * 60,
};

/**
 * The starts must rise from dawn to night within one day, because each test relies on those before
 * it; only the night runs across midnight. A start belongs to the part it opens, so minute 300 is
 * dawn by the built-in starts and 299 still night. Minutes outside the day wrap: -60 becomes 1380.
 */
export function bucketAt(
  minuteOfDay: number,
  starts: BucketStarts = builtinBucketStarts,
): GuidanceBucket {
  const minute = floorMod(minuteOfDay, 24 * 60);
  if (minute >= starts.nightStart || minute < starts.dawnStart) return 'night';
  if (minute >= starts.duskStart) return 'dusk';
  return minute >= starts.dayStart ? 'day' : 'dawn';
}
