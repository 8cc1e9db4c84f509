import { ValueNotifier } from '#base/notifier.ts';
import type { ServiceZone } from '#platform/service-zone.ts';

/** What may be offered in the China zone only once the backend says so. */
export interface RegionFeatures {
  readonly ask: boolean;
  readonly googleSignIn: boolean;
  readonly inAppReview: boolean;
  readonly inAppUpdate: boolean;
}

export const regionFeaturesFor = (zone: ServiceZone): ValueNotifier<RegionFeatures> => {
  const isOn = zone !== 'cn';
  return new ValueNotifier({ ask: isOn, googleSignIn: isOn, inAppReview: isOn, inAppUpdate: isOn });
};
