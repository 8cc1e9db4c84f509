import type { CityRecord } from '#place/location/city-index.ts';

/** By what the sky over the home screen is reckoned. */
export interface ObserverBasis {
  /** A chosen city, the device's place, the largest city of its time zone, or only its clock. */
  readonly kind: 'city' | 'device' | 'zone' | 'clock';
  /** In degrees; absent where only the clock is known. */
  readonly latitude?: number | undefined;
  readonly longitude?: number | undefined;
  readonly city?: CityRecord | undefined;
}

export const clockBasis: ObserverBasis = { kind: 'clock' };

export const isSameBasis = (a: ObserverBasis, b: ObserverBasis): boolean =>
  a.kind === b.kind &&
  a.latitude === b.latitude &&
  a.longitude === b.longitude &&
  a.city?.id === b.city?.id;
