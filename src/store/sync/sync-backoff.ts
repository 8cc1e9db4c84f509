import { ApiException } from '#backend/account/client/api-exception.ts';

const second = 1000;
const backoffMs = [15 * second, 30 * second, 60 * second, 300 * second] as const;
const longestRetryAfterMs = 3600 * second;
const quietAfterMs = 120 * second;
const quietRestMs = 60 * second;
const mostFailures = 99;

/** When the next pass may begin by itself. */
export class SyncBackoff {
  nextEligibleAt = 0;
  lastActivityAt = 0;
  #failCount = 0;
  #restsSince = 0;

  /** A rest that begins in the future is over: the device's clock was set back meanwhile. */
  mayBegin(nowMs: number): boolean {
    return nowMs >= this.nextEligibleAt || nowMs < this.#restsSince;
  }

  /** After a pass that failed for the time being, or after a good one. */
  schedule(nowMs: number, error?: unknown): void {
    this.#restsSince = nowMs;
    if (error === undefined) {
      this.#failCount = 0;
      const isQuiet = Math.abs(nowMs - this.lastActivityAt) >= quietAfterMs;
      this.nextEligibleAt = nowMs + (isQuiet ? quietRestMs : 0);
      return;
    }
    this.#failCount = Math.min(this.#failCount + 1, mostFailures);
    const restMs = backoffMs[Math.min(this.#failCount, backoffMs.length) - 1]!;
    const askedMs = error instanceof ApiException ? (error.retryAfterMs ?? 0) : 0;
    this.nextEligibleAt = nowMs + Math.max(restMs, Math.min(askedMs, longestRetryAfterMs));
  }
}
