import { roundHalfAwayFromZero } from '#base/numbers.ts';
import { numberIn, type PreferenceValue, textIn } from '#platform/preferences.ts';
import type { AppSettings } from '#store/settings/app-settings.ts';

/** A place on Earth, as exactly as the app ever keeps one: to about a kilometre. */
export interface LocationFix {
  /** Hundredths of a degree, north and east positive. */
  readonly latE2: number;
  readonly lonE2: number;
  readonly source: 'device' | 'city';
  /** The nearest city, or the chosen one. */
  readonly cityId?: number | undefined;
  readonly distanceKm?: number | undefined;
  readonly sampledAtMs: number;
}

export function toHundredths(degrees: number): number {
  if (!Number.isFinite(degrees)) return 0;
  const product = degrees * 100;
  // 1.005 times 100 falls just short of a half.
  return roundHalfAwayFromZero(product + (product >= 0 ? 1e-9 : -1e-9));
}

const keys = {
  latE2: 'tessavel_cached_location_lat_e2',
  lonE2: 'tessavel_cached_location_lon_e2',
  cityId: 'tessavel_cached_location_city_id',
  distanceKm: 'tessavel_cached_location_distance_km',
  sampledAt: 'tessavel_cached_location_sampled_at',
  zone: 'tessavel_cached_location_timezone',
} as const;

/** The reading of the device's clock, as "2026-03-04T05:06:07.000". */
function clockText(instantMs: number): string {
  const offsetMs = new Date(instantMs).getTimezoneOffset() * 60_000;
  return new Date(instantMs - offsetMs).toISOString().slice(0, -1);
}

export function readCachedDeviceLocation(settings: AppSettings): LocationFix | undefined {
  const { preferences } = settings;
  const numberOf = (key: string) => numberIn(preferences, settings.userScopedKey(key));
  const latE2 = numberOf(keys.latE2);
  const lonE2 = numberOf(keys.lonE2);
  const sampledAtMs = Date.parse(textIn(preferences, settings.userScopedKey(keys.sampledAt)) ?? '');
  if (latE2 === undefined || lonE2 === undefined || Number.isNaN(sampledAtMs)) return undefined;
  const cityId = numberOf(keys.cityId);
  const distanceKm = numberOf(keys.distanceKm);
  return { latE2, lonE2, source: 'device', cityId, distanceKm, sampledAtMs };
}

/** The zone that the device kept when the location was found; nothing if it didn't say. */
export const cachedLocationZone = (settings: AppSettings): string | undefined =>
  textIn(settings.preferences, settings.userScopedKey(keys.zone));

export async function writeCachedDeviceLocation(
  settings: AppSettings,
  fix: LocationFix,
  zone: string,
): Promise<void> {
  const { preferences } = settings;
  const values: readonly [string, PreferenceValue | undefined][] = [
    [keys.latE2, fix.latE2],
    [keys.lonE2, fix.lonE2],
    [keys.cityId, fix.cityId],
    [keys.distanceKm, fix.distanceKm],
    [keys.sampledAt, clockText(fix.sampledAtMs)],
    [keys.zone, zone || undefined],
  ];
  await Promise.all(
    values.map(([key, value]) => {
      const scoped = settings.userScopedKey(key);
      return value === undefined ? preferences.remove(scoped) : preferences.set(scoped, value);
    }),
  );
}

export async function clearCachedDeviceLocation(settings: AppSettings): Promise<void> {
  const scoped = Object.values(keys).map((key) => settings.userScopedKey(key));
  await Promise.all(scoped.map((key) => settings.preferences.remove(key)));
}
