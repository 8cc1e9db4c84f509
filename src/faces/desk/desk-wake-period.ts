import { ValueNotifier } from '#base/notifier.ts';
import type { Clock } from '#platform/clock.ts';
import type { WakePhase } from './desk-plan.ts';

const periodMs = 30 * 60_000;
const lastMinuteMs = 60_000;

/** The half-hour that begins each time the phone is folded. */
export class DeskWakePeriod {
  readonly phase = new ValueNotifier<WakePhase>('running');
  readonly #clock: Clock;
  #endsAtMs: number | undefined;
  #timer: ReturnType<typeof setTimeout> | undefined;

  constructor(clock: Clock) {
    this.#clock = clock;
  }

  begin(): void {
    this.#endsAtMs = this.#clock.now() + periodMs;
    this.follow();
  }

  end(): void {
    this.#endsAtMs = undefined;
    this.follow();
  }

  /** To be called as well when the phone may have slept: no timer runs meanwhile. */
  readonly follow = (): void => {
    clearTimeout(this.#timer);
    if (this.#endsAtMs === undefined) {
      this.phase.value = 'running';
      return;
    }
    const leftMs = this.#endsAtMs - this.#clock.now();
    this.phase.value = leftMs <= 0 ? 'ended' : leftMs <= lastMinuteMs ? 'lastMinute' : 'running';
    if (leftMs <= 0) return;
    const untilNextMs = leftMs > lastMinuteMs ? leftMs - lastMinuteMs : leftMs;
    this.#timer = setTimeout(this.follow, Math.ceil(untilNextMs));
  };
}
