import { buildNumber, version } from '../../package.json';

/** What the app calls its platform when it talks to services. */
export const reportedPlatform = 'android';

export interface AppPackage {
  readonly version: string;
  readonly buildNumber: number;
}

export const appPackage: AppPackage = { version, buildNumber };

/** As pages print it: "1.2.3 (45)". */
export const appVersionLabel = (app: AppPackage): string => `${app.version} (${app.buildNumber})`;

/** Whether it was opened from the home screen, in a window of its own. */
export const isInstalled = (): boolean => matchMedia('(display-mode: standalone)').matches;
