import type { AccountScopeServices } from '#backend/account/scope/account-scope-services.ts';
import type { AccountService } from '#backend/account/session/account-service.ts';
import type { ClassicsLibrary } from '#backend/classics/classics-library.ts';
import type { FeedbackService } from '#backend/feedback/feedback-service.ts';
import type { LegalInfo } from '#backend/manifest/legal-info.ts';
import type { ContentPacks } from '#backend/packs/content-packs.ts';
import type { RegionFeatures } from '#backend/region-features.ts';
import type { TelemetryLogger } from '#backend/telemetry/telemetry-logger.ts';
import type { TouchpointStats } from '#backend/telemetry/touchpoint-stats.ts';
import type { ValueNotifier } from '#base/notifier.ts';
import type { HeadingService } from '#place/compass/heading-service.ts';
import type { LocationService } from '#place/location/location-service.ts';
import type { Platform } from '#platform/platform.ts';
import type { ServiceZone } from '#platform/service-zone.ts';
import type { NatalStore } from '#store/birth/natal-store.ts';
import type { ConfidantClient } from '#store/confidant/confidant-client.ts';
import type { InboxStore } from '#store/inbox/inbox-store.ts';
import type { Readings } from '#store/readings/readings.ts';
import type { AppSettings } from '#store/settings/app-settings.ts';
import type { SignPhotoSync } from '#store/sync/sign-photo-sync.ts';
import type { SyncEngine } from '#store/sync/sync-engine.ts';
import type { SoundService } from '#ui/sound/sound-service.ts';
import type { AppShell } from './app-shell.ts';
import type { Appearance } from './appearance.ts';
import type { Reminders } from './reminders.ts';
import type { Touchpoints } from './touchpoints/touchpoints.ts';

/** What each account has for itself. */
export type AccountMembers = {
  readonly confidant: ConfidantClient;
  readonly sync: SyncEngine;
  readonly signPhotos: SignPhotoSync;
};

/** The long-lived things made at start-up, as every screen receives them. */
export interface AppServices {
  readonly platform: Platform;
  /**
   * In `cn` legal documents open on the web where an address is known; in other zones
   * `openLegalPage` opens the page in the app.
   */
  readonly zone: ServiceZone;
  readonly regionFeatures: ValueNotifier<RegionFeatures>;
  /**
   * Read its `value` at the moment of use: an address told here goes before the one built from the
   * China site.
   */
  readonly legalInfo: ValueNotifier<LegalInfo>;
  /**
   * Its `scope` is compared with an account's id before that account's local data is purged, so
   * the current account keeps its data.
   */
  readonly settings: AppSettings;
  readonly readings: Readings;
  /** The letters in the letterbox. */
  readonly inbox: InboxStore;
  readonly natal: NatalStore;
  readonly packs: ContentPacks;
  readonly classics: ClassicsLibrary;
  readonly account: AccountService;
  /**
   * Await its `teardowns` before removing an account's data, or its services may still be at work
   * on it.
   */
  readonly accountScope: AccountScopeServices<AccountMembers>;
  readonly telemetry: TelemetryLogger;
  readonly touchpointStats: TouchpointStats;
  /** Nothing when they could not be set up: the app then never speaks up unasked. */
  readonly touchpoints: Touchpoints | undefined;
  /** Nothing in the China zone, where nobody writes to the makers. */
  readonly feedback: FeedbackService | undefined;
  /** Nothing when they could not be set up. */
  readonly reminders: Reminders | undefined;
  readonly appearance: Appearance;
  readonly shell: AppShell;
  readonly sound: SoundService;
  readonly location: LocationService;
  readonly heading: HeadingService;
}
