import type { Platform } from '#platform/platform.ts';
import type { AppSettings } from '#store/settings/app-settings.ts';

/** The long-lived things made at start-up, as every screen receives them. */
export interface AppServices {
  readonly platform: Platform;
  readonly settings: AppSettings;
}
