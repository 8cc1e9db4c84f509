import { isUuidV4 } from '#base/uuid.ts';
import { type AppPackage, reportedPlatform } from '#platform/app-package.ts';

/** How the backend tells the devices of an account apart. */
export interface DeviceInfo {
  readonly id: string;
  readonly platform: string;
  readonly appVersion: string;
}

export function deviceInfo(id: string, { version, buildNumber }: AppPackage): DeviceInfo {
  if (!isUuidV4(id)) throw new Error('installation_identity_mismatch');
  return { id, platform: reportedPlatform, appVersion: `${version}+${buildNumber}` };
}
