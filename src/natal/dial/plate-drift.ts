import { approach } from './dial-motion.ts';

/** For so long the reading line stirs, and the plate waits before it drifts on. */
const nudgeMs = 700;
const pauseAfterNudgeMs = 600;
const secondsPerDriftedDay = 1.4;
const longAgoMs = -1e9;

interface DriftGoals {
  readonly isEngaged: boolean;
  readonly hasDate: boolean;
  readonly isStill: boolean;
  /** A finger is on the plate. */
  readonly isHeld: boolean;
}

/** The plate as long as no date is chosen: it turns slowly, and says that it can be turned. */
export class PlateDrift {
  #speed = 1;
  #starTurnRadians = 0;
  #nudgedAtMs = longAgoMs;

  get starTurnRadians(): number {
    return this.#starTurnRadians;
  }

  /** It gathers speed again once the dial has woken. */
  stop(): void {
    this.#speed = 0;
  }

  nudge(nowMs: number): void {
    this.#nudgedAtMs = nowMs;
  }

  endNudge(): void {
    this.#nudgedAtMs = longAgoMs;
  }

  /** How strongly the reading line stirs after a plate without a date was tapped. */
  pulseAt(nowMs: number): number {
    const ageMs = nowMs - this.#nudgedAtMs;
    if (ageMs > nudgeMs) return 0;
    return 0.4 * (ageMs < 160 ? ageMs / 160 : Math.max(0, 1 - (ageMs - 160) / 240));
  }

  /** Gives the days by which the plate goes on. */
  step(seconds: number, nowMs: number, goals: DriftGoals): number {
    const { isEngaged, hasDate, isStill, isHeld } = goals;
    const speed = isEngaged ? 1 : 0;
    this.#speed = isStill ? speed : approach(this.#speed, speed, seconds, 0.6);
    if (!isEngaged || hasDate || isStill) return 0;
    this.#starTurnRadians += 0.004 * seconds;
    const waits = isHeld || nowMs - this.#nudgedAtMs <= pauseAfterNudgeMs;
    return waits ? 0 : (seconds / secondsPerDriftedDay) * this.#speed ** 2;
  }
}
