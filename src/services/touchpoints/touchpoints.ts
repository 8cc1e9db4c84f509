import type { AppManifestService } from '#backend/manifest/app-manifest-service.ts';
import type { ValueNotifier } from '#base/notifier.ts';
import type { InstallChannel } from '#platform/app-store.ts';
import type { AppUpdate } from './app-update.ts';
import type { ReviewPrompter } from './review-prompter.ts';
import type { SeenVersionStore } from './seen-versions.ts';
import type { TouchpointService } from './touchpoint-service.ts';

/** What the app knows of its own versions, and how it may speak up unasked. */
export interface Touchpoints {
  readonly service: TouchpointService;
  readonly manifest: AppManifestService;
  readonly seenVersions: SeenVersionStore;
  readonly reviews: ReviewPrompter;
  readonly update: AppUpdate;
  readonly channel: InstallChannel;
  readonly version: string;
  /** Whether the home screen is looked at, and nothing is going on there. */
  readonly isHomeAtRest: ValueNotifier<boolean>;
  /** The home screen has a line about a newer version. */
  readonly isNudging: ValueNotifier<boolean>;
  /** Lets the network be asked, now that people see the app. */
  readonly begin: () => void;
  /** Completes once the backend was asked for the newest manifest, whatever came of it. */
  readonly refreshed: Promise<void>;
}
