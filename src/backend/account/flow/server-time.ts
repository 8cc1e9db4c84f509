import { integerOf } from '#base/json.ts';
import { clamp } from '#base/numbers.ts';
import type { Clock } from '#platform/clock.ts';

const longestRetrySeconds = 172_800;

/** The server's clock, which decides however wrong the phone's is, and when it may be asked again. */
export class ServerTime {
  retryAtMs: number | undefined;
  readonly #clock: Clock;
  #aheadMs = 0;

  constructor(clock: Clock) {
    this.#clock = clock;
  }

  /** Takes the time that an answer tells, if it does. */
  take(serverTime: unknown): void {
    const serverMs = integerOf(serverTime);
    if (serverMs !== undefined) this.#aheadMs = serverMs - Math.floor(this.#clock.now());
  }

  get nowMs(): number {
    return this.#clock.now() + this.#aheadMs;
  }

  get retryAfterSeconds(): number {
    if (this.retryAtMs === undefined) return 0;
    return clamp(Math.ceil((this.retryAtMs - this.nowMs) / 1000), 0, longestRetrySeconds);
  }
}
