import type { Clock } from './clock.ts';
import type { PreferencesStore } from './preferences.ts';

/** The device, as the app sees it. Start-up receives one; tests hand in a made-up one. */
export interface Platform {
  readonly clock: Clock;
  readonly openPreferences: () => Promise<PreferencesStore>;
}
