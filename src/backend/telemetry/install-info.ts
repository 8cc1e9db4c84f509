import type { AppPackage } from '#platform/app-package.ts';

/** A few coarse facts of an installation. */
export interface InstallInfo {
  readonly build: number;
  readonly osMajor: number;
  readonly installSource: string;
  readonly gms: boolean;
}

/** The first number after the system's name: "Android 14", "iPhone OS 18_2", "Windows NT 10.0". */
function osMajorIn(userAgent: string): number {
  const [, major = '0'] = /(?:Android|OS|NT) (\d{1,2})/.exec(userAgent) ?? [];
  return Number(major);
}

export const installInfo = ({ buildNumber }: AppPackage, userAgent: string): InstallInfo => ({
  build: buildNumber,
  osMajor: osMajorIn(userAgent),
  installSource: 'browser',
  gms: false,
});
