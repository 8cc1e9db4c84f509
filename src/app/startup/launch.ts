import type { ReactNode } from 'react';
import type { ContentPacks } from '#backend/packs/content-packs.ts';
import type { LocationService } from '#place/location/location-service.ts';
import type { LinkSource } from '#platform/app-links.ts';
import type { Platform } from '#platform/platform.ts';
import type { PreferencesStore } from '#platform/preferences.ts';
import type { ServiceZone } from '#platform/service-zone.ts';
import type { AccountService } from '#services/account.ts';
import type { AppServices } from '#services/services.ts';
import type { NatalStore } from '#store/birth/natal-store.ts';
import type { LocalStores } from '#store/local-stores.ts';
import type { Readings } from '#store/readings/readings.ts';
import type { AppSettings } from '#store/settings/app-settings.ts';
import type { ScopeServices } from '../follow-lifecycle.ts';
import type { LaterServices } from './later-services.ts';
import { runStartupStage, type StartupProgress, type StartupStage } from './startup-progress.ts';

/** Holds up, slows or fails a step by its name; for people who want to see what then happens. */
export type StartupFault = (step: string) => Promise<void> | undefined;

interface LaunchParts {
  readonly platform: Platform;
  readonly zone: ServiceZone;
  readonly progress: StartupProgress;
  readonly later: LaterServices;
  readonly createAccount: (preferences: PreferencesStore) => AccountService;
  readonly faultAt?: StartupFault;
  /** Treats the earlier records of every account scope as missing. */
  readonly blockScopes?: boolean;
}

/** One start of the app: what it was given, and what its steps have made so far. */
export class Launch {
  readonly platform: Platform;
  readonly zone: ServiceZone;
  readonly progress: StartupProgress;
  readonly later: LaterServices;
  readonly createAccount: LaunchParts['createAccount'];
  readonly faultAt: StartupFault;
  readonly blockScopes: boolean;

  preferences!: PreferencesStore;
  settings!: AppSettings;
  stores!: LocalStores;
  natal!: NatalStore;
  packs!: ContentPacks;
  account!: AccountService;
  location!: LocationService;
  links!: LinkSource;
  texts!: Promise<unknown>;
  timeZones!: Promise<unknown>;
  libraries!: Promise<unknown>;
  notes!: Promise<unknown>;
  returningUser = false;
  touchpointFollowUp: Promise<void> | undefined;
  scopeServices!: ScopeServices;
  services!: AppServices;
  view!: ReactNode;

  constructor(parts: LaunchParts) {
    this.platform = parts.platform;
    this.zone = parts.zone;
    this.progress = parts.progress;
    this.later = parts.later;
    this.createAccount = parts.createAccount;
    this.faultAt = parts.faultAt ?? (() => undefined);
    this.blockScopes = parts.blockScopes ?? false;
  }

  /** Runs work under its name, after the fault put there. */
  run<T>(step: string, work: () => T | Promise<T>): T | Promise<T> {
    const fault = this.faultAt(step);
    return fault ? fault.then(work) : work();
  }

  get readings(): Readings {
    return this.stores.readings;
  }

  runStage<T>(stage: StartupStage, work: () => T | Promise<T>): Promise<T> {
    return runStartupStage(stage, this.progress, () => this.run(stage, work));
  }
}
