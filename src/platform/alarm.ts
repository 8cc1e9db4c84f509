import { instantOfClockText } from './planned-notices.ts';

/** Timers overflow after weeks, and stand still while a device sleeps. */
const longestTimerMs = 15 * 60_000;

/** Rings once the device's clock shows a time. */
export class Alarm {
  readonly #ring: () => void;
  #timer: ReturnType<typeof setTimeout> | undefined;

  constructor(ring: () => void) {
    this.#ring = ring;
  }

  /** In place of the former time; without one it stays quiet. */
  set(when: string | undefined): void {
    clearTimeout(this.#timer);
    if (when === undefined) return;
    const leftMs = instantOfClockText(when) - Date.now();
    if (leftMs <= 0) this.#ring();
    else this.#timer = setTimeout(() => this.set(when), Math.min(leftMs, longestTimerMs));
  }
}
