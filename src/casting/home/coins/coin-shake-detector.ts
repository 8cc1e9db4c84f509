import { shareBetween } from '#base/numbers.ts';

/** `paused` while thrown coins fly; `holding` once the coins have been shaken in the hand. */
export type CoinShakeState = 'paused' | 'idle' | 'holding';

interface ShakeListeners {
  /** A single shake has ended; its strength goes from 0 to 1. */
  readonly onShake: (strength: number) => void;
  /** The coins were shaken enough, and now they are thrown. */
  readonly onGesture: () => void;
}

const startG = 0.9;
/** Below this a shake has ended, and the phone is held still. */
const quietG = 0.45;
const fullStrengthG = 2.6;
/** One shake as hard as this is enough. */
const hardShakeG = 2;
const shakesNeeded = 2;
const shakeGapMs = 120;
const settleMs = 280;
const holdTimeoutMs = 1200;
const tapStrength = 0.6;

/** Makes throws out of the phone's movements. It has no timers: time comes with the samples. */
export class CoinShakeDetector {
  readonly #listeners: ShakeListeners;
  #state: CoinShakeState = 'idle';
  #inShake = false;
  #peakG = 0;
  /** The phone has been still since the last shake, so another may begin. */
  #isArmed = true;
  #shakes = 0;
  #lastStartMs: number | undefined;
  #lastEndMs: number | undefined;
  #quietSinceMs: number | undefined;

  constructor(listeners: ShakeListeners) {
    this.#listeners = listeners;
  }

  get state(): CoinShakeState {
    return this.#state;
  }

  /** The acceleration in g, without gravity; the time on a clock that never jumps. */
  onSample(x: number, y: number, z: number, timeMs: number): void {
    if (this.#state === 'paused') return;
    const g = Math.hypot(x, y, z);
    if (this.#inShake) {
      this.#peakG = Math.max(this.#peakG, g);
      if (g < quietG) this.#endShake(timeMs);
      return;
    }
    if (g >= quietG) {
      this.#quietSinceMs = undefined;
      if (this.#isArmed && g >= startG) {
        this.#isArmed = false;
        if (timeMs - (this.#lastStartMs ?? -Infinity) >= shakeGapMs) {
          this.#inShake = true;
          this.#peakG = g;
          this.#lastStartMs = timeMs;
          return;
        }
      }
    } else {
      this.#isArmed = true;
      this.#quietSinceMs ??= timeMs;
    }
    if (this.#state === 'holding') this.#judgeHolding(timeMs);
  }

  #judgeHolding(timeMs: number): void {
    const quietMs = timeMs - (this.#quietSinceMs ?? timeMs);
    if (quietMs >= settleMs && this.#shakes >= shakesNeeded) {
      this.#completeGesture();
    } else if (this.#lastEndMs !== undefined && timeMs - this.#lastEndMs >= holdTimeoutMs) {
      this.#clearTracking();
      this.#state = 'idle';
    }
  }

  #endShake(timeMs: number): void {
    const peakG = this.#peakG;
    this.#inShake = false;
    this.#isArmed = true;
    this.#quietSinceMs = timeMs;
    this.#shakes += 1;
    this.#lastEndMs = timeMs;
    this.#state = 'holding';
    this.#listeners.onShake(shareBetween(startG, fullStrengthG, peakG));
    // The listener may have paused it.
    if (this.#state === 'holding' && peakG >= hardShakeG) this.#completeGesture();
  }

  #completeGesture(): void {
    this.#clearTracking();
    this.#state = 'idle';
    this.#listeners.onGesture();
  }

  /** A tap on the coins stands for a shake. */
  registerTap(): void {
    if (this.#state === 'paused') return;
    this.#shakes += 1;
    this.#state = 'holding';
    this.#lastEndMs = undefined;
    this.#listeners.onShake(tapStrength);
  }

  /** The coins fly. */
  pause(): void {
    this.#clearTracking();
    this.#isArmed = false;
    this.#state = 'paused';
  }

  /** The coins have landed; the phone must come to rest before they are shaken again. */
  resumeAfterThrow(): void {
    if (this.#state !== 'paused') return;
    this.#clearTracking();
    this.#isArmed = false;
    this.#lastStartMs = undefined;
    this.#state = 'idle';
  }

  resetToIdle(): void {
    this.#clearTracking();
    this.#isArmed = true;
    this.#lastStartMs = undefined;
    this.#state = 'idle';
  }

  #clearTracking(): void {
    this.#inShake = false;
    this.#peakG = 0;
    this.#shakes = 0;
    this.#lastEndMs = undefined;
    this.#quietSinceMs = undefined;
  }
}
