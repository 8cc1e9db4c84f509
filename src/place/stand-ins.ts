/** Made-up devices for tests and for the development catalogue. */
import { Notifier, ValueNotifier } from '#base/notifier.ts';
import { pause } from '#base/pause.ts';
import { browserLocale } from '#platform/device-locale.ts';
import type { DeviceHeading, HeadingEvent } from '#platform/heading.ts';
import type { DeviceLocation, DevicePosition, PermissionAnswer } from '#platform/location.ts';
import { memoryPreferences } from '#platform/memory-preferences.ts';
import { AppSettings } from '#store/settings/app-settings.ts';
import type { LocationPlatform } from './location/location-service.ts';

/**
 * Everything lies in memory. Whoever passes his own `preferences` can build settings on them a
 * second time, while `erasable` starts empty on each call.
 */
export const memorySettings = (preferences = memoryPreferences()): AppSettings =>
  new AppSettings({
    preferences,
    erasable: memoryPreferences(),
    items: {
      findLive: () => undefined,
      setItemValues: async () => {},
      listenStored: () => () => {},
    },
    startupTexts: { read: () => undefined, write: () => true },
    deviceId: 'stand-in',
  });

/** A device that is where it is told to be, and answers as it is told. */
export class StandInLocation implements DeviceLocation {
  readonly permissionChanges = new Notifier();
  isOn = true;
  answer: PermissionAnswer = 'denied';
  /** What the user says when he is asked. */
  reply: PermissionAnswer = 'granted';
  /**
   * When undefined, `position` gives nothing, as for a device that can't be found.
   */
  place: DevicePosition | undefined = { latitude: 48.137, longitude: 11.575 };
  /**
   * Holds back `requestPermission` and `position` only; zero answers without a pause.
   */
  delayMs = 0;
  /**
   * What was asked of the device, in order: `ask` for a permission request, `locate 12000` for a
   * position with that limit. Calls that only read the state leave no entry.
   */
  readonly calls: string[] = [];

  async isServiceEnabled() {
    return this.isOn;
  }

  async permission() {
    return this.answer;
  }

  async requestPermission() {
    this.calls.push('ask');
    await this.#wait();
    // Set after the wait, so `permission` gives the former answer while the question is open.
    // Listeners of `permissionChanges` hear nothing of it; only `changePermission` tells them.
    this.answer = this.reply;
    return this.answer;
  }

  /**
   * The limit is written down but not kept: a longer `delayMs` still runs to its end.
   */
  async position(limitMs: number) {
    this.calls.push(`locate ${limitMs}`);
    await this.#wait();
    return this.place;
  }

  changePermission(answer: PermissionAnswer): void {
    this.answer = answer;
    this.permissionChanges.notify();
  }

  async #wait() {
    if (this.delayMs > 0) await pause(this.delayMs);
  }
}

/**
 * The offset holds at every instant and isn't worked out from `zoneId`, so a caller who passes
 * another zone has to pass its offset too.
 */
export function standInPlatform(
  location: DeviceLocation,
  zoneId = 'Europe/Berlin',
  offsetMinutes = 60,
) {
  // `now` reads `nowMs` at each call, so a test moves the time by assigning to `clock.nowMs`.
  // Months count from 0, which makes this noon UTC on 1 March 2026.
  const clock = { nowMs: Date.UTC(2026, 2, 1, 12), now: () => clock.nowMs };
  return {
    clock,
    location,
    geocoder: { isPresent: async () => false, placemarks: async () => [] },
    lifecycle: { state: new ValueNotifier<'resumed' | 'paused'>('resumed'), restart() {} },
    locale: { ...browserLocale, languageTags: () => ['en-GB'], timeZoneId: async () => zoneId },
    zone: { id: zoneId, offsetMinutesAt: () => offsetMinutes, abbreviationAt: () => 'CET' },
  } satisfies LocationPlatform;
}

/** A compass that is turned by hand. */
export class StandInHeading implements DeviceHeading {
  /**
   * A set holds the same function once, however often it listens, and the first removal then ends
   * it for all.
   */
  readonly #listeners = new Set<(event: HeadingEvent) => void>();

  requestAccess = async () => true;

  listen(onEvent: (event: HeadingEvent) => void): () => void {
    this.#listeners.add(onEvent);
    return () => {
      this.#listeners.delete(onEvent);
    };
  }

  /**
   * Lets a test see whether the last listener has let go.
   */
  get isHeard(): boolean {
    return this.#listeners.size > 0;
  }

  send(event: HeadingEvent): void {
    for (const listener of this.#listeners) listener(event);
  }
}
