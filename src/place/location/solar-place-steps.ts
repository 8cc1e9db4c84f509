import type { AppSettings } from '#store/settings/app-settings.ts';
import type { LocationPermissionStatus } from './location-permission.ts';
import { type ClockBasis, isObserverPolicySet, trueSolarTimeEnabled } from './solar-observer.ts';

export type SolarPlaceStep =
  | 'ask'
  | 'locating'
  /** Location is off for the whole device. */
  | 'off'
  | 'denied'
  | 'nofix'
  | 'done'
  /** The place is known, and solar time is still off. */
  | 'known'
  /** The reading was already reckoned by solar time. */
  | 'info';

export function stepForStatus(
  status: LocationPermissionStatus,
  placeName: string | undefined,
): SolarPlaceStep {
  switch (status) {
    case 'serviceDisabled':
      return 'off';
    case 'denied':
    case 'permanentlyDenied':
      return 'denied';
    case 'restricted':
      return placeName ? 'known' : 'ask';
    case 'authorized':
      return 'locating';
    case 'notDetermined':
      return 'ask';
  }
}

export function initialStep(
  basis: ClockBasis,
  settings: AppSettings,
  status: LocationPermissionStatus,
): SolarPlaceStep {
  if (basis.kind === 'solar') return 'info';
  if (trueSolarTimeEnabled(settings) && isObserverPolicySet(settings)) return 'done';
  if (basis.kind === 'known' && basis.placeLabel) return 'known';
  return stepForStatus(status, basis.placeLabel);
}
