import { integerOf, type JsonObject, objectsInText, textOf } from '#base/json.ts';
import type { Clock } from '#platform/clock.ts';
import type { PreferencesStore } from '#platform/preferences.ts';

const key = 'tessavel.telemetry.recent_errors.v1';
const most = 5;

export interface RecentError {
  /** In seconds since the epoch. */
  readonly t: number;
  /** The event that told of it. */
  readonly name: string;
  readonly domain: string;
  readonly code: string;
}

function recentErrorIn({ t, name, domain, code }: JsonObject): readonly RecentError[] {
  const texts = [name, domain, code].flatMap((text) => textOf(text) ?? []);
  const [eventName, errorDomain, errorCode] = texts;
  if (integerOf(t) === undefined || errorCode === undefined) return [];
  return [{ t: t as number, name: eventName!, domain: errorDomain!, code: errorCode }];
}

/** The last few codes of failures. They leave the device only with a message somebody writes. */
export class RecentErrorLog {
  readonly #preferences: PreferencesStore;
  readonly #clock: Clock;

  constructor(preferences: PreferencesStore, clock: Clock) {
    this.#preferences = preferences;
    this.#clock = clock;
  }

  /** The oldest first. */
  read(): readonly RecentError[] {
    return objectsInText(this.#preferences.get(key)).flatMap(recentErrorIn);
  }

  record(name: string, domain: string, code: string): void {
    const t = Math.floor(this.#clock.now() / 1000);
    const errors = [...this.read(), { t, name, domain, code }].slice(-most);
    void this.#preferences.set(key, JSON.stringify(errors));
  }
}
