/** What is heard and felt of the dial. */
export interface DialCues {
  /** A wheel has gone on, so many steps a second; strongly over the beginning of a month. */
  tick(rate: number, isStrong: boolean): void;
  detent(isStrong: boolean): void;
  /** Something came to rest. */
  settle(): void;
  /** A touch was understood. */
  nudge(): void;
}

const silentCues: DialCues = { tick() {}, detent() {}, settle() {}, nudge() {} };

const detentGapMs = 36;

/** Lets the rings be heard and felt, no more often than can be told apart. */
export class DialFeel {
  #cues: DialCues;
  readonly #tickMs = { day: -1e9, year: -1e9 };
  #detentMs = -1e9;
  /** A strong one isn't lost, but comes late. */
  #hasDetentWaiting = false;

  constructor(cues: DialCues = silentCues) {
    this.#cues = cues;
  }

  get isWaiting(): boolean {
    return this.#hasDetentWaiting;
  }

  silently(run: () => void): void {
    const cues = this.#cues;
    this.#cues = silentCues;
    run();
    this.#cues = cues;
  }

  settle(): void {
    this.#cues.settle();
  }

  nudge(): void {
    this.#cues.nudge();
  }

  tick(ring: 'day' | 'year', steps: number, nowMs: number, isStrong: boolean): void {
    const passedMs = nowMs - this.#tickMs[ring];
    this.#tickMs[ring] = nowMs;
    this.#cues.tick(passedMs > 0 ? (steps * 1000) / passedMs : 0, isStrong);
  }

  detent(nowMs: number, isStrong: boolean): void {
    if (nowMs - this.#detentMs < detentGapMs) {
      this.#hasDetentWaiting ||= isStrong;
      return;
    }
    this.#cues.detent(isStrong || this.#hasDetentWaiting);
    this.#hasDetentWaiting = false;
    this.#detentMs = nowMs;
  }

  catchUp(nowMs: number): void {
    if (this.#hasDetentWaiting && nowMs - this.#detentMs >= detentGapMs) this.detent(nowMs, true);
  }
}
