import { radiansPerDegree } from '#calendar/angles.ts';
/** What a turning ring lets the user hear and feel. */
export interface RingCues {
  tick(options: { readonly haptic: boolean; readonly intensity: number }): void;
  /** A pulse without a sound. */
  pulse(): void;
  /** The knock with which a ring that was flung comes to rest. */
  settle(): void;
}

const ticksPerSecond = 20;
const pulsesPerSecond = 12;
/** So many slots in one frame count as fast as more. */
const mostAtOnce = 4;

/** Leaves ticks out when a ring turns so fast that they would run together. */
export class TickPacer {
  readonly #slot: number;
  readonly #cues: RingCues;
  #sinceTick = Number.POSITIVE_INFINITY;
  #sincePulse = Number.POSITIVE_INFINITY;

  constructor(slotDegrees: number, cues: RingCues) {
    this.#slot = slotDegrees;
    this.#cues = cues;
  }

  /** The next slot ticks in any case. */
  reset(): void {
    this.#sinceTick = Number.POSITIVE_INFINITY;
    this.#sincePulse = Number.POSITIVE_INFINITY;
  }

  /** The ring has passed slots, at a speed in degrees a second. */
  passed(slots: number, speed: number): void {
    const passedPerSecond = Math.abs(speed) / this.#slot;
    for (let slot = Math.min(slots, mostAtOnce); slot > 0; slot--) this.#pass(passedPerSecond);
  }

  #pass(passedPerSecond: number): void {
    this.#sinceTick += 1;
    this.#sincePulse += 1;
    const ticks = this.#sinceTick >= Math.ceil(passedPerSecond / ticksPerSecond);
    const pulses = this.#sincePulse >= Math.ceil(passedPerSecond / pulsesPerSecond);
    if (ticks) this.#sinceTick = 0;
    if (pulses) this.#sincePulse = 0;
    if (ticks) this.#cues.tick({ haptic: pulses, intensity: passedPerSecond * intensityShare });
    else if (pulses) this.#cues.pulse();
  }
}

/** From slots a second to the strength of a tick. */
const intensityShare = 15 * radiansPerDegree;
