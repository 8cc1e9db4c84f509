import { type Listenable, Notifier } from '#base/notifier.ts';
import { withinMs } from '#base/time-limit.ts';

/** `denied` may still be asked for, `deniedForever` only be changed by the user himself. */
export type PermissionAnswer = 'denied' | 'deniedForever' | 'granted' | 'undetermined';

export interface DevicePosition {
  readonly latitude: number;
  readonly longitude: number;
}

export interface DeviceLocation {
  /** Whether the device tells its place to any app at all. */
  isServiceEnabled(): Promise<boolean>;
  /** Reads the permission without asking anybody. */
  permission(): Promise<PermissionAnswer>;
  /** Shows the device's own question, if it still may. */
  requestPermission(): Promise<PermissionAnswer>;
  /** A position found in the last ten minutes, else a new one; nothing if there is none in time. */
  position(limitMs: number): Promise<DevicePosition | undefined>;
  /** Tells when the user has changed the permission elsewhere. */
  readonly permissionChanges: Listenable;
}

const oldestPositionMs = 10 * 60_000;
/** Some browsers never say that their question was left unanswered. */
const questionLimitMs = 60_000;

const answers: Record<PermissionState, PermissionAnswer> = {
  granted: 'granted',
  prompt: 'denied',
  denied: 'deniedForever',
};

type Outcome = GeolocationPosition | GeolocationPositionError;

function currentPosition(options: PositionOptions): Promise<Outcome> {
  return new Promise((resolve) => {
    navigator.geolocation.getCurrentPosition(resolve, resolve, options);
  });
}

const isRefused = (outcome: Outcome): boolean =>
  'code' in outcome && outcome.code === outcome.PERMISSION_DENIED;

class BrowserLocation implements DeviceLocation {
  readonly permissionChanges = new Notifier();
  #status: Promise<PermissionStatus | undefined> | undefined;
  /** Some browsers keep no record, or don't note what was allowed for one visit. */
  #isAllowedNow = false;

  /** The browser's own record, where it keeps one that pages may read. */
  #permissionStatus(): Promise<PermissionStatus | undefined> {
    this.#status ??= (async () => {
      try {
        const status = await navigator.permissions.query({ name: 'geolocation' });
        status.addEventListener('change', () => {
          this.#isAllowedNow = status.state === 'granted';
          this.permissionChanges.notify();
        });
        return status;
      } catch {
        return undefined;
      }
    })();
    return this.#status;
  }

  async isServiceEnabled() {
    return globalThis.navigator?.geolocation !== undefined;
  }

  async permission() {
    const state = (await this.#permissionStatus())?.state ?? 'prompt';
    return answers[state === 'prompt' && this.#isAllowedNow ? 'granted' : state];
  }

  /** A browser asks when a page wants the position; whether one is found then is another matter. */
  async requestPermission(): Promise<PermissionAnswer> {
    const status = await this.#permissionStatus();
    const allowed = new Promise<'allowed'>((resolve) => {
      const look = () => status?.state === 'granted' && resolve('allowed');
      status?.addEventListener('change', look);
    });
    const asked = currentPosition({ maximumAge: Infinity, timeout: 10_000 });
    const outcome = await withinMs(Promise.race([asked, allowed]), questionLimitMs);
    if (outcome === undefined) return 'denied';
    this.#isAllowedNow = outcome === 'allowed' || !isRefused(outcome);
    if (this.#isAllowedNow) return 'granted';
    return status?.state === 'denied' ? 'deniedForever' : 'denied';
  }

  async position(limitMs: number) {
    const asked = currentPosition({
      enableHighAccuracy: true,
      maximumAge: oldestPositionMs,
      timeout: limitMs,
    });
    const outcome = await withinMs(asked, limitMs);
    return outcome && 'coords' in outcome ? outcome.coords : undefined;
  }
}

export const browserLocation: DeviceLocation = new BrowserLocation();

/** What a geocoder says of a place, as far as it is used to name it. */
export interface Placemark {
  readonly locality?: string | undefined;
  readonly administrativeArea?: string | undefined;
}

/** Names places by their position. */
export interface Geocoder {
  isPresent(): Promise<boolean>;
  placemarks(
    latitude: number,
    longitude: number,
    languageCode: string,
  ): Promise<readonly Placemark[]>;
}

/** Browsers have none. */
export const noGeocoder: Geocoder = {
  isPresent: async () => false,
  placemarks: async () => [],
};
