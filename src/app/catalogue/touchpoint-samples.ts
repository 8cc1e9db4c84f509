/*
 * Builds the touchpoints for an invented installation, so their behaviour can be tried for any
 * version, store and length of use. `startSample` writes the preferences first, then creates the
 * touchpoints from the real services with clock, version, store and activity replaced, and begins
 * them. The store only tells, through `tell`, what a real one would do.
 */
import { pause } from '#base/pause.ts';
import { msPerDay } from '#calendar/clock-reading.ts';
import type { AppStore, InstallChannel, InstallStatus } from '#platform/app-store.ts';
import type { PreferencesStore } from '#platform/preferences.ts';
import type { AppServices } from '#services/services.ts';
import type { Touchpoints } from '#services/touchpoints/touchpoints.ts';
import { createTouchpoints } from '../startup/create-touchpoints.ts';

/** An installation as somebody may have it. */
export interface SampleInstallation {
  readonly version: string;
  /**
   * Stored under the last-version preference before the start, while `version` is what the app
   * then reports as running.
   */
  readonly seenVersion: string;
  readonly channel: InstallChannel;
  /** Since the app was first opened. */
  readonly daysOfUse: number;
  /** Those of the last thirty on which they have cast. */
  readonly activeDays: number;
  /** How far its clock is ahead. */
  readonly daysAhead: number;
}

const downloadMs = 3000;

/** A store that has a newer version, and asks for reviews by saying so. */
function sampleStore(channel: InstallChannel, tell: (line: string) => void): AppStore {
  // Shared by the functions below: `startFlexible` changes it after its pause, and a later
  // `readInfo` reports it.
  let installStatus: InstallStatus = 'unknown';
  const reviews = {
    isAvailable: async () => true,
    request: async () => tell('The store asks for a review'),
  };
  // Only the 'play' channel gets `updates`; the others have reviews and a page.
  if (channel !== 'play') return { channel, reviews, page: 'https://store.example/tessavel' };
  const updates = {
    readInfo: async () => ({
      availability: 'available' as const,
      allowsImmediate: true,
      allowsFlexible: true,
      installStatus,
    }),
    async startImmediate() {
      tell('The store updates the app');
      return 'success' as const;
    },
    async startFlexible() {
      await pause(downloadMs);
      installStatus = 'downloaded';
      return 'success' as const;
    },
    complete: async () => tell('The store starts the new version'),
    // Never calls its listener, so a finished download shows only in `readInfo`; the function it
    // returns has nothing to stop.
    listen: () => () => {},
  };
  return { channel, reviews, updates, page: 'https://store.example/tessavel' };
}

/** Sets everything up as a start of such an installation would. */
export function startSample(
  { platform, settings, readings, zone, touchpointStats, regionFeatures, legalInfo }: AppServices,
  preferences: PreferencesStore,
  installation: SampleInstallation,
  tell: (line: string) => void,
): Touchpoints {
  const { version, seenVersion, channel, daysOfUse, activeDays, daysAhead } = installation;
  const aheadMs = daysAhead * msPerDay;
  const { clock } = platform;
  void preferences.set('tessavel_tp_last_version', seenVersion);
  // Counted back from the shifted clock. With 10 days of use and a clock 2 days ahead, the stored
  // instant is 8 real days ago, and the touchpoints still see 10.
  void preferences.set(
    'tessavel_review_first_seen_at',
    clock.now() + aheadMs - daysOfUse * msPerDay,
  );
  performance.mark('set-up');
  const touchpoints = createTouchpoints({
    regionFeatures,
    legalInfo,
    platform: {
      ...platform,
      app: { ...platform.app, version },
      clock: { ...clock, now: () => clock.now() + aheadMs },
      store: sampleStore(channel, tell),
    },
    zone,
    preferences,
    settings,
    readings,
    stats: touchpointStats,
    activity: {
      // One number serves for both, so no activity older than the last thirty days is made up.
      days: () => ({ lately: activeDays, ever: activeDays }),
      isChallengeRunning: () => false,
    },
  });
  // Covers the creation alone; `begin` comes after it.
  performance.measure('touchpoints', 'set-up');
  touchpoints.begin();
  return touchpoints;
}
