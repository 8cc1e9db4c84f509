import { Notifier } from '#base/notifier.ts';
import { loadedPart, loadPart } from '#platform/load-part.ts';
import type { Platform } from '#platform/platform.ts';
import type { AppSettings } from '#store/settings/app-settings.ts';
import type { CityIndex } from './city-index.ts';
import { loadCityIndex } from './load-city-index.ts';
import {
  cachedLocationZone,
  type LocationFix,
  readCachedDeviceLocation,
  toHundredths,
  writeCachedDeviceLocation,
} from './location-fix.ts';
import {
  askForLocation,
  type ConsentPresenter,
  type LocationPermissionStatus,
  readPermissionStatus,
} from './location-permission.ts';
import { nearestCityPreferringPopulous } from './nearest-city.ts';

export type LocationPlatform = Pick<
  Platform,
  'clock' | 'geocoder' | 'lifecycle' | 'locale' | 'location' | 'zone'
>;

interface PendingPosition {
  readonly scope: string;
  readonly limitMs: number;
  readonly fix: Promise<LocationFix | undefined>;
}

/** A name that the geocoder gave to a place. */
export interface KnownPlaceName {
  readonly latE2: number;
  readonly lonE2: number;
  readonly languageTag: string;
  readonly name: string;
}

const loadZoneCities = () => import('./zone-cities.ts');

const freshForMs = 6 * 3_600_000;
const usualLimitMs = 5000;

/** Where the user is, as far as he lets the app know. Tells when permission or place change. */
export class LocationService extends Notifier {
  readonly settings: AppSettings;
  readonly platform: LocationPlatform;
  /** Asks the user in the app's own words before the device does; set where that is required. */
  consentPresenter: ConsentPresenter | undefined;
  knownPlaceName: KnownPlaceName | undefined;
  #permissionStatus: LocationPermissionStatus = 'notDetermined';
  #fix: LocationFix | undefined;
  #pendingPosition: PendingPosition | undefined;
  readonly #loadIndex: () => Promise<CityIndex>;
  #index: Promise<CityIndex> | undefined;
  readonly #stopListening: readonly (() => void)[];

  constructor(settings: AppSettings, platform: LocationPlatform, loadIndex = loadCityIndex) {
    super();
    this.settings = settings;
    this.platform = platform;
    this.#loadIndex = loadIndex;
    this.#fix = readCachedDeviceLocation(settings);
    const rereadSettings = () => {
      this.#fix = readCachedDeviceLocation(settings);
      this.knownPlaceName = undefined;
      this.notify();
    };
    this.#stopListening = [
      settings.scopeListeners.listen(rereadSettings),
      settings.settingsRevision.listen(rereadSettings),
    ];
  }

  dispose(): void {
    for (const stop of this.#stopListening) stop();
    this.clear();
  }

  get permissionStatus(): LocationPermissionStatus {
    return this.#permissionStatus;
  }

  /** The latest place of the device, however old. */
  get fix(): LocationFix | undefined {
    return this.#fix;
  }

  setPermissionStatus(status: LocationPermissionStatus): void {
    if (status === this.#permissionStatus) return;
    this.#permissionStatus = status;
    this.notify();
  }

  /** Reads the permission anew, without asking. */
  async refreshPermissionStatus(): Promise<LocationPermissionStatus> {
    this.#permissionStatus = await readPermissionStatus(this.settings, this.platform.location);
    this.notify();
    return this.#permissionStatus;
  }

  async requestLocationPermission(): Promise<LocationPermissionStatus> {
    this.#permissionStatus = await askForLocation(
      this.settings,
      this.platform.location,
      this.consentPresenter,
    );
    this.notify();
    return this.#permissionStatus;
  }

  /** Calls the listener when the user may have changed the permission outside the app. */
  listenToReturns(listener: () => void): () => void {
    const { lifecycle, location } = this.platform;
    const stops = [
      lifecycle.state.listen(() => lifecycle.state.value === 'resumed' && listener()),
      location.permissionChanges.listen(listener),
    ];
    return () => {
      for (const stop of stops) stop();
    };
  }

  /** The cities, read on first use. After a failure the next call tries again. */
  loadCityIndex(): Promise<CityIndex> {
    this.#index ??= this.#loadIndex().catch((error) => {
      this.#index = undefined;
      throw error;
    });
    return this.#index;
  }

  /** Of those only the largest by time zone and country, which are there long before the others. */
  async loadZoneCities(): Promise<CityIndex> {
    return (await loadPart(loadZoneCities)).zoneCities;
  }

  /** Those, if they are here already. */
  get zoneCitiesAtHand(): CityIndex | undefined {
    return loadedPart(loadZoneCities)?.zoneCities;
  }

  async cityIndexOrNothing(): Promise<CityIndex | undefined> {
    return this.loadCityIndex().catch(() => undefined);
  }

  /** The place where the permission allows one, else the last that was known. */
  async currentLocation(): Promise<LocationFix | undefined> {
    const status = await this.refreshPermissionStatus();
    return status === 'authorized' ? this.currentFix() : this.#fix;
  }

  get isCachedFixStale(): boolean {
    const { clock, zone } = this.platform;
    if (!this.#fix || clock.now() - this.#fix.sampledAtMs >= freshForMs) return true;
    const zoneThen = cachedLocationZone(this.settings);
    return zoneThen !== undefined && zone.id !== '' && zoneThen !== zone.id;
  }

  /** The latest place, found anew when it is old or the device has moved to another time zone. */
  async currentFix({
    force = false,
    limitMs = usualLimitMs,
  } = {}): Promise<LocationFix | undefined> {
    if (!force && !this.isCachedFixStale) return this.#fix;
    return (await this.readDevicePosition(limitMs)) ?? this.#fix;
  }

  /** Finds the device where that is allowed; it never asks for permission. */
  async readDevicePosition(limitMs = usualLimitMs): Promise<LocationFix | undefined> {
    const { location } = this.platform;
    if (!(await location.isServiceEnabled())) {
      this.setPermissionStatus('serviceDisabled');
      return undefined;
    }
    if ((await location.permission()) !== 'granted') return undefined;
    return this.#requestDevicePosition(limitMs);
  }

  /** All who ask at one time share one request; who has more patience asks again after it. */
  async #requestDevicePosition(limitMs: number): Promise<LocationFix | undefined> {
    const pending = this.#pendingPosition;
    const { scope } = this.settings;
    if (pending && pending.scope === scope) {
      if (pending.limitMs >= limitMs) return pending.fix;
      await pending.fix.catch(() => {});
      return this.#requestDevicePosition(limitMs);
    }
    const request = { scope, limitMs, fix: this.#fetchDevicePosition(limitMs) };
    this.#pendingPosition = request;
    const forget = () => {
      if (this.#pendingPosition === request) this.#pendingPosition = undefined;
    };
    request.fix.then(forget, forget);
    return request.fix;
  }

  async #fetchDevicePosition(limitMs: number): Promise<LocationFix | undefined> {
    const { settings, platform } = this;
    const { scope } = settings;
    const sampledAtMs = platform.clock.now();
    const position = await platform.location.position(limitMs).catch(() => undefined);
    if (!position) return undefined;
    const latE2 = toHundredths(position.latitude);
    const lonE2 = toHundredths(position.longitude);
    const index = await this.loadCityIndex();
    const { city, distanceMetres } = nearestCityPreferringPopulous(index, latE2 / 100, lonE2 / 100);
    // Another user is no one to be told of this place.
    if (settings.scope !== scope) return undefined;
    const distanceKm = distanceMetres / 1000;
    const fix = {
      latE2,
      lonE2,
      source: 'device',
      cityId: city.id,
      distanceKm,
      sampledAtMs,
    } as const;
    this.#fix = fix;
    this.#permissionStatus = 'authorized';
    void writeCachedDeviceLocation(settings, fix, platform.zone.id);
    this.notify();
    return fix;
  }
}
